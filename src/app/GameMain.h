#pragma once

#include "engine/scene/Scene.h"

// The root of the game: starts everything and steps it in each frame.
class GameMain : public engine::Behaviour {
 public:
  static engine::Ref<GameMain> Instance() { return engine::Single<GameMain>(); }

  // Whether everything has started; until then nothing is stepped.
  bool InitFinish() const { return m_bInitFinish; }
  void SetBloomOptimizedInvisible() { m_bBloomVisible = false; }

  bool IsForUIView = false;  // only shows screens; nothing else starts
  bool IsGMConsole = false;  // developers may open the console

 private:
  friend void Describe(engine::Class<GameMain>& type);

  void OnStarted() override { m_bInitFinish = IsForUIView; }

  bool m_bInitFinish = false;
  bool m_bBloomVisible = false;
};
