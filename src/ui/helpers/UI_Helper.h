#pragma once

#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine {
class Sequence;
class VerticalGroup;
}  // namespace engine
class RD_Gfx;

// What screens share. A missing object or component is passed over. "Below" an object means the object itself
// and all active ones under it.
struct UI_Helper {
  // Reads what is shown of currencies and attributes out of the game tables.
  static void InitStatic() {}

  static void SetActive(engine::SceneObject* go, bool state);

  // Makes a column as high as its active children, and moves it to the top of its parent if wanted
  // (UI_Helper_Layout.cpp).
  static void ResetVerticalLayoutSize(engine::VerticalGroup* targetLayout, bool resetPosY);

  // ---- Values out of texts (UI_Helper_Values.cpp)

  // "FF8800", "#FF8800" or "0xFF8800"; black for other lengths. Other digits throw std::invalid_argument.
  static engine::Color StringToColor(std::string_view colorStr);
  // (1, 1, 1) for anything but three numbers.
  static engine::Vector3 StringToVec3(std::string_view str, char spl);
  static float StringToFloat(std::string_view str);  // 0 for anything else

  // ---- Screens that scripts build (UI_Helper_Bridges.cpp)

  // Lets new players choose a name. False when they have done so, or can't now.
  static bool ShowChangeNameFirst();

  // ---- Effects (UI_Helper_Effects.cpp)

  // Plays for that many seconds, or until it is given back when they are less than 0.001. None, with an error
  // in the log, when there is no such effect.
  static engine::Ref<RD_Gfx> AllocGFX(const std::string& prefabName, engine::Transform* parentTran,
                                      float playTime, bool resetTransform);
  static void DeallocGFX(RD_Gfx* gfx);
  // An effect on a screen, for so long as the process time is below the given one if it ends by itself. The
  // result is its id, -1 when there is no such effect.
  static int32_t AttachGfxInUI(const std::string& kGfxName, engine::Transform* kParent,
                               const engine::Vector3& kPosition, const engine::Vector3& kScale,
                               const engine::Vector3& kRotation, bool bAutoDesctory, float fDesctoryTime,
                               bool IsAboveUI, float fPlaySpeed);
  static void UnAttachGfx(int32_t iGfxID);

  // ---- Tweens that are set up in a layout, after so many seconds (UI_Helper_Tweens.cpp)
  static void PlayTween(engine::SceneObject* obj, float delay);       // the object's own
  static void PlayChildTween(engine::SceneObject* obj, float delay);  // the first one below
  static void KillTween(engine::SceneObject* obj);
  // All below of that id.
  static void PlayTweenByName(engine::SceneObject* obj, float delay, const std::string& name);
  static void PlayChildTweenByName(engine::SceneObject* obj, float delay, const std::string& name) {
    PlayTweenByName(obj, delay, name);
  }
  // The cells of a grid one after the other; the first one's delay is the time between two.
  static void PlayTweenForLoopScroll(engine::SceneObject* obj, float delay);
  static void TweenAnimationPlayLua(engine::SceneObject* go, bool bForward);

  // ---- Sequences that are set up in a layout
  static void SetColorForEvent(engine::SceneObject* obj, const engine::Color& from, const engine::Color& to);
  static void _PlaySequence(engine::SceneObject* obj);  // the object's own
  static void _PlayChildSequence(engine::SceneObject* obj);
  static engine::Task PlayerSequence(engine::Ref<engine::SceneObject> obj, float delay);
  static engine::Task PlayerChildSequence(engine::Ref<engine::SceneObject> obj, float delay);
  // The root of the game waits, so the object may be inactive meanwhile.
  static void PlaySequence(engine::SceneObject* obj, float delay);
  static void PlayChildSequence(engine::SceneObject* obj, float delay);
  static void PlaySequenceNoDelay(engine::SceneObject* obj);  // all below
  static void StopSequence(engine::SceneObject* obj);
  static void StopChildSequence(engine::SceneObject* obj);
  static void ClearSequenceSnapshots(engine::Sequence* sequence);
};
void Describe(engine::Class<UI_Helper>& type);
