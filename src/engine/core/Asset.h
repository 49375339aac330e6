#pragma once

#include <string>

#include "engine/core/Object.h"

namespace engine {

// What scenes show and share: textures, meshes, materials, sounds, texts. One that a program makes itself
// lives as long as somebody holds it; one of a bundle is held by the bundle, too.
class Asset : public Object {
 public:
  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }

  std::string Label() const override { return name_; }

 private:
  void OnUnheld() override { Release()(this); }
  std::string name_;
};

// Held<Texture> texture = MakeAsset<Texture>(width, height);
template <class T, class... A>
Held<T> MakeAsset(A&&... arguments) {
  return Held<T>(new T(std::forward<A>(arguments)...));
}

}  // namespace engine
