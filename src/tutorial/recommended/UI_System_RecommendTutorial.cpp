#include "tutorial/recommended/UI_System_RecommendTutorial.h"

#include <algorithm>

#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/time/UT_TimeManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"
#include "engine/ui/events/TapMeaning.h"
#include "engine/ui/text/Text.h"
#include "render/RD_Helper.h"
#include "render/animation/RD_Visible_Animator.h"
#include "tutorial/recommended/LC_RecTutorialBase.h"
#include "ui/anim/UT_SimpleAnimation.h"
#include "ui/core/UI_Manager.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

using engine::Concat;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Vector2;
using engine::Vector3;
using Line = LC_StoryTalkSection;

namespace {

constexpr auto modelPool = UT_PrefabPoolManager::PrefabType::PT_MODEL;
constexpr int32_t modelLayer = 11;

// Where the camera stands for each kind of speaker, on the left and on the right: position, angles, field of
// view.
constexpr char m_HeroLightParamL[] = "-0.68 1.3 4.32|0.445 -193.083 0.242|35";
constexpr char m_HeroLightParamR[] = "0.29 1.5 3.73|3.68 -171.176 1.622|40";
constexpr char m_ArmsLightParamL[] = "-0.69 1.43 8.18|0.206 177.215 0.316|25";
constexpr char m_ArmsLightParamR[] = "-1.33 1.56 4.1|4.021 164.551 -0.033|25";
constexpr char m_DCLightParamL[] = "1.78 5.32 14.92|6.593 -165.58 0|45";
constexpr const char* m_DCLightParamR = m_HeroLightParamR;

struct Speaker {
  std::string_view model;  // empty for none
  const char* camera = "";
};

Speaker SpeakerOf(const Line& line) {
  const int32_t number = UT_Math::ParseInt(line.m_kModelResName);
  const bool isLeft = line.m_bPositionLeft;
  const auto modelOf = [](const auto* row) { return row ? row->ResourceNode : ""; };
  switch (line.m_iPrefabType) {
    case Line::Dc:
      return {line.m_kModelResName, isLeft ? m_DCLightParamL : m_DCLightParamR};
    case Line::Hero:
      return {modelOf(LC_DBHelper::Instance()->GetHeroEntry(number)),
              isLeft ? m_HeroLightParamL : m_HeroLightParamR};
    case Line::Arms:
      return {modelOf(LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(number)),
              isLeft ? m_ArmsLightParamL : m_ArmsLightParamR};
    default:
      return {};
  }
}

void ShowWhite(engine::Image* image, bool isShown) {
  if (image) image->SetColor({1, 1, 1, isShown ? 1.f : 0.f});
}

// Over a point of the user interface, on the plane of its own canvas.
void PlaceOver(Transform& transform, const Vector3& point, Vector2 offset = {}) {
  transform.SetPosition(point);
  transform.SetLocalPosition(
      {transform.LocalPosition().x + offset.x, transform.LocalPosition().y + offset.y, 0});
}

std::string Written(const Vector3& vector) {
  return Concat(vector.x, " ", vector.y, " ", vector.z);
}

}  // namespace

Ref<UI_System_RecommendTutorial> UI_System_RecommendTutorial::Find() {
  const Ref<SceneObject> root = UI_Manager::Instance()->GetUISystem(id);
  return root ? root->Get<UI_System_RecommendTutorial>() : nullptr;
}

void UI_System_RecommendTutorial::OnShow(const engine::Value::List& args) {
  UI_Base::OnShow(args);
  m_kTween->Clear();
  m_kArrow->Owner()->SetActive(false);
  SetMainNodeEnable(false, false, false);
}

void UI_System_RecommendTutorial::OnClose() {
  UI_Base::OnClose();
  ClearModel();
  m_kTalkList.clear();
  m_kRecTutorial = nullptr;
  DestoryIntroduce();
  if (m_SaveCameraCfg.empty()) return;
  GameMain& game = *GameMain::Instance();
  UT_Helper::SetUIRenderCamera(m_SaveCameraCfg);  // which switches it on
  if (game.m_kUI3DRenderNode->ChildCount() == 0) game.Close3DUICamera();
  game.m_kUI3DRenderNode->SetRotation(m_SaveRotation);
  if (!m_SaveLightCfg.empty()) game.SetModelLight(m_SaveLightCfg);
}

