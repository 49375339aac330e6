/*
 * Writes a Markdown page from the engine's descriptions of classes and enumerations.
 * ScriptReferencePage sorts them by name and asks MembersOf for the lists of each class, which
 * SignatureOf, TypeOf and Line turn into text. The page holds only what is registered at the time
 * of the call, so registration has to come first.
 */
#include "tools/pack/ScriptReferencePage.h"

#include <map>
#include <vector>

#include "engine/codecs/Text.h"
#include "engine/core/ClassInfo.h"

using engine::ClassInfo;
using engine::Concat;
using engine::EnumInfo;
using engine::Kind;
using engine::Parameter;

namespace {

using Names = std::vector<std::string>;

constexpr const char* heading =
    "# What scripts can call\n"
    "\n"
    "`varnmark-pack --script-reference` writes this page from the classes' descriptions; don't edit it. "
    "[scripts.md](scripts.md) tells how the members are used, and each class's header what they do.\n"
    "\n"
    "A class also has the members of its base. Scripts find a class by its name, unless it is marked "
    "*no table*: such objects only come as results.\n";

// The names a and b become "a, b"; no names give an empty text.
std::string Joined(const Names& names) {
  std::string text;
  for (const std::string& name : names) text += Concat(text.empty() ? "" : ", ", name);
  return text;
}

std::string TypeOf(const Parameter& parameter) {
  static const std::map<Kind, const char*> words{
      {Kind::Flag, "flag"},       {Kind::Int32, "integer"},     {Kind::Int64, "id"},
      {Kind::Float, "number"},    {Kind::Text, "text"},         {Kind::Vector2, "Vector2"},
      {Kind::Vector3, "Vector3"}, {Kind::Vector4, "Vector4"},   {Kind::Quaternion, "Quaternion"},
      {Kind::Color, "Color"},     {Kind::Rect, "Rect"},         {Kind::Object, "object"},
      {Kind::Table, "table"},     {Kind::Function, "function"}, {Kind::Any, "any"},
      {Kind::Rest, "..."}};
  // Both the pointer and what it points to may be null. A named enumeration or class tells more
  // than the general word, so it goes first.
  if (parameter.enumeration && *parameter.enumeration) return (*parameter.enumeration)->Name();
  if (parameter.kind == Kind::Object && parameter.type && *parameter.type) return (*parameter.type)->Name();
  // Throws for a kind without a word, so a new Kind needs an entry above. None and Out have none,
  // as SignatureOf never passes them on.
  return words.at(parameter.kind);
}

std::string SignatureOf(const ClassInfo::Method& method) {
  Names types;
  // The array has no count: an entry of Kind::None must end it. Out parameters are left out, so
  // Int32, Out, Text reads "(integer, text)".
  for (const Parameter* each = method.parameters; each->kind != Kind::None; ++each)
    if (each->kind != Kind::Out) types.push_back(TypeOf(*each));
  return Concat(method.name, "(", Joined(types), ")");
}

// Gives nothing for an empty list, so a class shows only the labels that it has members for. The
// names are taken by value because they are changed here.
std::string Line(const char* label, Names names) {
  for (std::string& name : names) name = Concat("`", name, "`");
  return names.empty() ? "" : Concat("- ", label, ": ", Joined(names), "\n");
}

std::string MembersOf(const ClassInfo& type) {
  Names fields, readOnly, operations, statics, events;
  // A field that is also an event is listed only under the events. One without a write function
  // counts as read only.
  for (const ClassInfo::Field& field : type.OwnFields())
    if (!type.FindEvent(field.name)) (field.write ? fields : readOnly).push_back(field.name);
  // Static fields, constants and static methods share one list, in this order.
  for (const ClassInfo::Field& field : type.OwnStatics()) statics.push_back(field.name);
  for (const auto& [name, value] : type.OwnConstants()) statics.push_back(name);
  for (const ClassInfo::Method& method : type.OwnMethods())
    (method.isStatic ? statics : operations).push_back(SignatureOf(method));
  for (const ClassInfo::Event& event : type.OwnEvents()) events.push_back(event.name);
  return Line("Of the class", statics) + Line("Operations", operations) + Line("Fields", fields) +
         Line("Read only", readOnly) + Line("Events", events);
}

}  // namespace

std::string ScriptReferencePage() {
  // The map puts the page in the order of names, whatever the order of registration. Of two
  // classes with the same name, the first stays.
  std::map<std::string, const ClassInfo*> classes;
  for (const ClassInfo* type : ClassInfo::All()) classes.emplace(type->Name(), type);

  std::string objects, records;
  for (const auto& [name, type] : classes) {
    // Told apart by the prefix of the name alone; these go to the end of the page.
    const bool isRecord = name.starts_with("CF_") || name.starts_with("Protocol.");
    (isRecord ? records : objects) +=
        Concat("\n### ", name, type->Base() ? " : " + type->Base()->Name() : "",
               type->IsScriptable() ? "" : " *(no table)*", "\n", MembersOf(*type));
  }

  // Gathered by name for the same order. An enumeration without members gets no entry, and two of
  // the same name would share one line.
  std::map<std::string, Names> members;
  for (const EnumInfo* type : EnumInfo::All())
    if (type->IsScriptable())
      for (const EnumInfo::Member& member : type->Members()) members[type->Name()].push_back(member.name);
  std::string enumerations;
  // The label is a temporary text that lives until the end of this statement, which is long enough
  // for Line.
  for (const auto& [name, names] : members) enumerations += Line(Concat("**", name, "**").c_str(), names);

  return Concat(heading, "\n## Classes\n", objects, "\n## Enumerations\n\n", enumerations,
                "\n## Rows of tables, and messages\n", records);
}
