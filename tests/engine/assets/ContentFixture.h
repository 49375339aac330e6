#pragma once

#include <gmock/gmock.h>

#include "engine/assets/BundleWriter.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/scene/SceneObject.h"
#include "support/TemporaryFolder.h"

namespace engine {

// An asset with parts, as an atlas is: its text holds their names, a line each. A part holds the whole, as a
// sprite holds its texture.
struct Sheet : Asset {};
struct Stamp : Asset {
  Held<Sheet> m_kSheet;
};

class Badge : public Behaviour {
 public:
  Held<Stamp> m_kStamp;
  Held<TextAsset> m_kText;
  Ref<Badge> m_kNeighbour;
  std::vector<Ref<SceneObject>> m_kParts;
  Ref<SceneObject> m_kTemplate;
  int m_iCount = 1;
  Color m_kColor;
  int created = 0;

 private:
  void OnCreated() override { ++created; }
};

void Describe(Class<Sheet>& type);
void Describe(Class<Stamp>& type);
void Describe(Class<Badge>& type);

// A newly installed program that is about to run its first frame.
struct ContentFixture : testing::Test {
  ContentFixture();

  // Makes a bundle's file and opens it.
  Ref<Bundle> Open(const BundleWriter& writer, const std::string& file = "test.bd") {
    writer.Save(folder / file);
    return Bundle::Open(folder / file);
  }
  void Frames(int count) {
    while (count-- > 0) app.Step(0.1f);
  }

  TemporaryInstallation folder;
  std::vector<std::string> log;  // errors and warnings
  std::shared_ptr<void> subscription;
  Content content;
  App app;
};

}  // namespace engine
