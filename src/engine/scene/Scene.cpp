/*
 * Holds the loaded scenes and carries out loads and unloads. A request only joins a list; Step
 * later takes it through its progress and replaces, adds or removes scenes. A scene is filled
 * while closed, so its objects sleep until Open wakes them together. All state lies in one State,
 * whose first scene is the one for kept objects, so whatever adds a scene calls Kept beforehand.
 */
#include "engine/scene/Scene.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

struct State {
  std::vector<Owned<Scene>> scenes;  // the kept objects' scene first
  Ref<Scene> active;
  Scene* target = nullptr;
  SceneSource* source = nullptr;
  std::vector<std::shared_ptr<SceneLoad>> loads;
  Event<Scene*> loaded;

  Scene& Kept() {
    if (scenes.empty()) scenes.push_back(Make<Scene>(""));
    return *scenes.front();
  }
};

State& TheState() {
  static State state;
  return state;
}

}  // namespace

void Scene::Open() {
  // Set first, as MarkActive reads it for the roots. All objects are marked before the first hook
  // runs, and a hook may destroy some that are still to come.
  isOpen_ = true;
  std::vector<Ref<SceneObject>> woken;
  for (const Transform* root : roots_) root->Owner()->MarkActive(woken);
  for (const Ref<SceneObject>& object : woken)
    if (object) object->RunHooks(true);
}

// Takes the front root anew each time, because hooks may add or remove roots meanwhile.
void Scene::Clear() {
  while (!roots_.empty()) DestroyNow(roots_.front()->Owner());
}

void Scenes::SetSource(SceneSource* source) {
  TheState().source = source;
}

std::shared_ptr<SceneLoad> Scenes::Load(const std::string& name) {
  std::shared_ptr<SceneLoad> load = LoadMore(name);
  // Changing the kind afterwards is early enough, since nothing acts on the list before Step.
  if (load) load->kind_ = SceneLoad::Kind::Replace;
  return load;
}

std::shared_ptr<SceneLoad> Scenes::LoadMore(const std::string& name) {
  State& state = TheState();
  if (!state.source || !state.source->Has(name)) {
    Log::Error("There is no scene \"" + name + "\"");
    return nullptr;
  }
  auto load = std::make_shared<SceneLoad>();
  load->kind_ = SceneLoad::Kind::Add;
  load->name_ = name;
  state.loads.push_back(load);
  return load;
}

std::shared_ptr<SceneLoad> Scenes::Unload(const std::string& name) {
  if (!Find(name)) {
    Log::Error("No scene \"" + name + "\" is loaded");
    return nullptr;
  }
  auto load = std::make_shared<SceneLoad>();
  load->kind_ = SceneLoad::Kind::Remove;
  load->name_ = name;
  TheState().loads.push_back(load);
  return load;
}

void Scenes::Step() {
  State& state = TheState();
  // A copy, since hooks run below may ask for further loads; those wait for the next call.
  const auto loads = state.loads;
  for (const auto& load : loads) {
    if (load->kind_ == SceneLoad::Kind::Add && !state.source->Has(load->name_)) {
      load->isDone_ = true;  // without the scene, whose bundle was closed meanwhile
      continue;
    }
    // Not prepared yet: it stays in the list and is asked again in the next step.
    if (load->kind_ == SceneLoad::Kind::Add && !state.source->Prepare(load->name_)) continue;
    // An added scene needs two steps at least: the first shows 0.9, a later one builds. The other
    // kinds go ahead in their first step if activation is allowed.
    const bool isReady = load->progress_ >= 0.9f || load->kind_ != SceneLoad::Kind::Add;
    load->progress_ = 0.9f;
    if (!isReady || !load->allowActivation_) continue;
    switch (load->kind_) {
      case SceneLoad::Kind::Replace:
        Replace(load->name_);
        break;
      case SceneLoad::Kind::Add:
        Build(load->name_);
        break;
      case SceneLoad::Kind::Remove:
        if (const Ref<Scene> scene = Find(load->name_)) {
          scene->Clear();
          std::erase_if(state.scenes, [&](const auto& each) { return each.get() == scene; });
        }
        break;
    }
    load->progress_ = 1;
    load->isDone_ = true;
  }
  std::erase_if(state.loads, [](const auto& load) { return load->isDone_; });
}

void Scenes::Replace(const std::string& name) {
  State& state = TheState();
  Scene& kept = state.Kept();
  DestroyAll(&kept);
  // If the active scene was among these, state.active is null now, and Build makes the new scene
  // the active one.
  std::erase_if(state.scenes, [&](const auto& scene) { return scene.get() != &kept; });
  Build(name);
}

