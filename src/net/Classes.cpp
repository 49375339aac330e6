#include "net/Classes.h"

#include "net/NW_HandlerManager.h"
#include "net/NW_NetworkManager.h"
#include "net/OBBDownloader.h"

void Describe(engine::Class<NW_NetworkManager>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<NW_HandlerManager>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<OBBDownloader>& type) {
  type.Base<engine::Behaviour>();
}

void RegisterNetClasses() {
  engine::Register<NW_NetworkManager>("NW_NetworkManager");
  engine::Register<NW_HandlerManager>("NW_HandlerManager");
  engine::Register<OBBDownloader>("OBBDownloader");
}
