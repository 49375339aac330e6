#pragma once

#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Behaviour.h"

// The parts of titles that stand in the world: they arrange and fill themselves at the end of a frame, after
// their texts have changed.

// A request to do something so many frames later; the last one counts.
struct DelayedRequest {
  void MarkDirty(int32_t delayedFrame);
  bool IsDue();  // to be asked once a frame; true once for each request

  bool m_HasBeenModified = true;
  int32_t m_DelayedFrame = 0, m_FrameCount = 0;
};

// Puts its active children in a row or a column around its middle, the first one leftmost or lowest.
class UT_3DUILayout : public engine::Behaviour {
 public:
  enum class CenterDirection { Horizonal = 0, Verticle = 1 };

  void MarkDirty(int32_t delayedFrame) { m_kRequest.MarkDirty(delayedFrame); }

  CenterDirection Direction = CenterDirection::Horizonal;
  float Spacing = 0;

 private:
  friend void Describe(engine::Class<UT_3DUILayout>& type);
  void OnEnabled() override { MarkDirty(2); }
  void OnLateStep() override;
  DelayedRequest m_kRequest;
};

// Makes the sprite on its object as wide as something else.
class UT_SpriteRendererAdapter : public engine::Behaviour {
 public:
  void MarkDirty(int32_t delayedFrame) { m_kRequest.MarkDirty(delayedFrame); }

  engine::Ref<engine::Renderer> Reference;
  float Spacing = 0;  // added to the width
  float Size = 0;     // the last one

 private:
  friend void Describe(engine::Class<UT_SpriteRendererAdapter>& type);
  void OnEnabled() override { MarkDirty(1); }
  void OnLateStep() override;
  DelayedRequest m_kRequest;
};

// Lets something that is wider than its area, such as a long text, run through it to the left.
class UT_RendererRoller : public engine::Behaviour {
 public:
  void MarkDirty(int32_t delayedFrame);  // it may have another width
  void Play() { m_Playing = true; }
  void Stop() { m_Playing = false; }

  engine::Ref<engine::Renderer> RolledRenderer, AeraRenderer;
  float Velocity = 0;  // in units a second

 private:
  friend void Describe(engine::Class<UT_RendererRoller>& type);
  void OnStarted() override;
  void OnLateStep() override;
  void Measure();

  float m_From = 0, m_To = 0, m_RealVelocity = 0;
  bool m_Playing = false;
  bool m_Update = true;
  bool m_RendererHasBeenChanged = true;
  float m_RolledRendererLength = 0;
  engine::Vector3 m_RendererPosition;
  float m_CurrentPositionX = 0;
  int32_t m_DelayedFrame = 0, m_FrameCount = 0;
};

// A bar that is filled from the left.
class UT_SpriteRendererSlider : public engine::Behaviour {
 public:
  void SetPercentage(float percentage);  // from 0 to 1
  float Percentage() const { return m_Percentage; }
  void UpdateSlider();

  engine::Ref<engine::SpriteRenderer> m_FrontSprite, m_BackgroundSprite;

 private:
  friend void Describe(engine::Class<UT_SpriteRendererSlider>& type);
  void OnEnabled() override { UpdateSlider(); }
  float m_Percentage = 1;
};

// Keeps the object parallel to the view of the game's camera.
class UT_Billboard : public engine::Behaviour {
 private:
  friend void Describe(engine::Class<UT_Billboard>& type);
  void OnLateStep() override;
};

// Gives the renderers on its object their place among what is drawn.
class UT_SettingSortingOrder : public engine::Component {
 public:
  int32_t SortingOrder = 0;

 private:
  friend void Describe(engine::Class<UT_SettingSortingOrder>& type);
  void OnEnabled() override;
};
