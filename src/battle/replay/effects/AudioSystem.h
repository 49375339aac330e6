#pragma once

#include <map>
#include <vector>

#include "battle/replay/BattleTypes.h"
#include "engine/ecs/EntitySystem.h"
#include "render/audio/AD_AudioManager.h"

// Asks for a sound.
struct AudioComponent {
  ::AudioType AudioType;
  engine::Vector3 Pos;
};

// Plays the shots and hits. However many units fire, each kind is heard some ten times a second at most.
class AudioSystem : public engine::EntitySystem {
 public:
  static constexpr float DURATION = 0.1f;  // the least gap between two sounds of a kind

  static AudioType GetAudioType_Bullet(EntityType shooter);
  static AudioType GetAudioType_Hit(BulletType bullet);

  std::vector<AudioComponent> audioQueue;

 private:
  void OnStep() override;

  std::map<AudioType, float> audioTimeDic;  // what is left of the gaps
};
