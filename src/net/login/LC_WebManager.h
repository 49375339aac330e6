#pragma once

#include <string>

#include "engine/scene/Scene.h"

// Shows web pages in the browser. Lies on the object "LC_WebManager".
class LC_WebManager : public engine::Behaviour {
 public:
  static engine::Ref<LC_WebManager> Instance();

  void OpenURL(const std::string& url);
  // The page that the content server names, with this behind its address.
  void ShowFAQ(const std::string& additionParam);

 private:
  friend void Describe(engine::Class<LC_WebManager>& type);

  static inline engine::Ref<LC_WebManager> _instance;
};
