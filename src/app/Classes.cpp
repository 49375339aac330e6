#include "app/Classes.h"

#include "app/GS_ReStart.h"
#include "app/GameMain.h"
#include "app/Launcher.h"
#include "app/SM_Machine_GameApp.h"
#include "app/UI_System_VideoPlayer.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "net/OBBDownloader.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/Classes.h"

static void UnloadAll() {
  UT_CoroutineManager::Instance()->StartCast(GameMain::UnloadAll());
}

void Describe(engine::Class<GameMain>& type) {
  using T = GameMain;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kMainCamera>("m_kMainCamera")
      .Field<&T::m_kUI2DRenderCamera>("m_kUI2DRenderCamera")
      .Field<&T::m_kUI3DRenderCamera>("m_kUI3DRenderCamera")
      .Field<&T::m_kUI3DRenderNode>("m_kUI3DRenderNode")
      .Field<&T::m_kUI3DBackGround>("m_kUI3DBackGround")
      .Field<&T::m_kUnitLight>("m_kUnitLight")
      .Field<&T::m_kModelLight>("m_kModelLight")
      .Field<&T::m_kUISystem_SceneLoader>("m_kUISystem_SceneLoader")
      .Field<&T::m_kOBBDownload>("m_kOBBDownload")
      .Field<&T::m_kIphoneXBoderUI>("m_kIphoneXBoderUI")
      .Field<&T::IsForUIView>("IsForUIView")
      .Field<&T::m_bShowVipPopup>("m_bShowVipPopup")
      .Property<[](const T& game) { return game.m_LanguageId; }>("m_LanguageId")
      .StaticProperty<&T::Instance>("Instance")
      .Static<&UnloadAll>("UnloadAll");
  DescribeStores(type);
}

void Describe(engine::Class<Launcher>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<SM_Machine_Base>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<SM_Machine_GameApp>& type) {
  type.Base<SM_Machine_Base>();
}

void Describe(engine::Class<GS_ReStart>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<UI_System_VideoPlayer>& type) {
  using T = UI_System_VideoPlayer;
  type.Base<UI_Base>()
      .Field<&T::m_kVideoTexture>("m_kVideoTexture")
      .Field<&T::m_kVideoPlayer>("m_kVideoPlayer")
      .Field<&T::m_kAudioSource>("m_kAudioSource")
      .Field<&T::m_kSkipNode>("m_kSkipNode")
      .Method<&T::OnButtonFullScreen>("OnButtonFullScreen");
}

void RegisterAppClasses() {
  engine::Register<SM_Machine_Base>("SM_Machine_Base");
  engine::Register<SM_Machine_GameApp>("SM_Machine_GameApp");
  engine::Register<Launcher>("Launcher");
  engine::Register<GS_ReStart>("GS_ReStart");
  engine::Register<UI_System_VideoPlayer>("UI_System_VideoPlayer");
  engine::Register<GameMain>("GameMain");
}
