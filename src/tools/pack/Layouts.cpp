/*
 * Carries out layout files line by line and builds the JSON of their objects. Lines hands each
 * line to Line, which defines names and parts, runs loops and conditions, or passes an object to
 * Describe; Describe reads the rest of the line, applies parts and returns to Lines for what
 * stands below. A Context goes down this recursion with the scope, the object and the nesting
 * depth. Share has to come before the Expand calls that use its names, and Resolve works on the
 * finished JSON, once the catalog knows the assets.
 */
#include "tools/pack/Layouts.h"

#include <stdexcept>

#include "engine/core/ClassInfo.h"
#include "engine/platform/Files.h"
#include "tools/pack/LayoutObject.h"

using engine::Json;

namespace {

// A fault that tells its place already.
struct PlacedError : std::runtime_error {
  using runtime_error::runtime_error;
};

// Carries out the lines of one file.
class Expansion {
 public:
  explicit Expansion(const Catalog& catalog) : catalog_(catalog) {}

  // Serves for one run, as the result is moved out. What the file defines at its top stays in the
  // caller's scope, which is how Share keeps it.
  Json Run(const std::string& file, LayoutScope& scope) {
    Lines(ReadLayoutLines(engine::Files::Read(file), file), {scope});
    return std::move(objects_);
  }

 private:
  struct Context {
    LayoutScope& scope;
    LayoutObject* object = nullptr;      // none at the top of the file
    LayoutObject::Slot* slot = nullptr;  // where the part that is being applied takes children
    int depth = 0;                       // of parts in parts

    // For a block with names of its own that still describes the same object.
    Context With(LayoutScope& inner) const { return {inner, object, slot, depth}; }
  };

  void Lines(const std::vector<LayoutLine>& lines, const Context& context) {
    for (const LayoutLine& line : lines) {
      // Stays at the calling line while a part is carried out, so a fault names the call first:
      // with the call at A and the faulty line of the part at B, the message is "A: ... (in B)".
      if (context.depth == 0) place_ = line.place;
      try {
        // Must be caught before std::exception, its base, or each level of nesting would put
        // another place in front.
        Line(line, context);
      } catch (const PlacedError&) {
        throw;
      } catch (const std::exception& error) {
        throw PlacedError(place_ + ": " + error.what() + (context.depth ? " (in " + line.place + ")" : ""));
      }
    }
  }

  void Line(const LayoutLine& line, const Context& context) {
    LineReader reader(line.text);
    if (reader.TakeKeyword("part")) {
      const std::string name = reader.Word();
      // Only stored here. The parameters and the body are read anew each time Apply uses the part.
      context.scope.DefinePart(name, {std::string(reader.Rest()), line.place, line.body});
    } else if (reader.TakeKeyword("for")) {
      Loop(reader, line.body, context);
    } else if (const bool wanted = reader.TakeKeyword("if"); wanted || reader.TakeKeyword("unless")) {
      const Json condition = Value(reader, context);
      // Null and false count as no, everything else as yes. For "unless", wanted is false, so a
      // condition of false gives false == false and the body runs. The body gets no scope of its
      // own: names defined in it remain known after it.
      if ((!condition.is_null() && condition != false) == wanted) Lines(line.body, context);
    } else if (reader.TakeKeyword("children")) {
      // The slot belongs to the Apply call around this line, while the object may be a child made
      // inside the part. A second such line replaces the first.
      if (!context.slot) throw std::runtime_error("only a part tells where children go");
      *context.slot = context.object->NewSlot();
    } else if (reader.TakeKeyword("with") || line.text[0] == '+' || line.text[0] == '^') {
      // The sign is still unread here, so that Describe can take it.
      if (!context.object) throw std::runtime_error("this belongs below an object");
      Describe(reader, line.body, context);
    } else if (const std::string name = context.scope.ReadName(reader); reader.Take("=")) {
      // The name is read before it is clear what the line is; without "=" the last branch uses it
      // as an object's name.
      context.scope.Define(name, Value(reader, context));
      if (!reader.AtEnd()) throw std::runtime_error("a name stands for one value");
    } else {
      Object(name, reader, line.body, context);
    }
  }