void UI_System_RecommendTutorial::OnStep() {
  const Transform* parent = GetTransform().Parent();
  if (parent && parent->Children().back() != &GetTransform()) GetTransform().MakeLast();
  if (_isTouchedBeside()) return OnBgButtonClick();
  if (m_kCover) m_kCover->SetActive(engine::Clock::Real() < m_fCoveredUntil);
  const auto line = _curSection();
  if (!m_Animator || !line) return;
  const bool idles = UT_TimeManager::Instance()->GetProcessTime() >= m_CreateTime + m_AnimationLength;
  m_Animator->PlayAnimation(idles ? AnimationName::IDLE_1 : line->m_eAnimationName, false, idles);
}

void UI_System_RecommendTutorial::SetRecTutorial(LC_RecTutorialBase* kTutorial) {
  m_kRecTutorial = kTutorial;
}

void UI_System_RecommendTutorial::SetMainNodeEnable(bool bEnable, bool bTalkNodeEnable,
                                                    bool bIntroduceEnable) {
  m_bEnable = bEnable;
  m_bTalkEnable = bTalkNodeEnable;
  m_bIntroduceEnable = bIntroduceEnable;
  m_kMainNode->SetActive(false);  // until it has something to point at
  m_kTalkNode->SetActive(!bEnable && bTalkNodeEnable);
  m_kIntroduceNode->SetActive(!bEnable && bIntroduceEnable);
  if (bEnable) ClearModel();
  constexpr double secondsToLook = 0.7;
  m_fCoveredUntil = engine::Clock::Real() + secondsToLook;
}

bool UI_System_RecommendTutorial::_isTouchedBeside() const {
  return std::ranges::any_of(engine::Input::Current().Touches(), [&](const engine::Touch& touch) {
    if (touch.phase != engine::Touch::Phase::Began || !engine::Ui::HasTakenPress(touch.id)) return false;
    const auto hits = engine::Ui::Pick(touch.position);
    if (hits.empty()) return true;
    // A dialog that lies over the guide takes its own taps.
    const int32_t own = Owner()->GetAbove<engine::Canvas>()->SortingOrder();
    return hits.front()->GetCanvas()->SortingOrder() <= own &&
           !hits.front()->GetTransform().IsBelow(&GetTransform());
  });
}

void UI_System_RecommendTutorial::OnBgButtonClick() {
  if (m_kRecTutorial)
    m_kRecTutorial->SetForceEndFlag(true);
  else
    UI_Manager::Instance()->UnLoadUISystem(id);
}

// ---------------------------------------------------------------- the pointer

void UI_System_RecommendTutorial::_placeFocus(const engine::Object& kTarget, const Vector3& kPosition,
                                              Vector2 kOffset, Vector2 kSize, bool bShowBlock) const {
  m_kMainNode->SetActive(m_bEnable);
  PlaceOver(*m_kFocusNode, kPosition, kOffset);
  engine::TapMeaning::Set(*m_kBlockButton->Owner(), Concat("pointer to ", kTarget.InstanceId()));
  m_kBlockButton->Owner()->GetRect()->SetSizeDelta(kSize);
  ShowWhite(m_kBlockButton->Get<engine::Image>(), bShowBlock);
}

void UI_System_RecommendTutorial::SetTargetUIObject(const SceneObject& kTarget, Vector2 kOffset,
                                                    bool kShowBlock, bool kShowArrow) {
  const Vector2 size = kTarget.GetRect() ? kTarget.GetRect()->Size() : Vector2();
  _placeFocus(kTarget, kTarget.GetTransform().Position(), kOffset, size + Vector2{66, 57}, kShowBlock);
  ShowWhite(m_kArrow, kShowArrow);
  m_kArrow->SetEnabled(kShowArrow);  // or it would take taps
  if (const Ref<Transform> inner = m_kArrow->GetTransform().Child("Image"))
    ShowWhite(inner->Get<engine::Image>(), kShowArrow);
}

