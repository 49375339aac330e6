#pragma once

#include <optional>
#include <string>

#include "app/pools/UT_PrefabPoolManager.h"
#include "engine/lua/LuaTable.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scene.h"

namespace Protocol {
struct ST_Vector4Int_PB;
}

// Shows what the player has gained on its way to where it is kept, over all screens, and the clouds behind
// which scenes change. Points are the world's.
class UT_AnimaManager : public engine::Behaviour {
 public:
  using Reward = Protocol::ST_Vector4Int_PB;
  using Done = engine::Callback<void()>;

  static engine::Ref<UT_AnimaManager> Instance() { return engine::Single<UT_AnimaManager>(); }

  // ---- Flights. Each tells once when it is over.

  // By a template: "GetAssetAnimation" has several icons, others one icon and a text. It goes back to its
  // pool so many seconds after the end.
  void PlayAnima(const Reward& reward, const engine::Vector3& startPoint, const engine::Vector3& endPoint,
                 const std::string& name, Done onDone, float destroyDelay);
  // To the button of the main screen.
  void PlayGetReward(const Reward& reward, const engine::Vector3& startPoint, const std::string& name,
                     Done onDone, float destroyDelay);
  // The same with an icon of the calling screen, whose other parts fade meanwhile. Without an icon nothing
  // tells of the end.
  void PlayGetRewardAndInfo(const Reward& reward, engine::Transform* iconTransform, float moveTime,
                            float scaleWaitTime, float QualityFadeTime, engine::RectTransform* QualityNode,
                            engine::RectTransform* DescriptNode, Done onDone,
                            const engine::LuaFunction& RemoveQualityFunc,
                            const engine::LuaFunction& AssetFlyFunc, float destroyDelay, bool IsEnd,
                            bool m_bShowOnMainui, float m_fMainuiFadeTime, float m_fOtheruiFadeTime);
  // To the bag.
  void PlayGetItem(const Reward& vec4, const engine::Vector3& startPoint, Done onDone);
  // To the currency's counter, which counts up when the first icon is there.
  void PlayGetAsset(int32_t cashType, int32_t iconNum, const engine::Vector3& startPoint, Done onDone);
  // Only an effect at that point.
  void PlayGetAsset2(int32_t cashType, int32_t iconNum, const engine::Vector3& startPoint, Done onDone);

  void ShowFadingInfo(std::optional<std::string> txt, std::optional<std::string> iconName);

  // ---- The curtain

  // It closes, calls back once everything is covered, and opens after it was asked to. Callbacks of a request
  // while it is asked for already are dropped.
  void ShowCurtain(bool flag, Done onCover, const engine::LuaFunction& luaOnCover);

  bool isShowCurtain = false;

 private:
  friend void Describe(engine::Class<UT_AnimaManager>& type);

  struct RewardFlight;

  // Of a template that lies on the overlay now; none when it has no such widget.
  template <class T>
  static engine::Ref<T> _show(const std::string& name);
  static void _giveBack(engine::SceneObject* object);
  Done _endOf(engine::SceneObject* object, Done onDone);  // gives it back first
  engine::Task _giveBackLater(engine::Ref<engine::SceneObject> object, float delay);
  engine::Task _flyReward(RewardFlight flight);
  engine::Task _fadeIcon(engine::Ref<engine::Transform> icon, float delay, float seconds);
  engine::Task _curtain(Done onCover, engine::LuaFunction luaOnCover);

  int32_t m_iCurtain = 0;  // how many there were
};
