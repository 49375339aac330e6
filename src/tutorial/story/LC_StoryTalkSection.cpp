#include "tutorial/story/LC_StoryTalkSection.h"

#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "util/UT_Math.h"

LC_StoryTalkSection::LC_StoryTalkSection(const std::string& kContent, const std::string& kConfig)
    : m_kTalkContentID(UT_Math::ParseInt(kContent)) {
  constexpr float secondsPerCharacter = 0.15f;
  std::vector<std::string_view> fields = engine::Split(kConfig, '|');
  fields.resize(6);
  std::vector<std::string_view> model = engine::Split(fields[0], '=');
  model.resize(2);

  m_iPrefabType = model[0] == "Arms" ? Arms : model[0] == "Dc" ? Dc : model[0] == "None" ? None : Hero;
  m_kModelResName = model[1];
  m_iNameLanguageID = UT_Math::ParseInt(fields[1]);
  m_kNameColor = fields[2];
  m_fMaskAlpha = UT_Math::ParseFloat(fields[3]);
  m_bPositionLeft = fields[4] == "1";
  m_eAnimationName = static_cast<AnimationName>(UT_Math::ParseInt(fields[5]));
  m_fDuration =
      static_cast<float>(engine::Utf16Length(LC_DBHelper::GetString(m_kTalkContentID))) * secondsPerCharacter;
}

std::optional<LC_StoryTalkSection::List> LC_StoryTalkSection::ReadTalk(std::string_view kTalkContent,
                                                                       std::string_view kTalkModelInfo) {
  const std::vector<std::string_view> texts = engine::Split(kTalkContent, '|');
  const std::vector<std::string_view> speakers = engine::Split(kTalkModelInfo, ';');
  const auto isWhole = [](std::string_view speaker) {
    return std::ranges::count(speaker, '|') >= 5 && speaker.find('=') < speaker.find('|');
  };
  if (texts.size() != speakers.size() || !std::ranges::all_of(speakers, isWhole)) return std::nullopt;
  List lines;
  for (size_t i = 0; i < texts.size(); ++i)
    lines.push_back(std::make_shared<LC_StoryTalkSection>(std::string(texts[i]), std::string(speakers[i])));
  return lines;
}

static std::shared_ptr<LC_StoryTalkSection> New(engine::Rest texts) {
  if (texts.size() != 2 || !texts[0].IsText() || !texts[1].IsText())
    throw engine::ValueError("it takes the text's id and the speaker, both as texts");
  return std::make_shared<LC_StoryTalkSection>(texts[0].Text(), texts[1].Text());
}

void Describe(engine::Class<LC_StoryTalkSection>& type) {
  using T = LC_StoryTalkSection;
  type.Scriptable()
      .Static<&New>()
      .Field<&T::m_kTalkContentID>()
      .Field<&T::m_fDuration>()
      .Field<&T::m_kModelResName>()
      .Field<&T::m_iPrefabType>()
      .Field<&T::m_iNameLanguageID>()
      .Field<&T::m_kNameColor>()
      .Field<&T::m_fMaskAlpha>()
      .Field<&T::m_bPositionLeft>()
      .Field<&T::m_eAnimationName>();
}