void UI_System_RecommendTutorial::Set3DBuildingObject(const LC_Building_Base& kBuilding) {
  constexpr float perTile = 50;
  const Vector2 centre = kBuilding.GetPosRect().Center();
  const Vector2 tiles{static_cast<float>(kBuilding.BuildintWidth()),
                      static_cast<float>(kBuilding.BuildingHeight())};
  _placeFocus(kBuilding, RD_Helper::TransWorldPosToUIPos({centre.x, 0, centre.y}), {}, tiles * perTile,
              false);
}

void UI_System_RecommendTutorial::PlayAnimation(ArrowDirection eDirection) {
  using enum ArrowDirection;
  const struct {
    ArrowDirection direction;
    float degrees;
    Vector3 side;
  } arrows[]{{AD_DOWN, 0, {0, 1, 0}},
             {AD_UP, 180, {0, -1, 0}},
             {AD_LEFT, 90, {-1, 0, 0}},
             {AD_RIGHT, -90, {1, 0, 0}}};

  UT_SimpleAnimation& tween = *m_kTween;
  tween.m_fDuration = 0.75f;
  tween.m_eTweenType = UT_SimpleAnimation::TweenType::TT_YOYO;
  tween.m_bLocationTween = true;
  for (const auto& [direction, degrees, side] : arrows) {
    if (direction != eDirection) continue;
    m_kArrow->GetTransform().SetLocalAngles({0, 0, degrees});
    tween.m_kStartLocation = side * 120;
    tween.m_kEndLocation = side * 80;
  }
  m_kArrow->GetTransform().SetLocalPosition(tween.m_kStartLocation);
  m_kArrow->Owner()->SetActive(true);
  tween.Play();
}

void UI_System_RecommendTutorial::OnButtonFocus() {
  ClickDelegate{m_kClickCallBack}();  // a copy, as the tap may start another guide
}

// ---------------------------------------------------------------- talks

void UI_System_RecommendTutorial::SetTalkTutorial(Line::List kTalkList,
                                                  engine::Callback<void(int32_t)> kContinue,
                                                  engine::Callback<void()> kSkip, bool bTalk, bool bLight,
                                                  bool bModel) {
  m_kTalkList = std::move(kTalkList);
  m_kContinueCallback = std::move(kContinue);
  m_kSkipCallback = std::move(kSkip);
  m_bShowModel = bModel;
  m_bLight = bLight;
  m_kName = bTalk ? m_kTalkName : m_kIntroduceName;
  m_kContent = bTalk ? m_kTalkContent : m_kIntroduceContent;
  m_kHeroModel = bTalk ? m_kTalkHeroModel : m_kInHeroModel;
  m_kHeroModel->SetTexture(UI_Manager::Instance()->m_kTargetTexture());
  SetMainNodeEnable(m_bEnable, m_bTalkEnable, m_bIntroduceEnable);
  m_CurSectionIndex = 0;
  PlaySection();
}

std::shared_ptr<Line> UI_System_RecommendTutorial::_curSection() const {
  return m_CurSectionIndex < m_kTalkList.size() ? m_kTalkList[m_CurSectionIndex] : nullptr;
}

void UI_System_RecommendTutorial::OnTalkClick() {
  const bool isTyping = !engine::Tweens::Of(m_kContent).empty();
  isTyping ? engine::Tweens::Kill(m_kContent, true) : TalkMaskClick();
}

void UI_System_RecommendTutorial::TalkMaskClick() {
  ++m_CurSectionIndex;
  const bool goesOn = bool(_curSection());
  PlaySection();
  if (goesOn) m_kContinueCallback(static_cast<int32_t>(m_CurSectionIndex));
}

