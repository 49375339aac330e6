#include "tools/mapeditor/Commands.h"

#include "engine/codecs/Text.h"
#include "tools/mapeditor/DecoEditor.h"
#include "tools/mapeditor/MapEditor.h"
#include "tools/mapeditor/MapFiles.h"

namespace MapEditorNS {
namespace {

using Words = std::deque<std::string>;
using Action = std::function<void()>;

std::string TakeWord(Words& words) {
  if (words.empty()) throw std::runtime_error("an argument is missing");
  std::string word = std::move(words.front());
  words.pop_front();
  return word;
}

template <class T>
T TakeNumber(Words& words) {
  return engine::ParseNumber<T>(TakeWord(words));
}

// A command of the MapEditor without arguments.
template <auto operation>
Action Plain(Words&) {
  if constexpr (std::is_member_pointer_v<decltype(operation)>)
    return [] { (*MapEditor::Instance().*operation)(); };
  else
    return operation;
}

template <auto operation>
Action OfDecoEditor(Words&) {
  return [] {
    const auto editor = engine::Scenes::FindFirst<DecoEditor>();
    if (!editor) throw std::runtime_error("there is no DecoEditor in the scene");
    (*editor.*operation)();
  };
}

Action ResetGameCamera(Words& words) {
  std::optional<engine::Vector3> place;
  if (!words.empty() && engine::ReadNumber<float>(words.front()))
    place = engine::Vector3{TakeNumber<float>(words), TakeNumber<float>(words), TakeNumber<float>(words)};
  return [place] { MapEditor::Instance()->ResetGameCamera(place); };
}

Action Mark(Words& words) {
  using enum MapEditor::Mark;
  static const std::map<std::string, MapEditor::Mark> marks = {
      {"obstacle", Obstacle}, {"unreachable", Unreachable}, {"free", Free}};
  const int x = TakeNumber<int>(words), y = TakeNumber<int>(words);
  const int width = TakeNumber<int>(words), height = TakeNumber<int>(words);
  const std::string word = TakeWord(words);
  if (!marks.contains(word))
    throw std::runtime_error("\"" + word + "\" is not obstacle, unreachable or free");
  return [=] { MapEditor::Instance()->MarkMainCitySlots(x, y, width, height, marks.at(word)); };
}

Action StartScattering(Words&) {
  return [] {
    MapEditor& editor = *MapEditor::Instance();
    editor.createDecoCoro = editor.RunTask(editor.coroCreateDecoByData());
  };
}

Action DrawLevels(Words& words) {
  return [name = TakeWord(words)] {
    DecoEditor::drawResLevelMap(*MapEditor::ReadWorldMap(MapFiles::Instance()->ServerMap()), name);
  };
}

struct Kind {
  std::string_view usage;  // the name, then the arguments
  Action (*take)(Words&);
  std::string_view help;

  std::string_view Name() const { return usage.substr(0, usage.find(' ')); }
};

using E = MapEditor;
constexpr Kind kinds[] = {
    {"ReadWorldMapConfigLuaTable", Plain<&E::ReadWorldMapConfigLuaTable>,
     "makes the blocks from the game's tables"},
    {"ReadMapTxt", Plain<&E::ReadMapTxt>, "makes the blocks from WorldMapConfig.txt"},
    {"ClearBlock", Plain<&E::ClearBlock>, "removes the blocks"},
    {"readCityID", Plain<&E::readCityID>, "gives the cities their ids from WorldEntryConfig.csv"},
    {"RefreshMap", Plain<&E::RefreshMap>, "loads the models near the view, unloads the far ones"},
    {"ResetGameCamera [X Y Z]", ResetGameCamera, "puts the game camera over that place, or the view"},
    {"clearShadow", Plain<&E::clearShadow>, "switches the cities' shadows off"},

    {"SaveAllSlot", Plain<&E::SaveAllSlot>, "saves the blocks' slot objects to their slot files"},
    {"readResMap", Plain<&E::readResMap>, "takes the tiles' resource levels from res.jpg"},
    {"RefreshCityResourceLevel", Plain<&E::RefreshCityResourceLevel>, "sets the levels in the cities' areas"},
    {"RefreshBelongCityArr", Plain<&E::RefreshBelongCityArr>, "notes the owning cities in the slot files"},
    {"TestServerResMap", Plain<&E::TestServerResMap>, "draws the levels of the server's copy"},
    {"DecoEditor.drawResLevelMap NAME", DrawLevels, "the same for levels up to 11, under that name"},
    {"replaceResMapData", Plain<&E::replaceResMapData>, "writes the levels of --levels-in into --server-map"},
    {"saveResMapFromMapData", Plain<&E::saveResMapFromMapData>,
     "draws the levels of --server-map to --levels-out"},
    {"TestCreateMat", Plain<&E::TestCreateMat>, "tints the levels' materials"},

    {"saveWorldMap", Plain<&E::saveWorldMap>, "writes the city part: cities, levels and owners"},
    {"DecoEditor.recordAllDeco", OfDecoEditor<&DecoEditor::recordAllDeco>, "writes the decoration part"},
    {"CombineData", Plain<&E::CombineData>, "merges the parts into the client's and server's copy"},
    {"GetCityData", Plain<&E::GetCityData>, "moves and removes cities as the client's copy says"},
    {"recordAllDeco", Plain<&E::recordAllDeco>, "counts what is in the client's copy"},
    {"testIsSame", Plain<&E::testIsSame>, "compares the server copy's obstacles with --other-map"},

    {"createMainCitySlot", Plain<&E::createMainCitySlot>, "makes the main city's cells, all free"},
    {"loadMainCitySlot", Plain<&E::loadMainCitySlot>, "makes them from the obstacle file"},
    {"mark X Y W H MARK", Mark, "marks cells: obstacle, unreachable or free"},
    {"saveMainCitySlot", Plain<&E::saveMainCitySlot>, "writes the obstacle file and a backup"},
    {"refreshMainCitySlot", Plain<&E::refreshMainCitySlot>, "puts the cells in their places"},
    {"clearMainCitySlot", Plain<&E::clearMainCitySlot>, "removes the cells"},

    {"CreateDecoByData", Plain<&E::CreateDecoByData>, "scatters decorations by the blocks' recipes"},
    {"coroCreateDecoByData", StartScattering, "the same unscaled and unturned, without a record"},
    {"ClearDecoFolder", Plain<&E::ClearDecoFolder>, "removes the scattered decorations"},
    {"RecordDecoBorder", Plain<&E::RecordDecoBorder>, "reads the footprints of the decoration templates"},
    {"DecoEditor.test", OfDecoEditor<&DecoEditor::test>,
     "places the hand-placed decorations anew on whole tiles"},
    {"testQuadTree", Plain<&E::testQuadTree>, "runs a few queries of a small quad tree"},
};

}  // namespace

Command Command::Take(Words& words) {
  const std::string name = TakeWord(words);
  const auto kind = std::ranges::find(kinds, name, &Kind::Name);
  if (kind == std::end(kinds))
    throw std::runtime_error("there is no command \"" + name + "\"; --help lists them");
  try {
    return {name, kind->take(words)};
  } catch (const std::exception& error) {
    throw std::runtime_error(engine::Concat(kind->usage, ": ", error.what()));
  }
}

std::string Command::Help() {
  constexpr size_t column = 33;
  std::string text;
  for (const Kind& kind : kinds)
    text += engine::Concat("  ", kind.usage, std::string(column - kind.usage.size(), ' '), kind.help, '\n');
  return text;
}

}  // namespace MapEditorNS
