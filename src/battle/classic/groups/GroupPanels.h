#pragma once

#include "engine/scene/SceneObject.h"

class UT_SimpleAnimation;
namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// What the battle screen shows of a group. All are templates of the pool PT_UI.

// Its icon, and a bar of the troops that are left.
class LC_BattleGroupInfo : public engine::Component {
 public:
  void InitInfo(const std::string& name, int64_t unitNum, int64_t totalUnitNum, const std::string& kIconName);
  void UpdateInfo(int64_t curUnitNum);  // more than the total raises that

  engine::Ref<engine::Slider> Slider;
  engine::Ref<engine::Image> Icon;
  std::string IconSuffix;  // of the icons in the side's colour
  int64_t lTotalUnitNum = 0, iCurrentUnitNum = 0;
};
void Describe(engine::Class<LC_BattleGroupInfo>& type);

// Its name and its troops in figures. Changes float up as numbers.
class LC_BattleGroupInfoText : public engine::Component {
 public:
  void InitInfo(const std::string& name, int64_t unitNum, int64_t totalUnitNum, const std::string& kIconName);
  void UpdateInfo(int64_t curUnitNum);
  void ShowFloatText(int64_t num);

  engine::Ref<engine::Text> Name, UnitNum;
  engine::Ref<engine::Transform> FloatStart;
  int64_t lTotalUnitNum = 0, iCurrentUnitNum = 0;
};
void Describe(engine::Class<LC_BattleGroupInfoText>& type);

// Such a number. Its template binds OnEnd to the end of the animation.
class LC_BattleGroupFloatText : public engine::Component {
 public:
  void Play(int64_t num);
  // Adds a change of the same kind. False once it has risen far enough to leave room for another number.
  bool Join(int64_t num);
  void OnEnd();

  engine::Color addColor, damageColor;
  engine::Ref<engine::Text> number;
  engine::Ref<UT_SimpleAnimation> anim;

 private:
  int64_t m_iNumber = 0;
  std::optional<float> m_fLossDuration;  // as authored
};
void Describe(engine::Class<LC_BattleGroupFloatText>& type);
