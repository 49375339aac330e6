/*
 * Loads the editing scene from JSON and writes it back so that whatever wasn't changed keeps its
 * wording. The constructor makes this object the source of scenes and loads; Build then creates
 * the objects and gives Sources the JSON of each, with the transform it had at that moment. Text
 * walks the live scene from its roots, looks up each object's JSON by its id and overwrites only
 * what differs. An object that has been removed is never reached and so drops out, while one
 * without a source starts from an empty entry.
 */
#include "tools/mapeditor/SceneFile.h"

#include "engine/animation/Classes.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/assets/ObjectTrees.h"
#include "engine/codecs/Json.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/Classes.h"
#include "engine/graphics/Renderer.h"
#include "engine/models/Classes.h"
#include "engine/platform/Files.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "tools/mapeditor/BlockEntity.h"
#include "tools/mapeditor/CityEntity.h"
#include "tools/mapeditor/DecoEditor.h"
#include "tools/mapeditor/DecoEntity.h"
#include "tools/mapeditor/MapEditor.h"
#include "tools/mapeditor/SlotEntity.h"

namespace MapEditorNS {

using engine::Json;
using engine::Log;
using engine::SceneObject;
using engine::Transform;
using engine::Vector3;

void RegisterClasses() {
  engine::RegisterSceneClasses();
  engine::RegisterAssetClasses();
  engine::RegisterGraphicsClasses();
  engine::RegisterAnimationClasses();
  engine::RegisterModelClasses();
  engine::Register<MapEditor>("MapEditor");
  engine::Register<BlockEntity>("BlockEntity");
  engine::Register<CityEntity>("CityEntity");
  engine::Register<DecoEditor>("DecoEditor");
  engine::Register<DecoEntity>("DecoEntity");
  engine::Register<SelectParent>("SelectParent");
  engine::Register<SlotEntity>("SlotEntity");
}

namespace {

// With the digits that a person would write: 0.7, not 0.699999988.
Json JsonOf(const Vector3& vector) {
  Json numbers = Json::array();
  for (const float number : {vector.x, vector.y, vector.z})
    numbers.push_back(engine::ParseNumber<double>(engine::ExactText(number)));
  return numbers;
}

// The component's entry in its object, which is added if need be.
Json& EntryOf(const engine::Component& component, Json& object) {
  // Finds the entry by class name, so with two components of one class in an object the first
  // entry is the one used. The reference points into the list of components and is meant for use
  // at once, as a further entry may move the list.
  const std::string& type = engine::ClassInfo::Of(component)->Name();
  Json& entries = object["components"];
  for (Json& entry : entries)
    if (entry.at("$class") == type) return entry;
  return entries.emplace_back(Json{{"$class", type}});
}

// Those that commands change.
void WriteFields(const SceneObject& object, Json& json) {
  if (const auto editor = object.Get<MapEditor>())
    EntryOf(*editor, json)
        .update({{"MainCityBorderBorderX", editor->MainCityBorderBorderX},
                 {"MainCityBorderBorderY", editor->MainCityBorderBorderY}});
  if (const auto city = object.Get<CityEntity>())
    EntryOf(*city, json).update({{"CityID", city->CityID}, {"Px", city->Px}, {"Py", city->Py}});
  if (const auto deco = object.Get<DecoEntity>()) EntryOf(*deco, json).update(deco->ToJsonData());
  // Shadow flags are written only when they are off, so a renderer with both on gains no entry
  // here.
  if (const auto renderer = object.Get<engine::Renderer>()) {
    if (!renderer->CastsShadows()) EntryOf(*renderer, json)["CastsShadows"] = false;
    if (!renderer->ReceivesShadows()) EntryOf(*renderer, json)["ReceivesShadows"] = false;
  }
}

}  // namespace

// What the file said about each object. Whatever no command changes is written back as it stood there.
class SceneFile::Sources {
 public:
  // Children are taken out and filed under their own ids, then erased here, so an object's source
  // holds only what is its own. Write puts the children back from the live scene. Child i of the
  // transform must match child i of the JSON, so this has to run before anything adds or reorders
  // children.
  void Add(const SceneObject& object, Json json) {
    const Transform& transform = object.GetTransform();
    if (!json.contains("model") && json.contains("children")) {  // a model's nodes would come first
      for (int i = 0; i < transform.ChildCount(); ++i)
        Add(*transform.ChildAt(i)->Owner(), std::move(json["children"].at(i)));
      json.erase("children");
    }
    // The starting transform is read from the object rather than from the JSON, so that Write
    // compares values that went through the same conversion. An object that never moved compares
    // equal, and its numbers stay as the file spelt them.
    sources_.emplace(object.InstanceId(), Source{std::move(json), transform.LocalPosition(),
                                                 transform.LocalRotation(), transform.LocalScale()});
  }

