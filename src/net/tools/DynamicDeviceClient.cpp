/*
 * Takes asset bundles from a TCP connection and puts their shaders and materials into the running
 * scene. OnReceive gathers bytes on a socket thread, and _takePackages cuts them into whole
 * packages. OnStep draws the controls, takes at most one package from the queue, writes it to a
 * file and calls ReloadUpdate, which opens that file. m_kLock guards what the two sides share and
 * isn't held during file or asset work.
 */
#include "net/tools/DynamicDeviceClient.h"

#include "engine/assets/Bundle.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/AssetKinds.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/ScreenEffects.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Overlay.h"

using engine::Material;
using engine::Ref;
using engine::Renderer;
using engine::Shader;

void Describe(engine::Class<DynamicDeviceClient>& type) {
  type.Base<engine::Behaviour>().Field<&DynamicDeviceClient::serverIp>();
}

static std::string PackageFile() {
  return engine::Folders::Current().Persistent() + "/syncpackage";
}

// Assets that stand for each other may lie in different folders.
static std::string_view ShortName(std::string_view name) {
  // Without a slash rfind gives npos, and adding one makes it 0, so the whole name stays.
  // "a/b/Stone.mat" becomes "Stone".
  name = name.substr(name.rfind('/') + 1);
  return name.substr(0, name.rfind('.'));
}

void DynamicDeviceClient::ConnectServer() {
  if (client) client->CloseSocket();  // its callback uses what changes now
  // Needs no lock: closing has waited for the old callbacks, and the new connection doesn't exist
  // yet.
  receivedData.clear();
  client = std::make_unique<NW_TCPClient>();
  client->ConnectServer(serverIp, m_iPort, nullptr, [this](const std::string& bytes) { OnReceive(bytes); });
}

void DynamicDeviceClient::OnDisabled() {
  if (client) client->CloseSocket();
}

void DynamicDeviceClient::OnReceive(const std::string& kBytes) {
  std::unique_lock guard(m_kLock);
  if (kBytes.empty()) {
    receivedData.clear();  // the next connection begins anew
    return;
  }
  str += "receive:" + std::to_string(kBytes.size());
  receivedData += kBytes;
  if (_takePackages()) return;
  // After a wrong length the start of the next package can't be found, so the rest is dropped and
  // the connection ended.
  receivedData.clear();
  // CloseSocket waits for callbacks, so the lock is given up first.
  guard.unlock();
  if (client) client->CloseSocket();
}

// The caller must hold m_kLock.
bool DynamicDeviceClient::_takePackages() {
  constexpr size_t head = 4;
  while (receivedData.size() >= head) {
    uint32_t length = 0;
    // The bytes 0, 1, 0, 0 give 256. The cast to uint8_t keeps a byte above 127 from becoming
    // negative.
    for (size_t i = 0; i < head; ++i) length |= uint32_t{static_cast<uint8_t>(receivedData[i])} << (8 * i);
    if (length == 0 || length > m_iLargestPackage) return false;
    // The package isn't complete yet; its bytes stay until more arrive. Subtracting can't go below
    // zero, as the loop has checked for the head.
    if (receivedData.size() - head < length) return true;
    m_kPackages.push_back(receivedData.substr(head, length));
    receivedData.erase(0, head + length);
  }
  return true;
}

std::string DynamicDeviceClient::Status() const {
  const std::lock_guard guard(m_kLock);
  return str;
}

void DynamicDeviceClient::OnStep() {
  if (engine::Overlay::Button({0, 0, 200, 100}, "connect")) ConnectServer();
  engine::Overlay::TextField({0, 100, 200, 100}, serverIp);
  engine::Overlay::Label({0, 200, 300, 200}, Status());

  std::unique_lock guard(m_kLock);
  if (m_kPackages.empty()) return;
  const std::string package = std::move(m_kPackages.front());
  m_kPackages.pop_front();
  // Released before the slow work, so the socket thread can go on receiving.
  guard.unlock();
  engine::Files::Write(PackageFile(), package);
  engine::Log::Info(PackageFile());
  ReloadUpdate();
}

void DynamicDeviceClient::ReloadUpdate() {
  engine::LetBundlesHoldShaderCode();
  for (const Ref<engine::Bundle>& open : engine::Bundle::All()) open->Close(false);
  const Ref<engine::Bundle> bundle = engine::Bundle::Open(PackageFile());
  // If the file can't be opened, the scene keeps its assets, but the bundles that were open before
  // are closed already.
  if (!bundle) return;

  const auto renderers = engine::Scenes::FindAll<Renderer>();
  for (const std::string& name : bundle->AssetNames()) {
    if (name.ends_with(".shader")) {
      const engine::Held<Shader> shader = bundle->Load<Shader>(name);
      if (!shader) continue;
      for (const auto& effects : engine::Scenes::FindAll<engine::ScreenEffects>())
        effects->ReplaceShader(*shader);
      // Shaders are matched by their full name and changed inside the shared material, so
      // everything that uses this material shows the new one.
      for (const Ref<Renderer>& renderer : renderers)
        if (Material* material = renderer->SharedMaterial())
          if (material->GetShader() && material->GetShader()->Name() == shader->Name())
            material->SetShader(shader);
    } else if (name.ends_with(".mat")) {
      const engine::Held<Material> material = bundle->Load<Material>(name);
      if (!material) continue;
      // Here the renderer gets another material, matched by its name without folder and ending.
      for (const Ref<Renderer>& renderer : renderers)
        if (renderer->SharedMaterial() &&
            ShortName(renderer->SharedMaterial()->Name()) == ShortName(material->Name()))
          renderer->SetSharedMaterial(material);
    }
  }
  bundle->Close(false);
}
