/*
 * Plays the effects of a gain on the overlay and runs the cloud curtain. The pooled flights borrow
 * a template through _show, start its widget and give it an end callback that returns the object
 * and tells the caller. PlayGetRewardAndInfo instead moves an icon that the caller owns, in a
 * coroutine that checks between its legs whether the icon still exists. ShowCurtain sets a flag
 * and, if needed, starts _curtain, which watches that flag to know when to open.
 */
#include "ui/anim/UT_AnimaManager.h"

#include <map>

#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/ui/CanvasLayer.h"
#include "protocol/Common.h"
#include "render/effects/RD_Gfx.h"
#include "ui/anim/UI_FadingInfo.h"
#include "ui/anim/UI_GetAssetAnimation.h"
#include "ui/anim/UI_GetAssetAnimationGroup.h"
#include "ui/anim/UI_IncreaseAssetAnimation.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"

using engine::Ref;
using engine::SceneObject;
using engine::Seconds;
using engine::Transform;
using engine::Tweens;
using engine::Vector3;
using PrefabType = UT_PrefabPoolManager::PrefabType;

namespace {

struct CashEffects {
  const char* burst;
  const char* icon;
};
// Keyed by the cash type. PlayGetAsset takes the icon for its flying pieces, PlayGetAsset2 the
// burst for its single effect.
const std::map<int32_t, CashEffects> cashEffects = {
    {1, {"FX_UI_Metal", "FX_model_mine_metal_01"}},
    {2, {"FX_UI_Crystal", "FX_model_mine_Crystal_01"}},
    {3, {"FX_UI_Gas", "FX_model_mine_Gas_01"}},
    {4, {"FX_UI_Heavy hydrogen", "FX_model_mine_Heavyhydrogen_01"}},
    {5, {"FX_UI_Cola", "FX_model_mine_cola_01"}},
    {100, {"FX_UI_Currency", "FX_model_mine_currency_01"}},
};

Transform* Overlay() {
  return UI_Manager::Instance()->m_kOverlayScreenUIRoot;
}

}  // namespace

// ---------------------------------------------------------------- templates of the pool

template <class T>
Ref<T> UT_AnimaManager::_show(const std::string& name) {
  const auto object =
      UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(PrefabType::PT_UI, name, Overlay());
  const Ref<T> widget = object->Get<T>();
  // An object without the widget goes straight back, since the caller gets an empty Ref and could
  // not return it.
  if (!widget) _giveBack(object);
  return widget;
}

void UT_AnimaManager::_giveBack(SceneObject* object) {
  if (object) UT_PrefabPoolManager::Instance()->Dealloc(PrefabType::PT_UI, object);
}

UT_AnimaManager::Done UT_AnimaManager::_endOf(SceneObject* object, Done onDone) {
  // The object is back in the pool before onDone runs, so a callback that starts the next flight
  // can already use it again.
  return {this, [onDone, object = Ref<SceneObject>(object)] {
            _giveBack(object);
            onDone();
          }};
}

engine::Task UT_AnimaManager::_giveBackLater(Ref<SceneObject> object, float delay) {
  co_await Seconds(delay);
  _giveBack(object);
}

// ---------------------------------------------------------------- flights

void UT_AnimaManager::PlayAnima(const Reward& reward, const Vector3& startPoint, const Vector3& endPoint,
                                const std::string& name, Done onDone, float destroyDelay) {
  // Builds the end callback for either kind of template. The inner lambda copies what it needs,
  // because it runs long after this call has returned. A delay holds back only the return to the
  // pool; onDone is called at the end of the flight in both cases.
  const auto end = [&](Ref<SceneObject> object) -> Done {
    return {this, [this, destroyDelay, onDone, object] {
              if (destroyDelay > 0)
                RunTask(_giveBackLater(object, destroyDelay));
              else
                _giveBack(object);
              onDone();
            }};
  };
  if (name == "GetAssetAnimation") {
    const auto icons = _show<UI_GetAssetAnimation>(name);
    icons->PlayGetAssetAnimation(reward.Y, startPoint, endPoint, 0);
    icons->m_kPlayerAnimationEndHandler = end(icons->Owner());
  } else {
    const auto icon = _show<UI_SpriteAnimation>(name);
    icon->PlayGetAssetAnimation(reward.Y, engine::Concat("X", reward.W), startPoint, endPoint, 0);
    icon->m_kPlayerAnimationEndHandler = end(icon->Owner());
  }
}

