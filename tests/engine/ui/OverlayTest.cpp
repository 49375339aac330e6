#include "engine/ui/Overlay.h"
#include "engine/ui/UiTest.h"

namespace engine {
namespace {

class Console : public Behaviour {
 public:
  std::string address = "10.0.0.";
  int clicks = 0;
  bool isShown = true;

 private:
  void OnStep() override {
    if (!isShown) return;
    if (Overlay::Button({0, 0, 200, 100}, "connect")) ++clicks;
    Overlay::TextField({0, 100, 200, 100}, address);
    Overlay::Label({0, 200, 300, 200}, address);
  }
};

TEST_F(UiTest, ShowsAidsWhileSomebodyAsksForThem) {
  Console& console = SceneObject::New("console").Add<Console>();
  canvas->SetScaleFactor(3);  // no matter
  Step(2);
  Tap({100, 550});
  Step();
  EXPECT_EQ(console.clicks, 1);
  Tap({100, 450});
  input.Type("7");
  Step(2);
  EXPECT_EQ(console.address, "10.0.0.7");
  console.isShown = false;
  Step(3);
  Tap({100, 550});
  Step();
  EXPECT_EQ(console.clicks, 1);
  EXPECT_TRUE(Ui::Pick({100, 550}).empty());
}

}  // namespace
}  // namespace engine