void Scenes::Build(const std::string& name) {
  State& state = TheState();
  state.Kept();
  Scene& scene = *state.scenes.emplace_back(Make<Scene>(name));
  if (!state.active) state.active = &scene;
  {
    // Ends before Open, so parentless objects made by waking hooks go to the former target or the
    // active scene.
    const TargetScope target(scene);
    Guarded(scene, [&] { state.source->Build(name); });
  }
  // Reached after an error in the source too: what was built until then still wakes up.
  scene.Open();
  Guarded(scene, [&] { state.loaded.Raise(&scene); });
}

void Scenes::Keep(SceneObject& object) {
  Transform* root = &object.GetTransform();
  while (root->Parent()) root = root->Parent();
  Scene& kept = TheState().Kept();
  if (root->Owner()->scene_ == &kept) return;
  // The old list is found through scene_, so this must come before SetScene.
  std::erase(root->Owner()->scene_->roots_, root);
  kept.roots_.push_back(root);
  root->Owner()->SetScene(&kept);
  // This scene doesn't go through Open. Left closed, it would make a kept root inactive at its
  // next UpdateActive.
  kept.isOpen_ = true;
}

Scene& Scenes::Active() {
  State& state = TheState();
  // Scene 0 holds the kept objects and isn't chosen by itself; without another, an unnamed one is
  // added.
  if (!state.active) state.active = state.scenes.size() > 1 ? state.scenes[1].get() : &Add("");
  return *state.active;
}

bool Scenes::SetActive(Scene* scene) {
  if (!scene) return false;
  TheState().active = scene;
  return true;
}

Ref<Scene> Scenes::Find(std::string_view name) {
  State& state = TheState();
  // Starts at 1, so the kept scene isn't found, not even by its empty name. Of several with one
  // name, the first loaded wins.
  for (size_t i = 1; i < state.scenes.size(); ++i)
    if (state.scenes[i]->Name() == name) return state.scenes[i].get();
  return {};
}

std::vector<Ref<Scene>> Scenes::All() {
  std::vector<Ref<Scene>> all;
  for (const auto& scene : TheState().scenes) all.push_back(scene.get());
  return all;
}

Scene& Scenes::Add(std::string name) {
  State& state = TheState();
  state.Kept();
  Scene& scene = *state.scenes.emplace_back(Make<Scene>(std::move(name)));
  // Opened while empty, so objects put into it later wake as soon as they are made.
  scene.Open();
  return scene;
}

Event<Scene*>& Scenes::Loaded() {
  return TheState().loaded;
}

Scene& Scenes::Target() {
  Scene* target = TheState().target;
  return target ? *target : Active();
}

Scenes::TargetScope::TargetScope(Scene& scene) : former(std::exchange(TheState().target, &scene)) {}
Scenes::TargetScope::~TargetScope() {
  TheState().target = former;
}

// The roots are counted anew at each turn, as a visit may add or remove some. The first visit that
// returns false ends the walk through all scenes.
bool Scenes::Walk(const std::function<bool(SceneObject&)>& visit) {
  for (const Ref<Scene>& scene : All())
    for (size_t i = 0; i < scene->Roots().size(); ++i)
      if (!scene->Roots()[i]->Owner()->Walk(false, visit)) return false;
  return true;
}

Ref<SceneObject> Scenes::FindObject(std::string_view path) {
  const bool rootOnly = path.starts_with('/');
  if (rootOnly) path.remove_prefix(1);
  // For "A/B/C" this is 1: objects named "A" are looked for, and "B/C" below them. Without a slash
  // it is the whole length.
  const size_t end = std::min(path.find('/'), path.size());
  Ref<SceneObject> found;
  Walk([&](SceneObject& object) {
    if (object.Name() != path.substr(0, end) || (rootOnly && object.GetTransform().Parent())) return true;
    if (end == path.size()) {
      found = &object;
    } else if (const Ref<Transform> child = object.GetTransform().Child(path.substr(end + 1));
               child && child->Owner()->ActiveInHierarchy()) {
      found = child->Owner();
    }
    // An object of the right name without the wanted child doesn't end the search; a later one may
    // have it.
    return !found;
  });
  return found;
}

void Scenes::Send(std::string_view object, std::string_view operation, const Value& argument) {
  if (const Ref<SceneObject> receiver = FindObject(object)) receiver->Send(operation, argument);
}

// The last hooks of one scene's objects may make new ones in another.
void Scenes::DestroyAll(const Scene* kept) {
  const auto hasObjects = [kept](const Ref<Scene>& scene) {
    return scene != kept && !scene->Roots().empty();
  };
  // The list is fetched again for each round, so scenes that hooks have added are cleared as well.
  for (auto scenes = All(); std::ranges::any_of(scenes, hasObjects); scenes = All())
    for (const Ref<Scene>& scene : scenes)
      if (scene != kept) scene->Clear();
}

void Scenes::Clear() {
  DestroyAll(nullptr);
  // Only after the hooks, which may still use the state. The source, waiting loads and listeners
  // of Loaded go with it.
  TheState() = {};
}

}  // namespace engine