void UT_AnimaManager::PlayGetReward(const Reward& reward, const Vector3& startPoint, const std::string& name,
                                    Done onDone, float destroyDelay) {
  // The same flight as PlayAnima, with the end point looked up from the reward.
  PlayAnima(reward, startPoint, UI_Helper::GetMainUIIconPosition(reward), name, std::move(onDone),
            destroyDelay);
}

void UT_AnimaManager::PlayGetItem(const Reward& vec4, const Vector3& startPoint, Done onDone) {
  if (!UI_Helper::CallMainUIFunc("GetBagPos")) return onDone();  // nowhere to fly to
  const auto group = _show<UI_GetAssetAnimationGroup>("GetAssetAnimationGroup");
  group->FirstOne->TarImage->SetTexture(UI_Helper::AllocTexture(UI_Helper::GetIconByVector4(vec4)));
  // PlayGetAsset uses the same template and leaves its handler on it, so a reused group would
  // otherwise make a currency counter blink.
  group->OnDing = {};
  group->OnDone = _endOf(group->Owner(), std::move(onDone));
  group->PlayOneItem(startPoint);
}

void UT_AnimaManager::PlayGetAsset(int32_t cashType, int32_t iconNum, const Vector3& startPoint,
                                   Done onDone) {
  // All that can be missing is looked up first: the counter is to wait for the icons.
  const auto effects = cashEffects.find(cashType);
  // Without a first icon nothing would release the counter's lock again, so such a request ends
  // here, before the lock is set.
  if (iconNum < 1 || effects == cashEffects.end()) return onDone();
  const auto counterObject =
      engine::FromValue<Ref<SceneObject>>(UI_Helper::CallMainUIFunc("GetCashComp")(cashType));
  const auto counter = counterObject ? counterObject->Get<UI_IncreaseAssetAnimation>() : nullptr;
  if (!counter) return onDone();

  const auto group = _show<UI_GetAssetAnimationGroup>("GetAssetAnimationGroup");
  group->GetTransform().SetPosition(startPoint);
  group->p2->SetPosition(UI_Helper::GetMainUIIconPosition(cashType));
  // The first icon to carry index 0 lets the counter run; every arrival, that one included, makes
  // its icon pulse. The counter's amounts are not set here but through its SetData.
  group->OnDing = {counter, [counter](int32_t index) {
                     if (index == 0) counter->isLock = false;
                     counter->IconBlink();
                   }};
  group->OnDone = _endOf(group->Owner(), std::move(onDone));
  const auto alloc = [name = effects->second.icon](UI_GetAssetAnimation2* item) {
    SceneObject* icon = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(PrefabType::PT_GFX, name,
                                                                             &item->TarImage->GetTransform());
    // It keeps its own size in the world.
    const Vector3 canvas = Overlay()->WorldScale();
    // The inverse scale cancels that of the overlay: with a canvas scale of 0.01 the icon gets
    // 100, and 0.01 * 100 is 1 again.
    if (icon) icon->GetTransform().SetLocalScale({1 / canvas.x, 1 / canvas.y, 1 / canvas.z});
    return icon;
  };
  const auto dealloc = [](SceneObject* icon) {
    UT_PrefabPoolManager::Instance()->Dealloc(PrefabType::PT_GFX, icon);
  };
  group->Play3DIcon(iconNum, alloc, dealloc);
  // While this is set, the counter's OnStep returns before it touches its delay or its amount.
  counter->isLock = true;
}

void UT_AnimaManager::PlayGetAsset2(int32_t cashType, int32_t /*iconNum*/, const Vector3& startPoint,
                                    Done onDone) {
  // at() throws for a type that is not in the table, so only listed types may be passed. The
  // effect is not waited for: onDone follows in the same call.
  const auto gfx = UI_Helper::AllocGFX(cashEffects.at(cashType).burst, Overlay(), 10, true);
  gfx->GetTransform().SetPosition(startPoint);
  onDone();
}

void UT_AnimaManager::ShowFadingInfo(std::optional<std::string> txt, std::optional<std::string> iconName) {
  const auto notice = _show<UI_FadingInfo>("UI_FadingInfo");
  // The notice gets its own return to the pool as a callback, so nothing here has to keep track of
  // it.
  notice->SetData(txt, iconName, true, {notice, [object = notice->Owner()] { _giveBack(object); }});
}

