#pragma once

namespace engine {
class Transform;
}

// The scripted ring of buttons around the selected building or statue.
struct ActionRing {
  static void Open(engine::Transform* anchor);
  static void Close();
};
