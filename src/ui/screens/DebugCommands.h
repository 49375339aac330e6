#pragma once

#include <functional>
#include <string>
#include <string_view>

// Carries out a line that a developer has typed. What is to be said about it is told. False: it ends here;
// else the game server is to get the line, too, whether or not the client knew it.
bool RunDebugCommand(std::string_view line, const std::function<void(const std::string&)>& tell);