void UI_System_RecommendTutorial::PlaySection() {
  const auto line = _curSection();
  if (!line) return m_kSkipCallback();
  engine::Tweens::Kill(m_kContent);
  m_kContent->SetContent("");
  const auto setMeaning = [this](const char* tap) {
    for (const auto& talk : {m_kTalkNode, m_kIntroduceNode}) engine::TapMeaning::Set(*talk, tap);
  };
  setMeaning("the whole line");
  engine::Tweens::Type(m_kContent, LC_DBHelper::GetString(line->m_kTalkContentID), line->m_fDuration)
      .OnCompleted({this, [=] { setMeaning("go on"); }});
  m_kName->SetContent(LC_DBHelper::GetString(line->m_iNameLanguageID));

  // Only a plain model stays from line to line: heroes and units are named by their numbers.
  if (m_bShowModel && m_CurModelResName != line->m_kModelResName) ClearModel();
  const Speaker speaker = SpeakerOf(*line);
  m_CurModelResName = speaker.model;
  m_CurCameraCfg = speaker.camera;
  const bool isWanted = m_bShowModel && !speaker.model.empty();
  m_kHeroModel->Owner()->SetActive(isWanted && m_Model);
  if (isWanted && !m_Model && m_AsyncTaskID == 0)
    m_AsyncTaskID = UT_PrefabPoolManager::Instance()->CreateAsyncLoadingTask(
        modelPool, m_CurModelResName, engine::Bind<&UI_System_RecommendTutorial::_onModelLoaded>(this));
}

void UI_System_RecommendTutorial::SetIntroduceCircle(const SceneObject& kTarget,
                                                     LC_RecTutorialDefine::CirclePositionType eType) {
  if (!m_kTargetUIInstance) m_kTargetUIInstance = &SceneObject::Copy(kTarget, m_kCopyNode);
  const engine::RectTransform* target = kTarget.GetRect();
  engine::RectTransform* copy = m_kTargetUIInstance->GetRect();
  if (!target || !copy) return;
  copy->SetWidth(target->Size().x);
  copy->SetHeight(target->Size().y);
  PlaceOver(*copy, target->Position());

  engine::RectTransform& circle = *m_kEnCircle->Owner()->GetRect();
  circle.SetSizeDelta(target->Size() + Vector2{30, 40});
  circle.SetPivot(copy->Pivot());
  PlaceOver(circle, target->Position(), LC_RecTutorialDefine::GetOffset(eType));
  ShowWhite(m_kEnCircle, true);
}

void UI_System_RecommendTutorial::DestoryIntroduce() {
  if (const auto copy = std::exchange(m_kTargetUIInstance, nullptr)) engine::Destroy(copy);
}

// ---------------------------------------------------------------- the speaker

void UI_System_RecommendTutorial::_onModelLoaded(engine::Object* kObject) {
  m_AsyncTaskID = 0;
  m_Model = dynamic_cast<SceneObject*>(kObject);
  if (!m_Model) return;
  if (m_SaveCameraCfg.empty()) SaveOldCameraParam();

  GameMain& game = *GameMain::Instance();
  Transform& place = m_Model->GetTransform();
  LC_Helper::SetGameObjectLayer(m_Model, modelLayer, true);
  game.m_kUI3DRenderNode->SetRotation({});
  game.AddRenderModel(&place, !m_bLight);
  place.SetLocalPosition({});
  place.SetLocalRotation({});
  place.SetLocalScale(Vector3::One());
  UT_Helper::SetUIRenderCamera(m_CurCameraCfg);
  m_kHeroModel->Owner()->SetActive(true);
  game.SetBloomOptimizedVisible(0, 0);

  const auto line = _curSection();
  if (!line) return;
  const AnimationName animation = line->m_eAnimationName;
  game.SetUI3DRenderLight(line->m_iPrefabType != Line::Hero);
  if (line->m_iPrefabType == Line::Dc) return _animate(animation);

  constexpr int32_t heroQuality = 1;
  engine::Rest arguments;
  arguments.push_back(line->m_iPrefabType == Line::Arms ? engine::ToValue(AnimationName::UI_SHOW)
                                                        : engine::ToValue(heroQuality));
  arguments.emplace_back();                          // no callback of a script
  const auto holder = m_Model->Get<RD_ModelBase>();  // it lets him idle afterwards
  arguments.push_back(engine::ToValue(RD_ModelBase::OnReady(
      holder, [holder, animation](SceneObject*) { holder->PlayAnimation(animation, false, false); })));
  RD_Helper::LoadCharacterDetail(m_Model, UT_Math::ParseInt(line->m_kModelResName),
                                 RD_ModelBase::ResourcesQuality::RQ_HIGHT_QUALITY, modelLayer, 0, 0,
                                 std::move(arguments));
}

