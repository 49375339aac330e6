#pragma once

#include <map>
#include <string>

#include "protocol/Map.h"

namespace MapEditorNS {

// Holds the decorations that are placed by hand: a child "<ResName>_Deco" for each terrain piece, and below
// that an object for each decoration, named after its template ("Rock", "Rock (2)").
class DecoEditor : public engine::Behaviour {
 public:
  struct Template {
    int lx, ly;  // the footprint, at least one tile
    bool isObstacle;
  };

  // All decoration templates, by name.
  static std::map<std::string, Template> RecordDeco();
  // Writes the decoration part of the world map: these decorations, and the tiles that they block.
  void recordAllDeco();
  // Puts a new object on a whole tile for each decoration, and marks the old one "_ToDelete". The child
  // "Deco" tells how far each template's model lies from its tile.
  void test();
  static void drawResLevelMap(const Protocol::ST_WorldMapData_PB& pb, const std::string& picName);
};
void Describe(engine::Class<DecoEditor>& type);

}  // namespace MapEditorNS
