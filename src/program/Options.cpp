/*
 * Turns the command line into an Options value and prepares the two folders it names. Parse reads
 * the arguments from left to right, then checks the folders, creates the one for data if needed
 * and makes both paths absolute. Whatever is wrong leaves as an OptionError with a text meant for
 * the user.
 */
#include "program/Options.h"

#include <algorithm>
#include <filesystem>

#include "engine/codecs/Text.h"

namespace {

// Text that is no number and a number below the least are refused alike: with a least of 1, "--fps
// 0" throws.
int Number(const std::string& option, const std::string& text, int least) {
  const auto number = engine::ReadNumber<int>(text);
  if (!number || *number < least)
    throw OptionError(engine::Concat(option, " takes a number from ", least, " on, not \"", text, "\""));
  return *number;
}

void ReadSize(const std::string& text, Options& options) {
  // "720" gives one part, which is then both front and back, and "1x2x3" gives three; the count
  // refuses both. Each side must be from 1 to 16384, and the options change only after all tests
  // have passed.
  const auto parts = engine::Split(text, 'x');
  const auto width = engine::ReadNumber<int>(parts.front());
  const auto height = engine::ReadNumber<int>(parts.back());
  if (parts.size() != 2 || !width || !height || *width < 1 || *height < 1 || *width > 16384 ||
      *height > 16384)
    throw OptionError("--size takes WIDTHxHEIGHT, such as 720x1280, not \"" + text + "\"");
  options.width = *width;
  options.height = *height;
}

// A start on a full disk leaves a log but no device-id, and one that ended at once only an empty folder.
// A new volume may hold lost+found.
bool IsSomebodyElses(const std::filesystem::path& folder) {
  // One of the two marks is enough to accept a folder, whatever else is in it. Without them, an
  // empty folder passes, while one holding a photo, or a "files" with something inside, is
  // refused.
  return !exists(folder / "device-id") && !exists(folder / "files/ClientLog.log") &&
         std::ranges::any_of(std::filesystem::directory_iterator(folder), [](const auto& entry) {
           const auto name = entry.path().filename();
           return name != "lost+found" && (name != "files" || !is_empty(entry.path()));
         });
}

}  // namespace

const char* Options::Help() {
  return "usage: varnmark --package DIR --data DIR [options]\n"
         "  --package DIR       folder of the installed files\n"
         "  --data DIR          folder of its own for saved files; made if need be\n"
         "  --headless          draw off-screen, without a window\n"
         "  --size WxH          size of the window in pixels (720x1280, or as tall as fits)\n"
         "  --frames N          end after N frames\n"
         "  --fps N             frames a second, in place of the game's own choice\n"
         "  --screenshot FILE   write the last frame as a PNG at the end\n"
         "  --help              show this\n";
}

Options Options::Parse(const std::vector<std::string>& arguments) {
  Options options;
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string& option = arguments[i];
    // Moves the index on, so the loop doesn't read the value as an option. The value is taken as
    // it comes: in "--data --headless" the folder would be "--headless".
    const auto next = [&]() -> const std::string& {
      if (i + 1 == arguments.size()) throw OptionError(option + " needs a value");
      return arguments[++i];
    };
    if (option == "--package")
      options.package = next();
    else if (option == "--data")
      options.data = next();
    else if (option == "--headless")
      options.headless = true;
    else if (option == "--size")
      ReadSize(next(), options);
    else if (option == "--frames")
      options.frames = Number(option, next(), 1);
    else if (option == "--fps")
      options.framesPerSecond = Number(option, next(), 1);
    else if (option == "--screenshot")
      options.screenshot = next();
    else if (option == "--help")
      options.help = true;
    else
      throw OptionError("unknown option \"" + option + "\"; --help lists them");
  }
  // Lets --help work without the folders, and before one is created. A mistake elsewhere among the
  // arguments still throws first.
  if (options.help) return options;
  if (options.package.empty() || options.data.empty()) throw OptionError("--package and --data are needed");
  // Checked before the data folder is made, so a mistyped package leaves no new folder behind.
  if (!std::filesystem::is_directory(options.package))
    throw OptionError("there is no folder \"" + options.package + "\"");
  // With an error code a failure can be reported as an OptionError, in place of the library's own
  // exception. A folder that already exists is no error.
  std::error_code error;
  std::filesystem::create_directories(options.data, error);
  if (error) throw OptionError("can't make the folder \"" + options.data + "\": " + error.message());
  if (IsSomebodyElses(options.data))
    throw OptionError("\"" + options.data + "\" holds other files; the game needs a folder of its own");
  // Comes last because canonical needs paths that exist. It resolves relative paths and links, so
  // the folders no longer depend on the working directory.
  for (std::string* folder : {&options.package, &options.data}) *folder = std::filesystem::canonical(*folder);
  return options;
}