void UI_System_RecommendTutorial::_animate(AnimationName eAnimation) {
  m_Animator = m_Model->Get<RD_Visible_Animator>();
  if (!m_Animator) return;
  m_Animator->Init();
  m_Animator->PlayAnimation(eAnimation, false, false);
  m_AnimationLength = m_Animator->GetAnimationLength(eAnimation);
  m_CreateTime = UT_TimeManager::Instance()->GetProcessTime();
}

void UI_System_RecommendTutorial::SaveOldCameraParam() {
  const engine::Camera& camera = *GameMain::Instance()->m_kUI3DRenderCamera;
  m_SaveCameraCfg = Concat(Written(camera.GetTransform().LocalPosition()), "|",
                           Written(camera.GetTransform().LocalAngles()), "|", camera.FieldOfView());
  m_SaveRotation = GameMain::Instance()->m_kUI3DRenderNode->Rotation();
  const Ref<engine::Light> light = GameMain::Instance()->m_kModelLight;
  if (!light) return;
  m_SaveLightCfg = Concat("pos=", Written(light->GetTransform().LocalPosition()),
                          "|rotate=", Written(light->GetTransform().LocalAngles()),
                          "|color=", RD_Helper::ConvertColorHx16(light->GetColor()).substr(1),
                          "|intensity=", light->Intensity(), "|indirect=", light->Bounce(),
                          "|strength=", light->ShadowStrength(), "|bias=", light->ShadowBias(),
                          "|normalbias=", light->ShadowNormalBias(), "|nearplane=", light->ShadowNear(), "|");
  engine::Log::Info(m_SaveLightCfg);
}

void UI_System_RecommendTutorial::ClearModel() {
  if (m_AsyncTaskID != 0)
    UT_PrefabPoolManager::Instance()->ReleaseAsyncLoadingTask(std::exchange(m_AsyncTaskID, 0));
  m_Animator = nullptr;
  if (!m_Model) return;
  GameMain::Instance()->SetBloomOptimizedInvisible();
  UT_PrefabPoolManager::Instance()->Dealloc(modelPool, std::exchange(m_Model, nullptr));
}

void Describe(engine::Class<UI_System_RecommendTutorial>& type) {
  using T = UI_System_RecommendTutorial;
  type.Base<UI_Base>()
      .Field<&T::m_kMainNode>()
      .Field<&T::m_kCover>()
      .Field<&T::m_kFocusNode>()
      .Field<&T::m_kBlockButton>()
      .Field<&T::m_kArrow>()
      .Field<&T::m_kTween>()
      .Field<&T::m_kTalkNode>()
      .Field<&T::m_kTalkName>()
      .Field<&T::m_kTalkContent>()
      .Field<&T::m_kTalkHeroModel>()
      .Field<&T::m_kIntroduceNode>()
      .Field<&T::m_kIntroduceName>()
      .Field<&T::m_kIntroduceContent>()
      .Field<&T::m_kInHeroModel>()
      .Field<&T::m_kEnCircle>()
      .Field<&T::m_kCopyNode>()
      .Method<&T::OnButtonFocus>()
      .Method<&T::OnBgButtonClick>()
      .Method<&T::OnTalkClick>()
      .Method<&T::TalkMaskClick>();
}
