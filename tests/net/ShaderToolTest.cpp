#include <gmock/gmock.h>

#include "engine/assets/BundleWriter.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/core/Log.h"
#include "engine/graphics/Classes.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Screen.h"
#include "engine/platform/Files.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Ui.h"
#include "net/tools/DynamicDeviceClient.h"
#include "net/tools/NW_TCPServer.h"
#include "support/TemporaryFolder.h"
#include "support/WaitUntil.h"

namespace {

using engine::MakeAsset;
using engine::Material;
using engine::MeshRenderer;
using engine::SceneObject;

struct ShaderToolTest : testing::Test {
  ShaderToolTest() {
    engine::RegisterSceneClasses();
    engine::RegisterAssetClasses();
    engine::RegisterGraphicsClasses();
    engine::RegisterUiClasses();
  }

  MeshRenderer& Show(const char* name, const char* shader) {
    const auto material = MakeAsset<Material>(shader);
    material->SetName(name);
    auto& renderer = SceneObject::New(name).Add<MeshRenderer>();
    renderer.SetSharedMaterial(material);
    return renderer;
  }
  // With its length before it.
  std::string Package(engine::BundleWriter& bundle) {
    bundle.Save(folder / "bundle");
    const std::string bytes = engine::Files::Read(folder / "bundle");
    std::string package;
    for (int shift = 0; shift < 32; shift += 8) package += static_cast<char>(bytes.size() >> shift);
    return package + bytes;
  }

  TemporaryInstallation folder;
  engine::Content content;
  engine::App app;
  engine::Screen screen{engine::Screen::Kind::OffScreen, 64, 64};
  engine::Ui ui;
  DynamicDeviceClient& tool = SceneObject::New("tool").Add<DynamicDeviceClient>();
};

TEST_F(ShaderToolTest, ShowsWhatTheDevelopersMachineSends) {
  MeshRenderer& wall = Show("Wall", "Lit");
  MeshRenderer& roof = Show("Roof", "Lit");
  MeshRenderer& lake = Show("Lake", "Unlit");
  engine::BundleWriter first("first"), second("second");
  first.Add("new/Lake.mat", "material", R"({"shader": "Sky"})")
      .Add("Tree.mat", "material", R"({"shader": "Sky"})");
  second.Add("new/Lit.shader", "shader", "out vec4 result; void main() { result = vec4(1); }",
             R"({"shader": "Lit"})");
  const std::string packages = Package(first) + Package(second);

  // However the bytes come, joined or in parts.
  tool.OnReceive(packages.substr(0, 2));
  tool.OnReceive(packages.substr(2, 8));
  tool.OnReceive(packages.substr(10));
  EXPECT_EQ(tool.Status(), "server say:receive:2receive:8receive:" + std::to_string(packages.size() - 10));
  const engine::Shader* former = engine::Shader::Find("Lit");
  app.Step(0.1f);
  EXPECT_EQ(lake.SharedMaterial()->GetShader()->Name(), "Sky");
  EXPECT_EQ(wall.SharedMaterial()->GetShader(), former);
  app.Step(0.1f);
  EXPECT_EQ(wall.SharedMaterial()->GetShader()->Name(), "Lit");
  EXPECT_NE(wall.SharedMaterial()->GetShader(), former);
  EXPECT_EQ(roof.SharedMaterial()->GetShader(), wall.SharedMaterial()->GetShader());
  EXPECT_EQ(lake.SharedMaterial()->GetShader()->Name(), "Sky");

  std::vector<std::string> errors;
  const auto subscription = engine::Log::Subscribe(engine::Log::Delivery::AtOnce, [&](const auto& entry) {
    if (entry.kind == engine::Log::Kind::Error) errors.push_back(entry.text);
  });
  wall.SharedMaterial()->GetShader()->WarmUp();
  EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(ShaderToolTest, HangsUpOnImpossibleLengths) {
  std::atomic<bool> isOver = false;
  NW_TCPServer server("127.0.0.1", 0);
  server.ClientConnected.Add([](NW_TCPServer& from, AsyncEventArgs& arguments) {
    from.Send(arguments._state, "\xFF\xFF\xFF\xFFrest");
  });
  server.ClientDisconnected.Add([&](NW_TCPServer&, AsyncEventArgs&) { isOver = true; });
  server.Start();
  tool.serverIp = "127.0.0.1";
  tool.m_iPort = server.Port();
  tool.ConnectServer();
  EXPECT_TRUE(WaitUntil([&] { return isOver.load(); }));
  EXPECT_EQ(tool.Status(), "server say:receive:8");
}

}  // namespace
