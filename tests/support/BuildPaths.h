#pragma once

#include <string>

// Where the build puts what tests need. Only one source file knows the paths, so that the other objects are
// the same in every build folder, and a compiler cache can share them.
struct BuildPaths {
  static std::string Package();         // the sandbox's installed package
  static std::string Update();          // what its content server offers
  static std::string SandboxContent();  // the package's sources
  static std::string Tables();          // the sandbox's database
  static std::string ScriptSchema();    // the messages, described for scripts
  static std::string Programs();        // the folder of the next three
  static std::string PackProgram();
  static std::string TablesProgram();
  static std::string MapEditorProgram();
  static std::string Maps();   // the map editor's project, before and after the build has run it
  static std::string Walks();  // the folder for their pictures
};