// ---------------------------------------------------------------- an icon of a screen

struct UT_AnimaManager::RewardFlight {
  // These are Refs and not plain pointers because the screen that owns the parts can close during
  // the flight; a Ref then tests as empty.
  Ref<Transform> icon;
  Ref<engine::RectTransform> quality, description;
  Vector3 end;
  Ref<SceneObject> target;
  bool isCash, blinks;
  float wait, move, nodeFade, iconFade, endDelay;
  engine::LuaFunction removeQuality, assetFly;
  Done onDone;
};

void UT_AnimaManager::PlayGetRewardAndInfo(
    const Reward& reward, Transform* iconTransform, float moveTime, float scaleWaitTime,
    float QualityFadeTime, engine::RectTransform* QualityNode, engine::RectTransform* DescriptNode,
    Done onDone, const engine::LuaFunction& RemoveQualityFunc, const engine::LuaFunction& AssetFlyFunc,
    float destroyDelay, bool IsEnd, bool m_bShowOnMainui, float m_fMainuiFadeTime, float m_fOtheruiFadeTime) {
  // Everything is copied into one struct that the coroutine takes by value, as the caller's
  // references may be gone after its first wait.
  RunTask(_flyReward({.icon = iconTransform,
                      .quality = QualityNode,
                      .description = DescriptNode,
                      .end = UI_Helper::GetMainUIIconPosition(reward),
                      .target = UI_Helper::GetMainUIIconGameObject(reward),
                      .isCash = reward.X == static_cast<int32_t>(Protocol::VectorType::VT_CASH),
                      .blinks = IsEnd,
                      .wait = scaleWaitTime,
                      .move = moveTime,
                      .nodeFade = QualityFadeTime,
                      .iconFade = m_bShowOnMainui ? m_fMainuiFadeTime : m_fOtheruiFadeTime,
                      .endDelay = destroyDelay,
                      .removeQuality = RemoveQualityFunc,
                      .assetFly = AssetFlyFunc,
                      .onDone = std::move(onDone)}));
}

static void FadeNode(engine::RectTransform* node, float seconds) {
  if (!node) return;
  Ref<engine::CanvasGroup> group = node->Get<engine::CanvasGroup>();
  // The tween needs a CanvasGroup to fade, so a node without one gets it here; UnfadeNode takes it
  // away again.
  if (!group) group = &node->Owner()->Add<engine::CanvasGroup>();
  Tweens::Fade(group.Get(), 0, seconds);
}

static void UnfadeNode(engine::RectTransform* node) {
  // Without the group its opacity no longer applies, so the node is fully visible at once and
  // needs no second tween.
  if (node) engine::Destroy(node->Get<engine::CanvasGroup>());
}

// First the wait and the fading of the other parts, then two legs of the move: a quarter of the
// time on the spot and three quarters to the end point. With a move of 1 second the icon stands
// for 0.25 and flies for 0.75.
engine::Task UT_AnimaManager::_flyReward(RewardFlight flight) {
  const auto isShown = [](const auto& node) { return node && node->Owner()->ActiveInHierarchy(); };
  co_await Seconds(flight.wait);
  flight.removeQuality();
  flight.assetFly();
  FadeNode(flight.quality, flight.nodeFade);
  if (isShown(flight.description)) FadeNode(flight.description, flight.nodeFade);
  if (!flight.icon) co_return;

  // Shrinking starts together with the standing leg, so with a move of 1 second the icon has half
  // its size after 0.75, before it arrives.
  if (flight.isCash)
    Tweens::Scale(flight.icon, {0.5f, 0.5f, 0.5f}, flight.move * 0.75f).SetEase(engine::Ease::InSine);
  // It stands still, whatever its screen does.
  Ref<engine::Tween> leg = &Tweens::Move(flight.icon, flight.icon->Position(), flight.move * 0.25f);
  // The Ref turns empty when its tween is gone. It is captured by reference, so the same test
  // serves the second leg once leg is assigned anew.
  const auto isOver = [&leg] { return !leg; };
  co_await engine::Until(isOver);
  // The tween also ends early if the icon is destroyed, so this must be checked before the next
  // leg uses it.
  if (!flight.icon) co_return;

  leg = &Tweens::Move(flight.icon, flight.end, flight.move * 0.75f).SetEase(engine::Ease::OutSine);
  // The fade is a task of its own, so it does not hold up the wait for this leg.
  RunTask(_fadeIcon(flight.icon, flight.move - flight.iconFade, flight.iconFade));
  co_await engine::Until(isOver);
  if (!flight.icon) co_return;  // its screen was closed meanwhile
  if (flight.endDelay > 0) co_await Seconds(flight.endDelay);

  // The faded parts come back only together with the pulse of the target; otherwise they stay
  // faded. onDone is called either way.
  if (flight.blinks && flight.target) {
    UI_IncreaseAssetAnimation::Blink(*flight.target);
    UnfadeNode(flight.quality);
    if (isShown(flight.description)) UnfadeNode(flight.description);
  }
  flight.onDone();
}

