/*
 * Turns a JSON text into nodes, and the nodes into objects of a scene. The constructor only
 * parses, through Reader, and makes no objects. Build then works in two passes: Builder makes all
 * objects and components and notes which fields belong to which component, and afterwards the
 * fields are written, when their references can be looked up. TreeLinks finds "$ref" references
 * among the new objects and passes the others on to the given links.
 */
#include "engine/assets/ObjectTrees.h"

#include <unordered_map>

#include "engine/assets/JsonValue.h"
#include "engine/assets/TreeAsset.h"
#include "engine/core/ClassInfo.h"
#include "engine/core/Convert.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

struct ObjectTrees::Reader {
  int left;  // objects that may still come

  Node Object(const Json& json, int depth) {
    constexpr int deepest = 100;
    if (depth > deepest) throw std::runtime_error("objects are nested too deeply");
    // One Reader serves all roots, so the count is for the whole text: with 2 left, the third
    // object throws.
    if (--left < 0) throw std::runtime_error("too many objects");
    if (!json.is_object()) throw std::runtime_error("an object must be written as {...}");
    Node node;
    for (const auto& [key, value] : json.items()) {
      if (key == "name") {
        node.name = value.get<std::string>();
      } else if (key == "tag") {
        node.tag = value.get<std::string>();
      } else if (key == "layer") {
        node.layer = value.get<int>();
      } else if (key == "active") {
        node.isActive = value.get<bool>();
      } else if (key == "transform" || key == "rect") {
        // Both keys fill the same place; only the key tells whether Make creates a rect object.
        node.isRect = key == "rect";
        node.place = ValueOf(value);
      } else if (key == "model") {
        node.model = ValueOf(value);
      } else if (key == "components") {
        for (const Json& component : value) node.parts.push_back(Component(component));
      } else if (key == "children") {
        for (const Json& child : value) node.children.push_back(Object(child, depth + 1));
      } else {
        Log::Warning("Unknown member \"" + key + "\" of the object " + node.name);
      }
    }
    return node;
  }

  static Part Component(const Json& json) {
    Value::Map fields;
    for (const auto& [name, value] : json.items())
      if (name != "$class") fields.Set(name, ValueOf(value));
    // A component without "$class" makes the whole text fail, while an unknown class name passes
    // here and is only warned about in Make.
    return {json.at("$class").get<std::string>(), Value(std::move(fields))};
  }
};

ObjectTrees::ObjectTrees(std::string_view text, std::string_view templateName, int mostObjects) {
  const Json json = ReadJson(text, 50 * mostObjects);
  Reader reader{mostObjects};
  if (templateName.empty()) {
    for (const Json& object : json.at("objects")) roots_.push_back(reader.Object(object, 0));
  } else {
    roots_.push_back(reader.Object(json, 0));
    // Replaces the name that the text gives.
    roots_.front().name = templateName;
  }
}

// ---------------------------------------------------------------- objects

namespace {

// Matches an object's name against the whole path or its first part. For "Arm/Hand", an object
// "Arm" matches since path[3] is the slash, and "Hand" is then sought among its children; an
// object "Ar" doesn't match. If the child is missing, the visitor returns true and the search goes
// on.
Transform* FindBelow(Transform& top, std::string_view path, int& patience) {
  Transform* found = nullptr;
  top.Owner()->Walk(true, [&](SceneObject& object) {
    if (--patience < 0) throw std::runtime_error("too many references in too many objects");
    const std::string& name = object.Name();
    if (path == name)
      found = &object.GetTransform();
    else if (path.size() > name.size() && path.starts_with(name) && path[name.size()] == '/')
      found = object.GetTransform().Child(path.substr(name.size() + 1));
    return !found;
  });
  return found;
}

// References from one object to others of its tree: the nearest of that name is meant, at or below the
// object itself, else around its parent, and so on outwards.
class TreeLinks : public AssetLinks {
 public:
  // The patience counts the objects that are looked at, for all references of a tree.
  TreeLinks(const SceneObject& object, const std::vector<SceneObject*>& roots, const AssetLinks& assets,
            int& patience)
      : object_(object), roots_(roots), assets_(assets), patience_(patience) {}

