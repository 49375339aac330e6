/*
 * Checks that picking a picture stores a square cut from its middle and passes the new path to a
 * component's method by name. A fake dialog program prints a path or fails, and the app is stepped
 * until the picking task ends.
 */
#include <gtest/gtest.h>

#include <utility>

#include "engine/core/Class.h"
#include "engine/graphics/Picture.h"
#include "engine/platform/services/PicturePicker.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "support/FakeProgram.h"

namespace engine {
namespace {

struct Portrait : Component {
  std::string path = "unchanged";
  void Take(const std::string& chosen) { path = chosen; }
};
void Describe(Class<Portrait>& type) {
  type.Method<&Portrait::Take>("Take");
}

TEST(PicturePicker, GivesTheMiddleOfTheChosenPicture) {
  Register<Portrait>("Portrait");
  App app;
  const TemporaryFolder folder;
  Picture wide{6, 2, {}};
  // Red holds the column number, so a pixel of the result tells which column it came from.
  for (int i = 0; i < 12; ++i) wide.pixels.insert(wide.pixels.end(), {uint8_t(i % 6), 0, 0, 255});
  Files::Write(folder / "my wide.png", wide.EncodePng());
  Files::Write(folder / "notes.txt", "no picture");

  SceneObject& head = SceneObject::New("Head");
  Portrait& portrait = head.Add<Portrait>();
  const auto choose = [&](const std::string& script) {
    const FakeProgram dialog("zenity", script);
    const TaskHandle choice = Tasks::Start(&head, PickPicture(&head, "Take", folder / "copy.png"));
    while (choice.IsRunning()) app.Step(0.01f);
  };
  {
    const char* path = getenv("PATH");
    // The text is copied because setenv may invalidate the pointer from getenv.
    const std::string former = path;
    setenv("PATH", folder.Path().c_str(), 1);  // it has no dialog
    Tasks::Start(&head, PickPicture(&head, "Take", folder / "copy.png"));
    setenv("PATH", former.c_str(), 1);
    // Without a dialog the empty path arrives before any frame is stepped. The exchange restores
    // the marker, so the later checks can tell "not called" from "called with nothing".
    EXPECT_EQ(std::exchange(portrait.path, "unchanged"), "");
  }
  choose("exit 1");
  choose("echo '" + folder / "notes.txt" + "'");
  EXPECT_EQ(portrait.path, "unchanged");
  choose("echo '" + folder / "my wide.png" + "'");
  EXPECT_EQ(portrait.path, folder / "copy.png");
  const auto copy = Picture::Decode(Files::Read(portrait.path));
  ASSERT_TRUE(copy);
  EXPECT_EQ(copy->width, 2);
  EXPECT_EQ(copy->height, 2);
  // The square is 2 wide, so it starts at column (6 - 2) / 2 = 2; index 4 is the next pixel's red,
  // column 3.
  EXPECT_EQ(copy->pixels[0], 2);
  EXPECT_EQ(copy->pixels[4], 3);
}

}  // namespace
}  // namespace engine
