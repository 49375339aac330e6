#pragma once

#include <string>

// What scripts can call, in Markdown, from the descriptions of the registered classes.
std::string ScriptReferencePage();
