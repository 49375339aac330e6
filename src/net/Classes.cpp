/*
 * Registers the network classes with the engine in one call: the kinds of parameters, the data
 * form, the task, the managers, the downloader and the device client. HttpForm and HttpRequest
 * belong to the engine but are registered here along with them.
 */
#include "net/Classes.h"

#include "engine/core/Class.h"
#include "engine/net/HttpForm.h"
#include "engine/net/HttpRequest.h"
#include "net/NW_DataForm.h"
#include "net/NW_HandlerManager.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Param.h"
#include "net/NW_Task.h"
#include "net/OBBDownloader.h"
#include "net/tools/DynamicDeviceClient.h"

void RegisterNetClasses() {
  engine::Register<NW_Param_Base>();
  engine::Register<NW_Param_Int>();
  engine::Register<NW_Param_UInt>();
  engine::Register<NW_Param_ULong>();
  engine::Register<NW_Param_String>();
  engine::Register<NW_Param_LuaPB>();
  engine::Register<NW_DataForm>();
  engine::Register<engine::HttpForm>();
  engine::Register<engine::HttpRequest>();
  engine::Register<NW_Task>();
  engine::Register<NW_NetworkManager>();
  engine::Register<NW_HandlerManager>();
  engine::Register<OBBDownloader>();
  engine::Register<DynamicDeviceClient>();
}
