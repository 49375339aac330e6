#pragma once

#include <memory>
#include <string>

#include "config/Tables.h"
#include "engine/core/Math.h"
#include "engine/scene/Behaviour.h"
#include "world/alliance/LC_LeagueInfoManager.h"

namespace engine {
class Image;
class RectTransform;
class Sprite;
class Text;
}  // namespace engine
namespace Protocol {
struct ST_League_Simple_Info;
struct ST_WorldCharSimple_PB;
struct ST_WorldDataSimpleInfo_PB;
}  // namespace Protocol
class UI_Utility_FollowTransform;

// Floats above and below an entry of the world map, and tells its name, level, owner and state. The entry
// takes it from the pool and calls Init, Reuse and SetData; SetData again with each change; and OnDealloc
// before it gives it back.
class UI_WorldEntryTitleBase : public engine::Behaviour {
 public:
  using SimpleInfo = std::shared_ptr<Protocol::ST_WorldDataSimpleInfo_PB>;
  enum class ColorType { NoOne = 0, Alliance = 1, Mine = 2, Other = 3 };

  // Empty for the types of entries that have no title.
  static std::string TemplateFor(const Protocol::ST_WorldDataSimpleInfo_PB& kData, int32_t iEntryType);

  // Forgets what it has shown for its former entry.
  virtual void Reuse() {}
  // From Init to OnDealloc it follows changes of the player, his alliance and the war for the miracle.
  virtual void Init();
  virtual void OnDealloc();
  virtual void SetData(SimpleInfo /*kData*/) {}

  // The upper and the lower parts hang on these, which the entry places. Either may be missing.
  engine::Ref<engine::Transform> TopTransform, BottomTransform;
  // On a canvas these keep them over the entry instead.
  engine::Ref<UI_Utility_FollowTransform> TopFollow, BottomFollow;

 protected:
  // Groups of parts that several kinds of title have.
  friend class CityOwnerParts;
  friend class KingWarLines;
  friend class OccupationView;

  // The start of every SetData: looks up the row and the owner. False, and an error in the log, without a
  // row.
  bool _takeData(SimpleInfo kData);
  std::string _siteName() const;
  bool _isMine() const;

  // The answer comes to _onLeagueInfo, perhaps at once, unless the title has other data or is closed by then.
  void _askLeague(uint64_t ulLeagueID);
  virtual void _onLeagueInfo(const Protocol::ST_League_Simple_Info& /*kLeague*/) {}

  virtual void _onUserDataChange();
  // One for what is the player's or his alliance's, another for all else.
  virtual engine::Color _getTextColor() const;

  // The plate behind the name, or that behind the level. None without a row.
  engine::Ref<engine::Sprite> _refreshLevelNameBG(bool bShowName) const;
  static void _refreshWidth(const engine::Text* kText, engine::Image* kImage, float fPadding);

  const CF_WorldEntryConfig::DataEntry* m_kWorldEntryConfig = nullptr;
  std::shared_ptr<Protocol::ST_WorldCharSimple_PB> m_kSimpleInfo;  // of the owner; null when he is unknown
  SimpleInfo theSimpData;

  engine::Ref<engine::RectTransform> FunctionNode;  // on a canvas only
  engine::Ref<engine::Transform> FuncNode;

  bool m_bIsPageClosed = true;  // answers that arrive now are dropped
  engine::Color kTextColor1{0, 1, 0.9882353f};
  engine::Color kTextColor2{0.8196078f, 0.8196078f, 0.8196078f};

 private:
  friend void Describe(engine::Class<UI_WorldEntryTitleBase>& type);

  void _receiveLeague(LC_LeagueInfoManager::Entry kEntry);

  uint64_t m_ulAskedLeagueID = 0;
};
