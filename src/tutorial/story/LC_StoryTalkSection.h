#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ClassFwd.h"
#include "render/animation/AnimationName.h"

// One line of a talk, and who speaks it.
struct LC_StoryTalkSection {
  using List = std::vector<std::shared_ptr<LC_StoryTalkSection>>;

  // What m_kModelResName is: a unit's id, a hero's id, a model's name, or nothing.
  enum ModelKind : int32_t { Arms = 1, Hero, Dc, None };

  // The id of the text, and "Kind=model|name's text id|name's colour|mask alpha|1 for left|animation". Fields
  // that are missing read as empty.
  LC_StoryTalkSection(const std::string& kContent, const std::string& kConfig);
  // The lines of a tutorial section's two cells. None when they don't list equally many, or a speaker lacks a
  // field.
  static std::optional<List> ReadTalk(std::string_view kTalkContent, std::string_view kTalkModelInfo);

  int32_t m_kTalkContentID = 0;
  float m_fDuration = 0;  // seconds in which it is typed out
  std::string m_kModelResName;
  int32_t m_iPrefabType = Hero;
  int32_t m_iNameLanguageID = 0;
  std::string m_kNameColor;
  float m_fMaskAlpha = 0;  // of what darkens the screen behind the talk
  bool m_bPositionLeft = true;
  AnimationName m_eAnimationName = AnimationName::IDLE_1;
};
void Describe(engine::Class<LC_StoryTalkSection>& type);