  void Object(const std::string& name, LineReader& reader, const std::vector<LayoutLine>& body,
              const Context& context) {
    // Names defined below an object end with it.
    LayoutScope scope(&context.scope);
    if (context.object)
      return Describe(reader, body, {scope, &context.object->Child(name), context.slot, context.depth});
    // Turned into JSON only after Describe, when its components and children are complete.
    LayoutObject top(name);
    Describe(reader, body, {scope, &top});
    objects_.push_back(top.ToJson());
  }

  // "for i in 1 2 3", "for name color in [Red #ff0000] [Blue #0000ff]", "for name in assets(pt_ui.bd
  // template)"
  void Loop(LineReader& reader, const std::vector<LayoutLine>& body, const Context& context) {
    std::vector<std::string> names;
    while (!reader.TakeKeyword("in")) names.push_back(reader.Word());
    // All rounds are worked out before the first one runs, so the body can't change them.
    Json rounds = Json::array();
    if (reader.Take("assets(")) rounds = Assets(reader, context);
    while (!reader.AtEnd()) rounds.push_back(Value(reader, context));
    for (const Json& round : rounds) {
      // With several names, a round is a list with one value for each: [Red #ff0000] gives name
      // Red and color #ff0000. A single name takes the round whole, even if it is a list.
      if (names.size() > 1 && round.size() != names.size())
        throw std::runtime_error("each round takes " + std::to_string(names.size()) + " values");
      LayoutScope scope(&context.scope);
      for (size_t i = 0; i < names.size(); ++i)
        scope.Define(names[i], names.size() == 1 ? round : round.at(i));
      Lines(body, context.With(scope));
    }
  }

  Json Assets(LineReader& reader, const Context& context) const {
    const std::string bundle = context.scope.ReadName(reader), kind = context.scope.ReadName(reader);
    // Without a pattern, all names of that kind are meant: assets(pt_ui.bd template) asks for "*".
    const std::string pattern = reader.Rest().starts_with(')') ? "*" : context.scope.ReadName(reader);
    reader.Expect(")");
    const std::vector<std::string> names = catalog_.Names(bundle, kind, pattern);
    // An empty result is a fault, not a loop without rounds.
    if (names.empty()) throw std::runtime_error(bundle + " has no " + kind + " " + pattern);
    return names;
  }

  // The rest of a line, which is attributes, parts and components with their fields; then the lines below it.
  void Describe(LineReader& reader, const std::vector<LayoutLine>& body, const Context& context) {
    LayoutObject& object = *context.object;
    // Where the next name=value goes: into this component, or into the object's attributes while
    // it is null.
    Json* component = nullptr;
    while (!reader.AtEnd()) {
      // Has to be tried before "+", which would match its first sign.
      if (reader.Take("++")) {
        component = &object.AddComponent(context.scope.ReadName(reader));
      } else if (reader.Take("+")) {
        component = &object.Component(context.scope.ReadName(reader));
      } else if (reader.Take("^")) {
        const std::string type = context.scope.ReadName(reader);
        component = &object.Around(type).Component(type);
      } else if (const std::string name = context.scope.ReadName(reader); reader.Take("+=")) {
        if (!component) throw std::runtime_error("only a component's list can be added to");
        Field(*component, name).push_back(Value(reader, context));
      } else if (!reader.TakeAdjacent('=')) {
        Apply(name, reader, context);
        // After a part, name=value means an attribute of the object again.
        component = nullptr;
      } else if (!component) {
        object.SetAttribute(name, Value(reader, context));
      } else if ((Field(*component, name) = Value(reader, context)).is_null()) {
        // Field has already made the entry, so a null value has to take it out again.
        component->erase(name);
      }
    }
    // Comes last, so that the parts on this line have already told where the children below go.
    Lines(body, context);
  }

  // Makes the entry if the component lacks it, but only for a field that its class has.
  static Json& Field(Json& component, const std::string& name) {
    const std::string type = component.at("$class");
    if (!engine::ClassInfo::Find(type)->FindField(name))
      throw std::runtime_error(type + " has no field " + name);
    return component[name];
  }

