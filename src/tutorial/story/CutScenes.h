#pragma once

#include <vector>

#include "engine/graphics/Camera.h"
#include "engine/lua/LuaTable.h"
#include "engine/timeline/Sequence.h"

class LC_LuaComponent;

// Plays the cut scene on its object. LC_CutSceneManager drives it.
class LC_CutScene_Base : public engine::Behaviour {
 public:
  virtual void Init() {}
  virtual void StartCutScene() {}
  // Whether it goes on. The time is that since the program started.
  virtual bool UpdateCutScene(double /*fTime*/) { return false; }
  virtual void EndCutScene() {}
};
void Describe(engine::Class<LC_CutScene_Base>& type);

// Leaves it all to the functions of the same names in the script on its object.
class LC_CutScene_LuaScript : public LC_CutScene_Base {
 public:
  void StartCutScene() override;
  bool UpdateCutScene(double fTime) override;
  void EndCutScene() override;

 private:
  engine::Ref<LC_LuaComponent> m_kLuaComponent;
  engine::LuaFunction m_kLuaFunc_UpdateCutScene;
};
void Describe(engine::Class<LC_CutScene_LuaScript>& type);

// Plays one of its timelines at a time, in front of a camera of its own, until it is stopped or replaced.
class LC_CutScene_TimeLine : public LC_CutScene_Base {
 public:
  void Init() override;  // switches the game's camera off
  void StartCutScene() override;
  bool UpdateCutScene(double) override { return true; }
  void EndCutScene() override;  // behind the loading screen

  void Play(int32_t index);  // one that it doesn't have is ignored
  void PlayNext();           // after the last one it ends

  std::vector<engine::Ref<engine::Sequence>> diretor;
  engine::Ref<engine::Camera> camera;

 private:
  bool _has(int32_t index) const { return index >= 0 && index < std::ssize(diretor); }
  void _stop() const;

  int32_t iCurrentTimeline = 0;
};
void Describe(engine::Class<LC_CutScene_TimeLine>& type);
