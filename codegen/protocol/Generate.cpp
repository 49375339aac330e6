// Writes the client's protocol records, their readers and writers, and the scripts' schema file.
//   generate-protocol <descriptor set> <folder for C++> <schema file for the scripts>
// The descriptor set comes from protoc with --include_imports and --include_source_info.

#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/unknown_field_set.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

namespace pb = google::protobuf;
using Field = pb::FieldDescriptor;

namespace {

constexpr int kKeyOption = 50001;  // as options.proto declares it

// Joins texts and numbers; the shortest way to say a line of code.
template <class... A>
std::string Text(const A&... parts) {
  std::string text;
  const auto add = [&text](const auto& part) {
    // Without this branch `text += number` would compile and append one character with that code.
    // A char counts as arithmetic too and comes out as its number, so single characters have to be
    // passed as strings.
    if constexpr (std::is_arithmetic_v<std::decay_t<decltype(part)>>)
      text += std::to_string(part);
    else
      text += part;
  };
  (add(parts), ...);
  return text;
}

// This program isn't linked with the options' own definition, so protobuf keeps them as unknown
// fields, and they are found by number. The option must be of a varint type. An absent option
// gives an empty result, which differs from a value of 0.
std::optional<uint64_t> OptionOf(const pb::Message& options, int number) {
  const pb::UnknownFieldSet& fields = options.GetReflection()->GetUnknownFields(options);
  for (int i = 0; i < fields.field_count(); ++i) {
    if (fields.field(i).number() == number) return fields.field(i).varint();
  }
  return {};
}

// A key of 0 is valid, and TypeTable even demands that one type has it; only a missing option is
// an error.
int KeyOf(const pb::Message& options, const std::string& name) {
  const std::optional<uint64_t> key = OptionOf(options, kKeyOption);
  if (!key) throw std::runtime_error(name + " has no key");
  return static_cast<int>(*key);
}

// alliance.proto gives protocol/Alliance.h and protocol/Alliance.cpp.
std::string FamilyOf(const pb::FileDescriptor& file) {
  // The name is cut at its first dot. It becomes part of file names, of the tables' names and of
  // the functions that register records, so two files must not share it.
  std::string name = file.name().substr(0, file.name().find('.'));
  name[0] = static_cast<char>(std::toupper(name[0]));
  return name;
}

template <class D>
std::string CommentBefore(const D& descriptor) {
  pb::SourceLocation place;
  // A descriptor set without source information ends here as well: the code is then written
  // without comments, and nothing fails.
  if (!descriptor.GetSourceLocation(&place) || place.leading_comments.empty()) return "";
  std::string comment = "//";
  // The last character is the closing newline. Left in, it would start one more line with a bare
  // "//". For " A\n B\n" the result is "// A\n// B\n".
  for (const char c : place.leading_comments.substr(0, place.leading_comments.size() - 1)) {
    comment += c;
    if (c == '\n') comment += "//";
  }
  return comment + "\n";
}

// Ends the line in either case: a trailing comment brings its own newline, and without one a
// newline is returned. Callers therefore add none.
template <class D>
std::string CommentBehind(const D& descriptor) {
  pb::SourceLocation place;
  if (!descriptor.GetSourceLocation(&place) || place.trailing_comments.empty()) return "\n";
  return "  //" + place.trailing_comments;
}

// Gives the type of one element, for single fields and lists alike. Messages are held by shared
// pointer, so a forward declaration is enough for a member and null can stand for an absent
// message. Types that aren't listed, such as sint32 or fixed64, stop the generator.
std::string ElementType(const Field& field) {
  switch (field.type()) {
    case Field::TYPE_INT32:
      return "int32_t";
    case Field::TYPE_UINT32:
      return "uint32_t";
    case Field::TYPE_INT64:
      return "int64_t";
    case Field::TYPE_UINT64:
      return "uint64_t";
    case Field::TYPE_BOOL:
      return "bool";
    case Field::TYPE_FLOAT:
      return "float";
    case Field::TYPE_DOUBLE:
      return "double";
    case Field::TYPE_STRING:
      return "std::string";
    case Field::TYPE_ENUM:
      return field.enum_type()->name();
    case Field::TYPE_MESSAGE:
      return Text("std::shared_ptr<", field.message_type()->name(), ">");
    default:
      throw std::runtime_error(field.full_name() + ": this kind of field is not supported");
  }
}

// Byte values and required texts start absent in place of empty.
std::string Member(const Field& field) {
  // Lists are dealt with first, because an empty vector already says that nothing is there,
  // whether the field is text or not.
  if (field.is_repeated()) return Text("std::vector<", ElementType(field), "> ", field.name());
  // Single byte fields have to be caught before ElementType is called, which throws for them.
  if (field.type() == Field::TYPE_BYTES || (field.type() == Field::TYPE_STRING && field.is_required()))
    return Text("std::optional<std::string> ", field.name());
  // Strings and pointers have a defined start of their own. Numbers, bools and enumerations would
  // be indeterminate without an initializer.
  const bool starts = field.type() != Field::TYPE_STRING && field.type() != Field::TYPE_MESSAGE;
  // An enum class takes no plain 0, so its member starts with {}, which gives the value 0 even if
  // no member has that number.
  const char* start = field.type() == Field::TYPE_ENUM   ? "{}"
                      : field.type() == Field::TYPE_BOOL ? " = false"
                                                         : " = 0";
  return Text(ElementType(field), " ", field.name(), starts ? start : "");
}

// Fields are declared in the order of the .proto file. Each record also gets a place for the
// fields that its reader doesn't know and a specialization of serializerKey with the key from the
// message's options.
std::string Record(const pb::Descriptor& message) {
  std::string code = Text(CommentBefore(message), "struct ", message.name(), " final {\n");
  for (int i = 0; i < message.field_count(); ++i) {
    code += Text("  ", Member(*message.field(i)), ";", CommentBehind(*message.field(i)));
  }
  return code + Text("  engine::UnknownFields extensionObject;\n\n",
                     "  void Read(std::string_view bytes, engine::WireInput& input);\n",
                     "  char* Write(char* end, engine::WireOutput& output) const;\n};\n",
                     "template <>\ninline constexpr int serializerKey<", message.name(),
                     "> = ", KeyOf(message.options(), message.name()), ";\n\n");
}

// The fixed underlying type lets a variable hold any int32_t, also one without a name here.
// IsMember, whose body comes from MemberCheckOf, tells the two apart.
std::string Enumeration(const pb::EnumDescriptor& type) {
  std::string code = Text(CommentBefore(type), "enum class ", type.name(), " : int32_t {\n");
  for (int i = 0; i < type.value_count(); ++i) {
    code +=
        Text("  ", type.value(i)->name(), " = ", type.value(i)->number(), ",", CommentBehind(*type.value(i)));
  }
  return code + Text("};\nbool IsMember(", type.name(), " value);\n",
                     "template <>\ninline constexpr int serializerKey<", type.name(),
                     "> = ", KeyOf(type.options(), type.name()), ";\n\n");
}

// Declares the messages that others of the same file hold before they are defined.
std::string Forward(const pb::FileDescriptor& file) {
  // A set drops repeated uses and keeps the order of indices, so the same input gives the same
  // text and Save can leave the file alone.
  std::set<int> early;
  for (int i = 0; i < file.message_type_count(); ++i) {
    for (int j = 0; j < file.message_type(i)->field_count(); ++j) {
      const pb::Descriptor* held = file.message_type(i)->field(j)->message_type();
      // Only a message of this file that is defined later needs a declaration: when message 0
      // holds message 3, then 3 is declared, but not the other way round. A message may hold
      // itself without one, and those of other files come with the includes.
      if (held && held->file() == &file && held->index() > i) early.insert(held->index());
    }
  }
  std::string code;
  for (const int index : early) code += Text("struct ", file.message_type(index)->name(), ";\n");
  return early.empty() ? code : code + "\n";
}

std::string Header(const pb::FileDescriptor& file) {
  std::string code = "#pragma once\n\n#include \"protocol/Types.h\"\n";
  for (int i = 0; i < file.dependency_count(); ++i) {
    // Files without messages get no header from Run, so including one would name a file that
    // doesn't exist.
    if (file.dependency(i)->message_type_count() > 0)
      code += Text("#include \"protocol/", FamilyOf(*file.dependency(i)), ".h\"\n");
  }
  code += "\nnamespace Protocol {\n\n";
  // Enumerations come first, because records hold them by value and need their full definition.
  // Forward declarations follow, and then the records that rely on both.
  for (int i = 0; i < file.enum_type_count(); ++i) code += Enumeration(*file.enum_type(i));
  code += Forward(file);
  for (int i = 0; i < file.message_type_count(); ++i) code += Record(*file.message_type(i));
  return code + "}  // namespace Protocol\n";
}

// The generated loop handles the fields in whatever order they arrive. A number without a case
// goes to extensionObject, from which WriterOf's code writes it out again, so fields of a newer
// protocol survive a round trip.
std::string ReaderOf(const pb::Descriptor& message) {
  std::string code =
      Text("void ", message.name(), "::Read(std::string_view bytes, engine::WireInput& input) {\n",
           "  engine::WireReader in(bytes, input);\n  while (in.Next()) {\n", "    switch (in.Number()) {\n");
  for (int i = 0; i < message.field_count(); ++i) {
    const Field& field = *message.field(i);
    // Byte fields and required texts are both optional strings in C++, so overloads couldn't tell
    // them apart; the method's name has to.
    const char* read = field.type() == Field::TYPE_BYTES ? "Append" : "Read";
    code += Text("      case ", field.number(), ": in.", read, "(", field.name(), "); break;\n");
  }
  return code + "      default: in.Keep(extensionObject);\n    }\n  }\n}\n";
}

std::string WriterOf(const pb::Descriptor& message) {
  std::string code =
      Text("char* ", message.name(), "::Write(char* end, engine::WireOutput& output) const {\n",
           "  engine::WireWriter out(end, output);\n  out.Write(extensionObject);\n");
  // The generated code fills its buffer from the end towards the front. Fields are therefore
  // written last to first, and the unknown ones, written before them, stand behind them in the
  // result.
  for (int i = message.field_count() - 1; i >= 0; --i) {
    const Field& field = *message.field(i);
    // A required number or message goes through WriteAlways. Required texts need no such call, as
    // their optional member itself says whether there is a value; enumerations use the plain Write
    // as well.
    const bool always =
        field.is_required() && field.type() != Field::TYPE_STRING && field.type() != Field::TYPE_ENUM;
    const char* write = always ? "WriteAlways" : "Write";
    // The order of declaration becomes the order of the bytes, which has to rise by field number
    // to match the official library. Fields numbered 3 and then 2 stop the generator.
    if (i > 0 && message.field(i - 1)->number() > field.number())
      throw std::runtime_error(field.full_name() + " stands before a field with a smaller number");
    code += Text("  out.", write, "(", field.number(), ", ", field.name(), ");\n");
  }
  return code + "  return out.Place();\n}\n\n";
}

// The cases of the generated switch run on into one return. Each number may have only one name: an
// alias would give two equal case labels, which C++ rejects.
std::string MemberCheckOf(const pb::EnumDescriptor& type) {
  std::string code = Text("bool IsMember(", type.name(), " value) {\n  switch (value) {\n");
  for (int i = 0; i < type.value_count(); ++i)
    code += Text("    case ", type.name(), "::", type.value(i)->name(), ":\n");
  return code + "      return true;\n  }\n  return false;\n}\n\n";
}

// Each family has a table of its types; TypeTable.cpp puts them in the order of their keys.
std::string TypesOf(const pb::FileDescriptor& file) {
  const std::string table = "const TypeEntry types" + FamilyOf(file);
  // A const object at namespace scope is private to its file unless it was declared extern before;
  // TypeTable.cpp refers to it from outside. With constinit the table must be ready before any
  // dynamic initialization runs, or the compiler refuses it.
  std::string code = Text("extern ", table, "[];\nconstinit ", table, "[] = {\n");
  // Messages stand before enumerations, each in file order. TypeTable counts places in the same
  // way, so a change of order here needs the same change there.
  for (int i = 0; i < file.message_type_count(); ++i) {
    const std::string& name = file.message_type(i)->name();
    code += Text("    MessageType<", name, ">(\"", name, "\"),\n");
  }
  for (int i = 0; i < file.enum_type_count(); ++i) {
    const std::string& name = file.enum_type(i)->name();
    code += Text("    EnumerationType<", name, ">(\"", name, "\"),\n");
  }
  return code + "};\n\n";
}

// The descriptions for scripts.
std::string ClassesOf(const pb::FileDescriptor& file) {
  // Two texts grow side by side, so that all Describe functions precede the function that
  // registers the classes.
  std::string descriptions, registrations;
  for (int i = 0; i < file.message_type_count(); ++i) {
    const pb::Descriptor& message = *file.message_type(i);
    const std::string& name = message.name();
    descriptions +=
        Text("static void Describe(engine::Class<", name, ">& type) {\n  type.Scriptable().New<>()");
    for (int j = 0; j < message.field_count(); ++j) {
      const Field& field = *message.field(j);
      descriptions += Text("\n      .Field<&", name, "::", field.name(), ">()");
      // A single message is a pointer and may be null, which scripts see as nil. Lists are vectors
      // and are there even when empty.
      if (field.message_type() && !field.is_repeated()) descriptions += ".AllowNil()";
    }
    descriptions += ";\n}\n";
    registrations += Text("  engine::Register<", name, ">();\n");
  }
  return Text(descriptions, "\nvoid Register", FamilyOf(file), "Records();\nvoid Register", FamilyOf(file),
              "Records() {\n", registrations, "}\n\n");
}

std::string Source(const pb::FileDescriptor& file) {
  std::string code =
      Text("#include \"protocol/", FamilyOf(file), ".h\"\n\n#include \"engine/core/Class.h\"\n",
           "#include \"protocol/TypeTable.h\"\n\nnamespace Protocol {\n\n");
  for (int i = 0; i < file.enum_type_count(); ++i) code += MemberCheckOf(*file.enum_type(i));
  for (int i = 0; i < file.message_type_count(); ++i) {
    code += ReaderOf(*file.message_type(i)) + WriterOf(*file.message_type(i));
  }
  return code + TypesOf(file) + ClassesOf(file) + "}  // namespace Protocol\n";
}

// Leaves a file alone that has the text already, so that nothing is compiled anew for it.
void Save(const std::filesystem::path& path, const std::string& text) {
  std::ifstream present(path, std::ios::binary);
  if (present && std::string(std::istreambuf_iterator<char>(present), {}) == text) return;
  std::ofstream file(path, std::ios::binary);
  file << text;
  // Flushing here brings out a failed write. Left to the destructor, the error would go unnoticed
  // and a cut file would pass for a good one.
  if (!file.flush()) throw std::runtime_error("cannot write " + path.string());
}

std::string TypeTable(const std::vector<const pb::FileDescriptor*>& files) {
  // The map sorts the entries by key, whatever family they come from, so that typeTable[key] finds
  // the type without a search.
  std::map<int, std::string> types;
  std::string code = "#include \"protocol/TypeTable.h\"\n\nnamespace Protocol {\n\n";
  for (const pb::FileDescriptor* file : files) {
    const std::string table = "types" + FamilyOf(*file);
    code += Text("extern const TypeEntry ", table, "[];\n");
    // The place starts at 0 for each family, as it is an index into that family's own table.
    int place = 0;
    const auto add = [&](const auto& type) {
      const int key = KeyOf(type.options(), type.name());
      // emplace doesn't replace an entry, so a false result means that an earlier type already has
      // the key.
      if (!types.emplace(key, Text("    &", table, "[", place++, "],\n")).second)
        throw std::runtime_error(Text("key ", key, " is used twice, the second time by ", type.name()));
    };
    for (int i = 0; i < file->message_type_count(); ++i) add(*file->message_type(i));
    for (int i = 0; i < file->enum_type_count(); ++i) add(*file->enum_type(i));
  }
  // The keys differ from each other, so the first and last are enough to prove that there is no
  // gap. Keys 0, 1 and 3 make three types, but the last key isn't 2, and the generator stops.
  if (types.begin()->first != 0 || types.rbegin()->first != static_cast<int>(types.size()) - 1)
    throw std::runtime_error("the keys leave a gap");
  code += "\nconst TypeEntry* const typeTable[] = {\n";
  for (const auto& [key, entry] : types) code += entry;
  return code + Text("};\nconst int typeCount = ", types.size(), ";\n\n}  // namespace Protocol\n");
}

// Has scripts know the records of all families.
std::string Classes(const std::vector<const pb::FileDescriptor*>& files) {
  std::string declarations, calls;
  for (const pb::FileDescriptor* file : files) {
    declarations += Text("void Register", FamilyOf(*file), "Records();\n");
    calls += Text("  Register", FamilyOf(*file), "Records();\n");
  }
  return Text("#include \"protocol/Classes.h\"\n\nnamespace Protocol {\n\n", declarations,
              "\nvoid RegisterRecords() {\n", calls, "}\n\n}  // namespace Protocol\n");
}

// The names of all enumerations' members.
std::string Names(const std::vector<const pb::FileDescriptor*>& files) {
  std::string code = "#include \"protocol/Classes.h\"\n\n#include \"engine/core/Class.h\"\n";
  std::string registrations;
  for (const pb::FileDescriptor* file : files) {
    // Only enumerations are named in this source, so it needs no header of a family that has none.
    if (file->enum_type_count() > 0) code += Text("#include \"protocol/", FamilyOf(*file), ".h\"\n");
    for (int i = 0; i < file->enum_type_count(); ++i) {
      const pb::EnumDescriptor& type = *file->enum_type(i);
      // The names carry the prefix "Protocol.", while the template argument needs none, since the
      // code stands inside that namespace.
      registrations += Text("  Name<", type.name(), ">(\"Protocol.", type.name(), "\", {");
      for (int j = 0; j < type.value_count(); ++j)
        registrations += Text("{\"", type.value(j)->name(), "\", ", type.value(j)->number(), "}, ");
      registrations += "});\n";
    }
  }
  return Text(
      code, "\nnamespace Protocol {\n\ntemplate <class E>\n",
      "static void Name(const char* type, std::initializer_list<std::pair<const char*, int>> members) {\n",
      "  std::vector<engine::EnumInfo::Member> list;\n",
      "  for (const auto& [name, value] : members) list.push_back({name, value});\n",
      "  engine::enumOf<E> = engine::EnumInfo::Add(type, std::move(list));\n}\n\nvoid RegisterNames() {\n",
      registrations, "}\n\n}  // namespace Protocol\n");
}

// The scripts need names, numbers and types only: one file without options and comments.
void SaveScriptSchema(const pb::FileDescriptorSet& set, const std::filesystem::path& path) {
  pb::FileDescriptorSet plain;
  pb::FileDescriptorProto& all = *plain.add_file();
  all.set_name("clientProtocol.proto");
  all.set_package("Protocol");
  for (const pb::FileDescriptorProto& file : set.file()) {
    // Imported files of other packages, such as the one for the options, are left out of the
    // schema.
    if (file.package() != "Protocol") continue;
    // MergeFrom appends to the list. All types share one package, so references by full name still
    // fit once the types stand in a single file, and no imports are needed.
    all.mutable_message_type()->MergeFrom(file.message_type());
    all.mutable_enum_type()->MergeFrom(file.enum_type());
  }
  // The keys are options of messages and enumerations. Comments sit in the files' source
  // information, which is never copied.
  for (pb::DescriptorProto& message : *all.mutable_message_type()) message.clear_options();
  for (pb::EnumDescriptorProto& type : *all.mutable_enum_type()) type.clear_options();
  Save(path, plain.SerializeAsString());
}

void Run(const std::filesystem::path& input, const std::filesystem::path& folder,
         const std::filesystem::path& schema) {
  pb::FileDescriptorSet set;
  std::ifstream stream(input, std::ios::binary);
  // A missing file fails here too, as the stream then can't be read to its end.
  if (!set.ParseFromIstream(&stream)) throw std::runtime_error("cannot read " + input.string());

  // The pool owns all descriptors, so the pointers in `files` are valid only while it exists.
  pb::DescriptorPool pool;
  std::vector<const pb::FileDescriptor*> files;
  for (const pb::FileDescriptorProto& proto : set.file()) {
    // BuildFile needs a file's imports in the pool already. With --include_imports protoc puts
    // them before the files that use them, so a single pass is enough.
    const pb::FileDescriptor* file = pool.BuildFile(proto);
    if (!file) throw std::runtime_error(proto.name() + " does not hold together");
    // A file without messages joins the pool for the sake of others but gives no C++, and neither
    // do other packages.
    if (file->package() == "Protocol" && file->message_type_count() > 0) files.push_back(file);
  }
  for (const pb::FileDescriptor* file : files) {
    Save(folder / (FamilyOf(*file) + ".h"), Header(*file));
    Save(folder / (FamilyOf(*file) + ".cpp"), Source(*file));
  }
  // These three sources cover all families together, so adding one .proto file may change each of
  // them.
  Save(folder / "TypeTable.cpp", TypeTable(files));
  Save(folder / "Classes.cpp", Classes(files));
  Save(folder / "Names.cpp", Names(files));
  SaveScriptSchema(set, schema);
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 4) throw std::runtime_error("expected a descriptor set, a folder and a schema file");
  Run(arguments[1], arguments[2], arguments[3]);
} catch (const std::exception& error) {
  std::cerr << "generate-protocol: " << error.what() << "\n";
  return 1;
}
