#pragma once

#include <stdexcept>
#include <string>
#include <vector>

// What the command line of the program says.
struct Options {
  std::string package;  // installed files
  std::string data;     // saved files
  bool headless = false;
  int width = 720, height = 1280;  // of the window
  int frames = 0;                  // to run before it ends; 0 = until it is closed
  int framesPerSecond = 0;         // 0 = what the client asks for
  std::string screenshot;          // written at the end
  bool help = false;

  // Throws with one line that says what is wrong.
  static Options Parse(const std::vector<std::string>& arguments);
  static const char* Help();
};

struct OptionError : std::runtime_error {
  using std::runtime_error::runtime_error;
};
