#pragma once

#include <deque>
#include <functional>
#include <string>

namespace MapEditorNS {

// A command of the command line, with its arguments. It works on the scene that is loaded when it runs.
struct Command {
  std::string name;
  std::function<void()> run;

  // Takes one off the front of the words. Throws for an unknown name or a wrong argument.
  static Command Take(std::deque<std::string>& words);
  // A line for each command.
  static std::string Help();
};

}  // namespace MapEditorNS