engine::Task UT_AnimaManager::_fadeIcon(Ref<Transform> icon, float delay, float seconds) {
  co_await Seconds(delay);
  // The icon may have been destroyed during the delay, so it is looked at only now. An icon
  // without a TextureImage does not fade.
  const auto image = icon ? icon->Get<engine::TextureImage>() : nullptr;
  if (image) Tweens::Fade(image.Get(), 0, seconds);
}

// ---------------------------------------------------------------- the curtain

void UT_AnimaManager::ShowCurtain(bool flag, Done onCover, const engine::LuaFunction& luaOnCover) {
  // The exchange must stand first, as it has to store the flag on every call. A curtain starts
  // only on the change from false to true; a call with false just lets the running one go on to
  // its opening.
  if (!std::exchange(isShowCurtain, flag) && flag) RunTask(_curtain(std::move(onCover), luaOnCover));
}

engine::Task UT_AnimaManager::_curtain(Done onCover, engine::LuaFunction luaOnCover) {
  // A new curtain can start while an older one is still opening. The number tells them apart at
  // the end.
  const int32_t number = ++m_iCurtain;
  // The table holds ten-thousandths of a second: 5000 gives 0.5.
  const auto seconds = [](int32_t row) { return LC_Helper::GetGameConfigIntValue(row) / 10000.0f; };
  const auto playClouds = [](const char* name, float length) {
    const Ref<RD_Gfx> clouds = UI_Helper::AllocGFX(name, Overlay(), length, false);
    if (clouds) clouds->GetTransform().SetLocalPosition({});
    return clouds;
  };
  UI_Manager::Instance()->SetCurtainMaskActive(true);
  const float gather = seconds(83), part = seconds(84), hold = seconds(85);
  const Ref<RD_Gfx> gathering = playClouds("FX_cloud_Spread_03_juji", 0);  // they stay as long as needed
  co_await Seconds(gather);

  // Whatever goes wrong behind the curtain, it opens again.
  engine::Guarded(*this, [&] { onCover(); });
  // This has a guard of its own, so a failing onCover does not keep the script's callback from
  // running.
  engine::Guarded(*this, [&] { luaOnCover(); });
  // This is the shortest time the cover stays, even if the opening was asked for at once. After it
  // the flag is read once a frame.
  co_await Seconds(hold);
  while (isShowCurtain) co_await engine::NextFrame();

  // The parting clouds start before the gathering ones are taken away, so the scene does not show
  // through between them.
  playClouds("FX_cloud_Spread_04_sankai", part + 1);
  UI_Helper::DeallocGFX(gathering);
  co_await Seconds(part);
  co_await Seconds(0.7f);
  // Only the latest curtain lifts the mask; an older one would otherwise uncover a curtain that
  // has just closed.
  if (number == m_iCurtain) UI_Manager::Instance()->SetCurtainMaskActive(false);
}

void Describe(engine::Class<UT_AnimaManager>& type) {
  using T = UT_AnimaManager;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Field<&T::isShowCurtain>()
      .Method<&T::PlayAnima>()
      .Method<&T::PlayGetReward>()
      .Method<&T::PlayGetRewardAndInfo>()
      .AllowNil()
      .Method<&T::PlayGetItem>()
      .Method<&T::PlayGetAsset>()
      .Method<&T::PlayGetAsset2>()
      .Method<&T::ShowFadingInfo>()
      .Method<&T::ShowCurtain>();
}
