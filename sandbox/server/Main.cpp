#include <signal.h>

#include <cstdio>
#include <stdexcept>
#include <vector>

#include "engine/codecs/Text.h"
#include "server/SandboxServer.h"

namespace {

constexpr const char* help =
    "usage: varnmark-sandbox [options]\n"
    "The servers of the game, for this machine alone.\n"
    "  --port N          listen on this port (8360); 0 takes any that is free\n"
    "  --package DIR     the client's installed package, with the tables and the map\n"
    "  --content DIR     what the content server offers\n"
    "  --accounts FILE   keep the accounts in this file\n"
    "  --maintenance     let nobody in\n"
    "  --no-tutorials    new players have finished them\n"
    "  --lag MS          wait before each answer\n"
    "  --drop N          lose one of N answers\n"
    "  --corrupt N       damage one of N answers\n"
    "  --verbose         tell each request\n"
    "  --help            show this\n";

void Tell(const std::string& path, const Fields& fields) {
  std::string line = path;
  for (const auto& [name, value] : fields) line += engine::Concat("  ", name, "=", value);
  std::puts(line.c_str());
}

SandboxServer::Options Parse(const std::vector<std::string>& arguments) {
  SandboxServer::Options options{.port = SandboxServer::usualPort, .tutorials = true};
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string& option = arguments[i];
    const auto text = [&]() -> const std::string& {
      if (i + 1 == arguments.size()) throw std::invalid_argument(option + " needs a value");
      return arguments[++i];
    };
    const auto number = [&] {
      const std::string& value = text();
      const auto read = engine::ReadNumber<uint16_t>(value);
      if (!read) throw std::invalid_argument(option + " takes a number up to 65535, not \"" + value + "\"");
      return int{*read};
    };
    if (option == "--port")
      options.port = number();
    else if (option == "--package")
      options.package = text();
    else if (option == "--content")
      options.content = text();
    else if (option == "--accounts")
      options.accounts = text();
    else if (option == "--maintenance")
      options.maintenance = true;
    else if (option == "--no-tutorials")
      options.tutorials = false;
    else if (option == "--lag")
      options.lag = number();
    else if (option == "--drop")
      options.drop = number();
    else if (option == "--corrupt")
      options.corrupt = number();
    else if (option == "--verbose")
      options.heard = Tell;
    else
      throw std::invalid_argument("unknown option \"" + option + "\"; --help lists them");
  }
  return options;
}

}  // namespace

int main(int argc, char** argv) {
  const std::vector<std::string> arguments(argv + 1, argv + argc);
  if (arguments == std::vector<std::string>{"--help"}) return std::fputs(help, stdout) < 0;
  // Blocked before threads start, so that only this one gets them.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);
  try {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);  // whoever waits for a line gets it at once
    SandboxServer server(Parse(arguments));
    server.Start();
    std::printf("ready on port %d\n", server.Port());
    int which;
    sigwait(&ends, &which);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "varnmark-sandbox: %s\n", error.what());
    return 1;
  }
}
