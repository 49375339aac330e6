#pragma once

#include <optional>
#include <source_location>
#include <string>
#include <variant>
#include <vector>

#include "engine/scene/SceneObject.h"

// What a walk looks at or touches. It is looked up anew at each use.
//   "Update"                               a visible text that is this, or else contains it
//   {"UI_SYSTEM_MAINCITYUI", "Dock/Bag"}   a widget: a screen's id or an object's name, and the path's end
//   engine::Vector3{4, 0, 12}              a point of the world, as the main camera shows it
//   engine::Vector2{0.5f, 0.5f}            a point of the screen, as fractions from its lower left corner
//   building->Owner()                      an object, of the user interface or of the world
class Target {
 public:
  using Where = std::source_location;

  // Where it is on the screen now.
  struct Place {
    engine::Ref<engine::SceneObject> object;  // none for a point
    engine::Vector2 pixel;
    std::string coveredBy;  // the path of what would take a touch instead; empty if nothing does
  };

  Target(const char* text, Where where = Where::current()) : what_(std::string(text)), where_(where) {}
  Target(std::string text, Where where = Where::current()) : what_(std::move(text)), where_(where) {}
  Target(std::string screen, std::string path, Where where = Where::current())
      : what_(Widget{std::move(screen), std::move(path)}), where_(where) {}
  Target(engine::Vector3 world, Where where = Where::current()) : what_(world), where_(where) {}
  Target(engine::Vector2 fraction, Where where = Where::current()) : what_(fraction), where_(where) {}
  Target(engine::Ref<engine::SceneObject> object, Where where = Where::current())
      : what_(object), where_(where) {}

  // None while it isn't visible. Of several that fit, the topmost of those that aren't covered.
  std::optional<Place> Find() const;
  std::string Description() const;
  Where NamedAt() const { return where_; }

 private:
  struct Widget {
    std::string screen, path;
  };

  std::variant<std::string, Widget, engine::Vector3, engine::Vector2, engine::Ref<engine::SceneObject>> what_;
  Where where_;
};

// The texts that are drawn on the screen, without their tags, also those behind a dialog. With an object,
// only those at or below it.
std::vector<std::string> VisibleTexts(const engine::SceneObject* below = nullptr);

// The pixels of the links in an InlineText.
std::vector<engine::Vector2> LinksIn(const engine::SceneObject& text);

// The widgets on the screen that take taps or drags, also those behind a dialog, and the links in them. Their
// `coveredBy` is empty: it is costly, so ask for the one that matters.
std::vector<Target::Place> VisibleControls();
bool IsCovered(const Target::Place& place);