  Value Find(const Value::Map& reference) const override {
    const Value* path = reference.Find("$ref");
    if (!path) return assets_.Find(reference);
    // Each step outwards searches the parent's whole tree, including what was looked at before,
    // and all of that uses up patience.
    for (Transform* top = &object_.GetTransform(); top; top = top->Parent())
      if (const Transform* found = FindBelow(*top, path->Text(), patience_)) return found->Owner();
    // The last resort, for names that occur only under another root.
    for (const SceneObject* root : roots_)
      if (const Transform* found = FindBelow(root->GetTransform(), path->Text(), patience_))
        return found->Owner();
    Log::Warning(object_.Name() + " refers to the object " + path->Text() + ", which is missing");
    return {};
  }

 private:
  const SceneObject& object_;
  const std::vector<SceneObject*>& roots_;
  const AssetLinks& assets_;
  int& patience_;
};

}  // namespace

// Makes the objects, parents before children, but leaves their values for later. The noted fields
// point into the nodes of the ObjectTrees, which must therefore stay unchanged until Build is
// done.
struct ObjectTrees::Builder {
  // The objects that a model has brought, by name. A child of that name describes one of them further.
  using ModelNodes = std::unordered_map<std::string, SceneObject*>;

  const AssetLinks& links;
  std::vector<std::pair<engine::Component*, const Value*>> written;
  int modelObjects = 0;

  SceneObject* Make(const Node& node, Transform* parent, const ModelNodes& modelNodes) {
    // A child named like an object of the model takes that object over, with its tag, layer and
    // active state, instead of making a second one.
    const auto known = modelNodes.find(node.name);
    const bool isModelNode = known != modelNodes.end();
    SceneObject& object = isModelNode   ? *known->second
                          : node.isRect ? SceneObject::NewRect(node.name, parent)
                                        : SceneObject::New(node.name, parent);
    object.SetTag(node.tag);
    if (node.layer) object.SetLayer(*node.layer);
    object.SetActive(node.isActive);
    const size_t first = written.size();
    for (const Part& part : node.parts) {
      const ClassInfo* type = ClassInfo::Find(part.type);
      // Only an object of a model has its component of that class reused. On a new object each
      // part adds one, so a class may occur twice.
      engine::Component* component = type && isModelNode ? object.Get(*type) : nullptr;
      if (type && !component) component = object.Add(*type);
      if (component)
        written.emplace_back(component, &part.fields);
      else
        Log::Warning("Unknown component class " + part.type + " on " + node.name);
    }
    // A component may have brought another transform with it.
    written.emplace(written.begin() + first, &object.GetTransform(), &node.place);

    ModelNodes ownNodes;
    // Comes after the components were added, as BuildBelow expects them to be there.
    if (!node.model.IsNone()) Guarded(object, [&] { ownNodes = BuildModel(node.model, object); });
    // An object with a model offers that model's names to its children. An object of a model
    // without one of its own passes on the names it was found by, so that deeper descriptions
    // match too. Any other object offers none.
    for (const Node& child : node.children)
      Make(child, &object.GetTransform(), node.model.IsNone() && isModelNode ? modelNodes : ownNodes);
    return &object;
  }

  ModelNodes BuildModel(const Value& reference, SceneObject& object) {
    const Ref<Object> asset = links.Resolve(reference).ObjectOrNone();
    if (!asset) return {};  // the look-up has logged it
    auto* model = dynamic_cast<TreeAsset*>(asset.Get());
    if (!model) throw std::runtime_error(asset->Label() + " is no model");
    // Tests what earlier models brought, before this one is built: at a count of 20,000 one more
    // is still allowed, at 20,001 it throws.
    if (modelObjects > usualObjects) throw std::runtime_error("too many models");
    model->BuildBelow(object);
    ModelNodes nodes;
    object.Walk(true, [&](SceneObject& each) {
      // When names repeat, emplace keeps the object that the walk met first.
      if (&each != &object) nodes.emplace(each.Name(), &each);
      ++modelObjects;
      return true;
    });
    return nodes;
  }
};

std::vector<SceneObject*> ObjectTrees::Build(const AssetLinks& links) const {
  Builder builder{links};
  std::vector<SceneObject*> roots;
  for (const Node& root : roots_) roots.push_back(builder.Make(root, nullptr, {}));
  int patience = 20'000'000;
  // Only now is everything there that a field may refer to.
  for (const auto& [component, fields] : builder.written)
    Guarded(*component, [&, component = component, fields = fields] {
      // Made anew for each component, because the nearest object of a name depends on where the
      // search starts.
      const TreeLinks around(*component->Owner(), roots, links, patience);
      detail::WriteFields(static_cast<Object*>(component), ClassInfo::Of(*component),
                          around.Resolve(*fields).Entries());
    });
  return roots;
}

}  // namespace engine
