#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "config/TableFixture.h"
#include "engine/animation/Tweens.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/App.h"
#include "render/audio/AD_AudioChannel.h"
#include "render/audio/AD_AudioClip.h"
#include "support/Hearing.h"
#include "util/LC_Helper.h"

namespace {

using engine::SceneObject;
using testing::ElementsAre;
using enum AD_AudioManager::AudioChannelType;

struct AudioTest : TableFixture {
  AudioTest() {
    Load(R"(CREATE TABLE SoundConfig(ID, Descript, SoundName, Volume, Mark);
            INSERT INTO SoundConfig VALUES (7, '', 'a', 5000, ''), (451, '', 'b', 10000, '');)");
    auto& pools = SceneObject::New("pools").Add<UT_PrefabPoolManager>();
    for (const char* name : {"a", "b"}) {
      const engine::Held<engine::Sound> sound = Tone(2);
      sound->SetName(name);
      pools.AddPrefabPool(UT_PrefabPoolManager::PrefabType::PT_AUDIO, name, false,
                          [sound](auto&&...) { return engine::Ref<engine::Object>(sound.Reference()); });
    }
    LC_Helper::SaveAudioToLocal(true, true);
    LC_Helper::SaveAudioToLocal(false, true);
    audio.Init();
    const int32_t id = audio.PlaySFX("a", -1);
    full = Hear().Both();
    audio.StopSFX(id);
    errors.clear();
  }

  // As a fraction of one sound at full volume.
  float Heard() const { return Hear().Both() / full; }
  AD_AudioChannel& Effects() { return *audio.GetChannelByType(ACT_SFX); }
  static size_t Sources() { return engine::Scenes::FindAll<engine::AudioSource>().size(); }

  engine::App app;
  AD_AudioManager& audio = *AD_AudioManager::Instance();
  float full = 0;
};

TEST_F(AudioTest, PlaysEffectsAtTheirVolumeUntilTheyEnd) {
  ASSERT_GT(full, 0.1f);
  EXPECT_NEAR(Heard(), 0, 0.01f);
  audio.PlaySFX(7);
  EXPECT_NEAR(Heard(), 0.5f, 0.01f);
  audio.StopSFX(7, false);
  Effects().Update(2);
  EXPECT_EQ(Sources(), 1u);
  Effects().Update(2.01f);
  EXPECT_TRUE(Effects().Clips().empty());
  EXPECT_NEAR(Heard(), 0.5f, 0.01f) << "the card is late";
  app.Step(0.6f);
  EXPECT_EQ(Sources(), 0u);
  for (const float battleSpeed : {2, 0}) {  // the time of updates runs at it
    engine::Clock::SetScale(battleSpeed);
    audio.PlaySFX(7);
    Effects().Update(battleSpeed * 2);
    Effects().Update(1.9f);
    EXPECT_EQ(Sources(), 1u);
    audio.StopSFX("a");
  }
  engine::Clock::SetScale(1);

  audio.PlaySFX("b", 0.3f);
  EXPECT_NEAR(Heard(), 0.3f, 0.01f);
  audio.SetSFXMute(true);
  EXPECT_EQ(audio.PlaySFX(7), -1);
  EXPECT_NEAR(Heard(), 0, 0.01f);
  audio.SetSFXMute(false);

  EXPECT_EQ(audio.PlaySFX(8), -1);
  audio.PlaySFX("c", 1);
  EXPECT_THAT(errors, ElementsAre("Can't find bgm in config 8", "Can't Alloc PrefabType.PT_AUDIO c"));
}

TEST_F(AudioTest, LimitsTheClipsOfANameAndOfAChannel) {
  const auto accepted = [&](const char* name) {
    int count = 0;
    while (count < 100 && audio.PlaySFX(name, -1) != -1) ++count;
    return count;
  };
  EXPECT_EQ(accepted("a"), 30);
  EXPECT_EQ(accepted("b"), 21);
  const int32_t last = Effects().Clips().back()->GetID();
  Effects().Update(0);
  EXPECT_EQ(Effects().Clips().front()->GetID(), last) << "an update reverses the list";
  audio.StopSFX("a");
  engine::DestroyNow(Effects().Clips().back()->Owner());
  EXPECT_EQ(accepted("a"), 2);
}

TEST_F(AudioTest, FadesMusicInAndOut) {
  audio.PlayBGM("a", 1);
  EXPECT_NEAR(Heard(), 0, 0.01f);
  app.Step(0.1f);
  EXPECT_THAT(Heard(), testing::AllOf(testing::Gt(0.05f), testing::Lt(0.4f)));
  app.Step(0.5f);
  audio.GetChannelByType(ACT_BGM)->Update(1000);
  engine::SoundCard::Render(3);
  EXPECT_NEAR(Heard(), 0.5f, 0.01f) << "it repeats";

  audio.PlayBGM("b", 0.4f);
  app.Step(0.1f);
  EXPECT_EQ(Sources(), 2u);
  engine::Tweens::KillAll();  // as screens do
  EXPECT_EQ(Sources(), 1u);
  EXPECT_NEAR(Heard(), 0.2f, 0.01f);
  audio.StopAll();
  app.Step(0.6f);
  EXPECT_EQ(Sources(), 0u);
}

TEST_F(AudioTest, KeepsMusicMutedThatWasFadingIn) {
  audio.PlayBGM("a", 1);
  app.Step(0.1f);
  audio.SetBGMMute(true);
  app.Step(0.9f);
  EXPECT_NEAR(Heard(), 0, 0.01f);
  audio.SetBGMMute(false);
  EXPECT_NEAR(Heard(), 1, 0.01f);
}

TEST_F(AudioTest, PlacesTheSoundsOfBattles) {
  SceneObject::New("scenes").Add<LC_SceneManager>();
  SceneObject::New("camera").Add<engine::Camera>().SetMain(true);
  audio.Play3DFightSFX(AudioType::Hit_Trap_Tank, {}, 10, 110);
  EXPECT_EQ(Sources(), 0u);
  audio.Play3DFightSFX(AudioType::Hit_Tank, {0, 0, 60}, 10, 110);
  EXPECT_NEAR(Heard(), 0.5f, 0.05f);
  audio.StopAllFightSFX();
  EXPECT_EQ(Sources(), 0u);

  engine::Transform& unit = SceneObject::New("unit").GetTransform();
  audio.Play3D(ACT_SFX, "a", 1, 0, 1, 0, &unit, {}, 10, 110);
  unit.SetPosition({0, 0, 200});
  Effects().Update(0);
  app.Step(0);
  EXPECT_NEAR(Heard(), 0, 0.01f) << "it went with the unit";
  LC_Helper::SaveAudioToLocal(false, false);
  audio.Play3D(451, {}, 10, 110);
  EXPECT_NEAR(Heard(), 0, 0.01f) << "the player has switched the effects off";
}

}  // namespace
