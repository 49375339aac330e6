#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class Scene : public Object {
 public:
  explicit Scene(std::string name) : name_(std::move(name)) {}

  const std::string& Name() const { return name_; }
  // In order; a transform's Owner() is the object.
  const std::vector<Transform*>& Roots() const { return roots_; }
  // False while its objects are being put together, and for scenes that only store templates.
  bool IsOpen() const { return isOpen_; }
  std::string Label() const override { return name_; }

 private:
  friend class Scenes;
  friend class SceneObject;
  friend class Transform;

  void Open();
  void Clear();  // destroys every object

  std::string name_;
  bool isOpen_ = false;
  std::vector<Transform*> roots_;
};

// A load or unload under way.
class SceneLoad {
 public:
  // Stops at 0.9 until activation is allowed; 1 once done.
  float Progress() const { return progress_; }
  bool Done() const { return isDone_; }
  void SetAllowActivation(bool allow) { allowActivation_ = allow; }

 private:
  friend class Scenes;
  enum class Kind { Replace, Add, Remove };
  Kind kind_ = Kind::Replace;
  std::string name_;
  float progress_ = 0;
  bool isDone_ = false;
  bool allowActivation_ = true;
};

// Where scenes come from.
struct SceneSource {
  virtual ~SceneSource() = default;
  virtual bool Has(const std::string& name) = 0;
  // Asked once a frame before an additional scene is built, until it says that the building won't take long.
  virtual bool Prepare(const std::string& /*name*/) { return true; }
  // Makes the scene's objects; they become roots of it and wake up when all are there.
  virtual void Build(const std::string& name) = 0;
};

// All loaded scenes, in the order in which they were loaded. Scenes are loaded and unloaded between frames.
class Scenes {
 public:
  static void SetSource(SceneSource* source);

  // Replaces everything but what is kept. Null, with an error in the log, when there is no such scene.
  static std::shared_ptr<SceneLoad> Load(const std::string& name);
  static std::shared_ptr<SceneLoad> LoadMore(const std::string& name);
  static std::shared_ptr<SceneLoad> Unload(const std::string& name);
  // The root's whole tree survives when scenes are replaced.
  static void Keep(SceneObject& object);

  static Scene& Active();
  static bool SetActive(Scene* scene);
  static Ref<Scene> Find(std::string_view name);
  static std::vector<Ref<Scene>> All();
  // A new, empty scene.
  static Scene& Add(std::string name);
  // Once the scene's objects were created and enabled, before they are started.
  static Event<Scene*>& Loaded();

  // Active objects of all scenes, in order of loading, then depth-first.
  static Ref<SceneObject> FindObject(std::string_view path);  // "/Name" asks for a root, "A/B" for a child
  // A named message to the first object of that name, if there is one.
  static void Send(std::string_view object, std::string_view operation, const Value& argument = {});
  template <class T>
  static Ref<T> FindFirst() {
    Ref<T> first;
    Walk([&](SceneObject& object) { return !(first = object.Get<T>()); });
    return first;
  }
  template <class T>
  static std::vector<Ref<T>> FindAll() {
    std::vector<Ref<T>> all;
    Walk([&](SceneObject& object) {
      for (const Ref<T>& found : object.GetAll<T>()) all.push_back(found);
      return true;
    });
    return all;
  }
  static bool Walk(const std::function<bool(SceneObject&)>& visit);

  // Where new parentless objects go: the scene being built, else the active one.
  static Scene& Target();
  // While one exists, new parentless objects go to its scene.
  struct TargetScope {
    explicit TargetScope(Scene& scene);
    ~TargetScope();
    Scene* former;
  };

 private:
  friend class App;

  static void Step();   // between frames: loads and unloads what is due
  static void Clear();  // destroys everything, at the end
  static void DestroyAll(const Scene* kept);
  static void Replace(const std::string& name);
  static void Build(const std::string& name);
};

// Finds and caches the single instance of a component.
template <class T>
Ref<T> Single() {
  static Ref<T> instance;
  if (!instance) instance = Scenes::FindFirst<T>();
  return instance;
}

}  // namespace engine
