#pragma once

#include <optional>

#include "world/titles/TitlePart.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

class UT_3DUILayout;
class UT_SpriteRendererAdapter;
class UT_SpriteRendererSlider;
namespace engine {
class Slider;
class Tween;
}  // namespace engine

// Only a level: over rally monsters, supply boxes, and stations away from the cities that are fought over.
class UI_WorldEntryTitle_lite_3D : public UI_WorldEntryTitleBase {
 public:
  void SetData(SimpleInfo kData) override;

  TitlePart WorldEntryLevel;

 private:
  friend void Describe(engine::Class<UI_WorldEntryTitle_lite_3D>& type);
};

// The same on a canvas.
class UI_WorldEntryTitle_lite : public UI_WorldEntryTitle_lite_3D {
  friend void Describe(engine::Class<UI_WorldEntryTitle_lite>& type);
};

// What the titles of wild monsters share: a line that tells the health and the time left in turn, and a
// number that floats away after a hit. Health is in hundredths of a percent.
class MonsterTitle : public UI_WorldEntryTitle_lite_3D {
 public:
  void OnDealloc() override;
  void SetData(SimpleInfo kData) override;

  int32_t ShowHp() const;
  int32_t ShowTime() const;  // the seconds left
  static std::string ShowTimeSting(int32_t RemainTime);

  TitlePart HpTimetext, Delhp;

 protected:
  static constexpr int32_t fullHealth = 10000;
  static constexpr float secondsOfATurn = 5;

  bool _takesTurns() const { return !m_kWorldEntryConfig || m_kWorldEntryConfig->ColaFactory == 0; }
  void _writeHealth() const;
  void _writeTime() const;
  // If the health has fallen: the number moves to that local height.
  void _showDamage(float fHeight);

 private:
  friend void Describe(engine::Class<MonsterTitle>& type);

  void _endDamage();

  int32_t oldhp = fullHealth;
  engine::Ref<engine::Tween> moveHp, fadeHp;
  std::optional<engine::Vector3> pos;  // where the number rests, while it moves
};

class UI_WorldEntrySingleMonsterTitle_lite_3D : public MonsterTitle {
 public:
  void Init() override;

  engine::Ref<UT_SpriteRendererSlider> hpSlider;
  engine::Ref<UT_3DUILayout> LevelAndNameLayout;
  engine::Ref<UT_SpriteRendererAdapter> HpTimeTextAdapter;

 private:
  friend void Describe(engine::Class<UI_WorldEntrySingleMonsterTitle_lite_3D>& type);

  void OnStep() override;

  double oldTime = 0;       // of the last turn
  bool ActiveHP = true;     // it is the health's turn
  int32_t m_iWritten = -1;  // the health or time that the line shows; -1 at a turn
};

// On a canvas it looks at the health only once in each turn.
class UI_WorldEntrySingleMonsterTitle_lite : public MonsterTitle {
 public:
  void SetData(SimpleInfo kData) override;

  engine::Ref<engine::Slider> hpSlider;

 private:
  friend void Describe(engine::Class<UI_WorldEntrySingleMonsterTitle_lite>& type);

  engine::Task RefreshTimeAndHP();

  engine::TaskHandle m_kRefresh;
};