  Json Write(const std::vector<Transform*>& siblings) const {
    Json objects = Json::array();
    for (const Transform* each : siblings)
      if (IsKept(*each)) objects.push_back(Write(*each->Owner()));
    return objects;
  }

 private:
  struct Source {
    Json json = Json::object();
    Vector3 position;
    engine::Quaternion rotation;
    Vector3 scale = Vector3::One();
  };

  // Leaves out blocks and slots, and the child that a decoration holds as its loaded model. Other
  // children of a decoration are kept.
  static bool IsKept(const Transform& transform) {
    if (transform.Get<BlockEntity>() || transform.Get<SlotEntity>()) return false;
    const auto deco = transform.Parent() ? transform.Parent()->Get<DecoEntity>() : engine::Ref<DecoEntity>();
    return !deco || deco->ModelContent.Get() != transform.Owner();
  }

  Json Write(const SceneObject& object) const {
    const auto found = sources_.find(object.InstanceId());
    const bool isNew = found == sources_.end();
    // Works on a copy, so the stored source stays as it was read and Text can be called again
    // later. For a new object the comparison is with position zero and scale one: placed at (4, 0,
    // 2) it gets a LocalPosition, at (0, 0, 0) it gets none.
    auto [json, position, rotation, scale] = isNew ? Source() : found->second;
    const Transform& transform = object.GetTransform();
    json["name"] = object.Name();
    if (transform.LocalPosition() != position)
      json["transform"]["LocalPosition"] = JsonOf(transform.LocalPosition());
    if (transform.LocalRotation() != rotation)
      json["transform"]["LocalAngles"] = JsonOf(transform.LocalAngles());
    if (transform.LocalScale() != scale) json["transform"]["LocalScale"] = JsonOf(transform.LocalScale());
    // Of a template's copy only the name and the place are kept.
    if (isNew && !object.Get<DecoEntity>()) return json;
    WriteFields(object, json);
    // Add left the children of such an object in its JSON, so they are already in place. Going on
    // would replace them with the nodes that the model brought along.
    if (json.contains("model")) return json;
    if (Json children = Write(transform.Children()); !children.empty())
      json["children"] = std::move(children);
    return json;
  }

  std::map<int64_t, Source> sources_;  // by the objects' ids
};

// The first entry in the log that is more than a message, even a warning, makes the load fail.
// Entries are delivered at once, so those logged during the load and the first frame are known
// before the check. The path is put before the text unless the text starts with it already.
SceneFile::SceneFile(const std::string& path) : sources_(std::make_unique<Sources>()) {
  std::optional<std::string> fault;
  const auto subscription = Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) {
    if (entry.kind != Log::Kind::Message && !fault) fault = entry.text;
  });
  engine::Scenes::SetSource(this);
  engine::Scenes::Load(path);
  engine::App::Current().Step(0);
  engine::Scenes::SetSource(nullptr);
  if (!fault && !MapEditor::Instance()) fault = "there is no MapEditor in it";
  if (fault) throw std::runtime_error(fault->starts_with(path) ? *fault : path + ": " + *fault);
}

// Defined here because the unique_ptr needs the whole of Sources to delete it, and the header only
// declares that class.
SceneFile::~SceneFile() = default;

void SceneFile::Build(const std::string& path) {
  constexpr int mostObjects = 1'000'000;  // a whole world of decorations
  // The text is read twice, once into objects and once into the JSON that is kept. Both follow the
  // order of the file, which is why root i can be paired with entry i.
  const std::string text = engine::Files::Read(path);
  const std::vector<SceneObject*> roots =
      engine::ObjectTrees(text, {}, mostObjects).Build(engine::ContentLinks(nullptr));
  Json objects = engine::ReadJson(text, 50 * mostObjects).at("objects");
  for (size_t i = 0; i < roots.size(); ++i) sources_->Add(*roots[i], std::move(objects.at(i)));
}

std::string SceneFile::Text() const {
  return engine::WriteJson({{"objects", sources_->Write(engine::Scenes::Active().Roots())}}, 2) + "\n";
}

}  // namespace MapEditorNS
