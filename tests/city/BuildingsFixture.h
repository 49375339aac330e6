#pragma once

#include "city/CitySceneFixture.h"
#include "protocol/March.h"
#include "stores/StoresFixture.h"

// The shown city, with what the stores may say of its buildings.
struct BuildingsFixture : CitySceneFixture {
  struct Job {
    uint32_t id, type, building;
    bool isHelped = false;
  };

  // As if the server had sent that value of a store.
  template <class M>
  static void Tell(const char* key, const M& value) {
    NW_DataForm answer;
    answer.AddEntry(key, NW_Helper::SerializeInt32(0) + GamePBSerializer::Encode(value));
    NW_HandlerManager::UpdateAssets(answer, nullptr);
  }

  static void RunJobs(const std::vector<Job>& jobs) {
    Protocol::ST_LocalActionAsset_PB value;
    for (const auto& [id, type, building, isHelped] : jobs)
      value.actionList.push_back(One(Protocol::ST_LocalActionEntry_PB{.actionid = id,
                                                                      .actiontype = type,
                                                                      .buildingID = building,
                                                                      .starttime = 5000,
                                                                      .remaintime = 600,
                                                                      .totaltime = 600,
                                                                      .isHelped = isHelped}));
    Tell("as_localaction", value);
  }

  // The names of the buttons that its title shows.
  static std::string Buttons(const Building& building) {
    std::string names;
    for (const engine::Transform* button : building->GetTitleUI()->GetTransform().Children())
      if (button->Owner()->ActiveSelf()) names += (names.empty() ? "" : " ") + button->Owner()->Name();
    return names;
  }

  // The city's requests of that name, each without the fields that all requests have.
  std::vector<std::string> Sent(const std::string& request, size_t count) {
    std::vector<std::string> bodies = Exchange(request, count);
    for (std::string& body : bodies) {
      EXPECT_TRUE(body.starts_with("uid="));
      body = body.substr(body.find('&') + 1);
    }
    return bodies;
  }

  void Pass(float seconds) {
    for (; seconds > 0; seconds -= 0.25f) app.Step(0.25f);
  }

  // Real time passes with the frames.
  BuildingsFixture() { engine::Clock::LetRealTimeFollowFrames(true); }
  ~BuildingsFixture() override { engine::Clock::LetRealTimeFollowFrames(false); }
};
