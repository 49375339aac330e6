/*
 * Turns macros that the build must define into the paths that tests ask for. BUILD_FOLDER and
 * SOURCE_FOLDER have to be string literals, because the compiler joins them with the text that
 * follows; SANDBOX_TABLES and SCRIPT_SCHEMA are whole paths already.
 */
#include "support/BuildPaths.h"

std::string BuildPaths::Package() {
  return BUILD_FOLDER "/package";
}
std::string BuildPaths::Update() {
  return BUILD_FOLDER "/update";
}
std::string BuildPaths::SandboxContent() {
  return SOURCE_FOLDER "/sandbox/content";
}
std::string BuildPaths::Tables() {
  return SANDBOX_TABLES;
}
std::string BuildPaths::ScriptSchema() {
  return SCRIPT_SCHEMA;
}
std::string BuildPaths::Programs() {
  return BUILD_FOLDER "/bin";
}
std::string BuildPaths::PackProgram() {
  return BUILD_FOLDER "/bin/varnmark-pack";
}
std::string BuildPaths::TablesProgram() {
  return BUILD_FOLDER "/bin/varnmark-tables";
}
std::string BuildPaths::MapEditorProgram() {
  return BUILD_FOLDER "/bin/mapeditor";
}
std::string BuildPaths::Maps() {
  return BUILD_FOLDER "/map";
}
std::string BuildPaths::Walks() {
  return BUILD_FOLDER "/walks";
}
