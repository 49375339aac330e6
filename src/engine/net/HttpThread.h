#pragma once

#include <memory>

#include "engine/net/HttpRequest.h"

namespace engine {

// The one thread that carries out all requests. It starts with the first of them and ends with the program.
class HttpThread {
 public:
  static void Add(std::shared_ptr<HttpRequest> request);
  // Drops aborted requests without waiting for their next byte.
  static void Wake();

 private:
  struct Transfer;
  struct Loop;
};

}  // namespace engine
