/*
 * Turns the command line into folders, file paths and a list of commands, then carries the
 * commands out on one loaded scene without opening a window. main parses everything into Options
 * first, so a wrong word ends the program before the engine is set up. Run(const Options&) then
 * loads the scene, hands each command to Run(const Command&) and passes the results to MapFiles,
 * whose Commit comes last. A failure on the way travels as an exception to main, which skips that
 * Commit and returns 2.
 */
#include <cstdio>
#include <filesystem>

#include "engine/assets/Content.h"
#include "engine/core/Allocator.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "engine/scene/App.h"
#include "tools/mapeditor/Commands.h"
#include "tools/mapeditor/MapEditor.h"
#include "tools/mapeditor/MapFiles.h"
#include "tools/mapeditor/SceneFile.h"

using namespace MapEditorNS;
using engine::Log;
using engine::Screen;

namespace {

// Ends with an empty line because main prints Command::Help() right after it.
constexpr const char* usage =
    "mapeditor --data FOLDER --package FOLDER --scene FILE [OPTION...] COMMAND...\n"
    "\n"
    "Loads the scene, runs the commands in order, and saves it. No file changes unless all of them succeed.\n"
    "docs/map-editor.md tells where the files lie.\n"
    "\n"
    "  --screenshot FILE                draws what sceneCamera sees at the end, as a PNG\n"
    "  --server-map FILE                the server project's own map file\n"
    "  --other-map FILE                 a map file to compare with\n"
    "  --levels-in FILE                 a picture to take resource levels from\n"
    "  --levels-out FILE                where to draw resource levels\n"
    "\n";

struct Options {
  // Takes the words by value because it eats them from the front: a known option removes two, and
  // Command::Take has to remove at least one or the loop would not end. Options and commands may
  // therefore mix, and an option given twice keeps its last path.
  explicit Options(std::deque<std::string> words) {
    const std::map<std::string, std::string*> paths = {{"--data", &files.data},
                                                       {"--package", &files.package},
                                                       {"--scene", &scene},
                                                       {"--screenshot", &screenshot},
                                                       {"--server-map", &files.serverProjectMap},
                                                       {"--other-map", &files.otherMap},
                                                       {"--levels-in", &files.levelPictureIn},
                                                       {"--levels-out", &files.levelPictureOut}};
    while (!words.empty()) {
      const auto path = paths.find(words.front());
      if (path == paths.end()) {
        commands.push_back(Command::Take(words));
        continue;
      }
      // The next word is taken as the path whatever it looks like. weakly_canonical also accepts
      // files that don't exist yet, such as the screenshot.
      if (words.size() < 2) throw std::runtime_error(path->first + " needs a path");
      *path->second = std::filesystem::weakly_canonical(std::filesystem::absolute(words[1]));
      words.erase(words.begin(), words.begin() + 2);
    }
    if (files.data.empty() || files.package.empty() || scene.empty())
      throw std::runtime_error("--data, --package and --scene are needed; --help tells more");
    for (const std::string& folder : {files.data, files.package})
      if (!engine::Files::FolderExists(folder)) throw std::runtime_error("there is no folder " + folder);
  }

  MapFiles::Settings files;
  std::string scene, screenshot;
  std::vector<Command> commands;
};

// A frame follows, in which new objects start and moved ones snap to their tiles.
void Run(const Command& command) {
  std::printf("%s ...\n", command.name.c_str());
  std::fflush(stdout);
  const engine::Stopwatch stopwatch;
  // Faults that tasks and hooks log don't arrive in the catch below, so the subscription keeps
  // them here; an error that is thrown replaces a logged one.
  std::optional<std::string> fault;
  const auto subscription = Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) {
    if (entry.kind == Log::Kind::Message)
      std::printf("  %s\n", entry.text.c_str());
    else if (entry.kind == Log::Kind::Exception)  // of a task or a hook
      fault = entry.text;
    else
      std::fprintf(stderr, "%s: %s\n", entry.kind == Log::Kind::Warning ? "warning" : "error",
                   entry.text.c_str());
  });
  try {
    command.run();
    // Inside the try, so that what goes wrong in this frame counts against the command that caused
    // it.
    engine::App::Current().Step(0);
  } catch (const std::exception& error) {
    fault = error.what();
  }
  if (fault) throw std::runtime_error(command.name + ": " + *fault);
  std::printf("%s took %.2f s\n", command.name.c_str(), stopwatch.Milliseconds() / 1000.0);
}

std::string Screenshot(Screen& screen) {
  const engine::Camera* sceneCamera = MapEditor::Instance()->SceneCamera();
  if (!sceneCamera) throw std::runtime_error("the scene sets no sceneCamera");
  if (screen.GetKind() == Screen::Kind::None)
    throw std::runtime_error("this machine can't draw a screenshot");
  // Run takes the scene's text before this call, so the switched cameras don't get into the saved
  // scene.
  for (engine::Camera* camera : engine::Camera::All()) camera->SetEnabled(camera == sceneCamera);
  screen.SetDrawsFrames(true);
  engine::App::Current().Step(0);
  return screen.LastFrame().EncodePng();
}

void Run(const Options& options) {
  engine::Folders::Set({options.files.package, ""});
  RegisterClasses();
  engine::Content content;
  engine::App app;
  Screen screen(options.screenshot.empty() ? Screen::Kind::None : Screen::Kind::OffScreen, 1000, 1000);
  // The frames after the commands need no picture; Screenshot turns drawing on for the one it
  // reads.
  screen.SetDrawsFrames(false);
  MapFiles& files = *MapFiles::Instance();
  files.Configure(options.files);

  const SceneFile scene(options.scene);
  for (const Command& command : options.commands) Run(command);
  files.Write(options.scene, scene.Text());
  if (!options.screenshot.empty()) files.Write(options.screenshot, Screenshot(screen));
  files.Commit();
}

}  // namespace

int main(int argc, char** argv) {
  engine::ConfigureAllocator();
  // Run(const Command&) prints the entries itself, with its own prefixes and streams.
  Log::SetTerminal(false);
  const std::deque<std::string> words(argv + 1, argv + argc);
  // Wins over all other words, even when it stands where an option wants its path.
  if (std::ranges::count(words, "--help")) {
    std::printf("%s%s", usage, Command::Help().c_str());
    return 0;
  }
  try {
    Run(Options(words));
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "mapeditor: %s\n", error.what());
    return 2;
  }
}
