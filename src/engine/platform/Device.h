#pragma once

#include <string>

namespace engine {

// What the graphics layer finds out about its device; empty until a window or an off-screen context is open.
struct GraphicsDevice {
  std::string name;
  std::string vendor;
  int id = 0;
  int vendorId = 0;
  int memory = 0;  // MB
  bool etc2 = false;
  bool astc = false;
  bool hdrTargets = false;
};

// The machine that the program runs on. Main thread only.
struct Device {
  std::string id;    // the same in every run with the same data folder
  std::string name;  // as its owner called it
  std::string model;
  std::string type;  // "Desktop"
  std::string system;
  std::string processor;
  int processorCount = 1;
  int memory = 0;        // MB
  std::string language;  // such as "en" or "zh-TW"; empty when none is chosen
  GraphicsDevice graphics;

  // Detected at first use. Graphics adds its part here, and a test may pretend to be another machine.
  static Device& Current();
  static Device Detect();
};

enum class Reachability { None, Carrier, Local };

// How the network can be reached now.
Reachability NetworkReachability();

}  // namespace engine