  void Apply(const std::string& name, LineReader& call, const Context& context) {
    constexpr int deepest = 50;
    // The depth starts at 0, so 50 parts in one another still work and the 51st throws.
    if (context.depth == deepest) throw std::runtime_error("the part " + name + " uses itself without end");
    const LayoutScope::Part& part = context.scope.FindPart(name);
    // The parent is the scope kept with the part, not the caller's: a part sees the caller's names
    // only as arguments.
    LayoutScope scope(part.scope);
    LayoutObject::Slot slot;
    const Context inside{scope, context.object, &slot, context.depth + 1};
    LineReader definition(part.line.text);
    // Has to come before Describe, as it moves the reader past the parameters to the part's own
    // content.
    BindArguments(name, call, context, definition, inside);
    Describe(definition, part.line.body, inside);
    // Set only now, so that the part's own objects don't land in the slot. A part without a
    // "children" line leaves the earlier slot in force.
    if (slot.parent) context.object->SetSlot(slot);
  }

  // Arguments come by name or in the parameters' order. A parameter without a default needs one.
  void BindArguments(const std::string& part, LineReader& call, const Context& outside,
                     LineReader& definition, const Context& inside) const {
    // Take parameters a, b=2 and c, called with c=9 and 1: a takes the 1, b keeps its 2 and c gets
    // 9. A named argument uses up none of the unnamed ones.
    std::list<Json> inOrder;
    std::map<std::string, Json> byName;
    if (call.TakeAdjacent('('))
      while (!call.Take(")")) {
        const std::string key = call.TakeKey();
        (key.empty() ? inOrder.emplace_back() : byName[key]) = Value(call, outside);
      }
    if (definition.TakeAdjacent('('))
      while (!definition.Take(")")) {
        const std::string name = definition.Word();
        std::optional<Json> value;
        // Read even when an argument replaces it, since the reader must get past it. It is worked
        // out inside the part, so it can use the parameters before it.
        if (definition.TakeAdjacent('=')) value.emplace(Value(definition, inside));
        if (auto named = byName.extract(name)) {
          value.emplace(std::move(named.mapped()));
        } else if (!inOrder.empty()) {
          value.emplace(std::move(inOrder.front()));
          inOrder.pop_front();
        }
        if (!value) throw std::runtime_error(part + " needs its " + name);
        inside.scope.Define(name, std::move(*value));
      }
    if (!byName.empty()) throw std::runtime_error(part + " has no parameter " + byName.begin()->first);
    if (!inOrder.empty()) throw std::runtime_error(part + " is given too many arguments");
  }

  Json Value(LineReader& reader, const Context& context) const {
    return context.scope.ReadValue(reader, {context.object ? context.object->Path() : "", place_});
  }

  const Catalog& catalog_;
  Json objects_ = Json::array();
  std::string place_;  // of the line outside of parts that is being carried out
};

}  // namespace

// The names go straight into shared_; a file that yields objects is refused.
void Layouts::Share(const std::string& file) {
  if (!Expansion(catalog_).Run(file, shared_).empty())
    throw std::runtime_error(file + ": only values and parts can be shared");
}

Json Layouts::Expand(const std::string& file) const {
  // Takes the file's own names and ends with the call, so one layout doesn't see those of another.
  LayoutScope scope(&shared_);
  return Expansion(catalog_).Run(file, scope);
}

void Layouts::Resolve(Json& json, const std::string& home) const {
  if (json.contains(LayoutScope::unresolved)) {
    try {
      // Looked up even if only the text is wanted, so that an unknown name is a fault there, too.
      // The name is a copy, because the assignment below replaces the object that holds it.
      const Json name = json.at(LayoutScope::unresolved), reference = catalog_.Reference(name, home);
      json = json.at("isText") ? name : reference;
    } catch (const std::runtime_error& error) {
      // The expansion is over by now, so the place comes from the value itself.
      throw std::runtime_error(engine::TextOf(json.at("place")) + ": " + error.what());
    }
  } else if (json.is_structured()) {
    for (Json& each : json) Resolve(each, home);
  }
}
