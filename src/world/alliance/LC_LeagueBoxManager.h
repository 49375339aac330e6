#pragma once

#include <memory>
#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/scene/Transform.h"
#include "net/PendingRequest.h"

class LC_LeagueBoxObject;
class NW_Task;
namespace Protocol {
struct ST_LeagueBox_Item_PB;
}

// The player's treasure boxes of the alliance, and their models in the city. He opens one and asks for help;
// once a member has helped and its time is over, he claims the reward.
class LC_LeagueBoxManager : public engine::Object {
 public:
  using Box = std::shared_ptr<Protocol::ST_LeagueBox_Item_PB>;
  using Objects = engine::OrderedMap<uint64_t, engine::Ref<LC_LeagueBoxObject>>;

  static LC_LeagueBoxManager* Instance() { return engine::PerGame<LC_LeagueBoxManager>(); }

  void Init() {}
  // Boxes have models from now on.
  void SetModelParent(engine::Transform* t);
  // Follows the store.
  void RefreshBoxData();

  // For a box that the player doesn't have: null, 0, not helped, and no help is to be asked for.
  Box GetLeagueBox(uint64_t boxId) const;
  uint64_t GetBoxEndTime(uint64_t boxId) const;
  bool IsBoxHelped(uint64_t boxId) const;
  bool IsBoxSeekedHelp(uint64_t boxId) const;
  // Nothing, unless another one is open.
  int64_t GetOpenBoxCost(uint64_t boxId) const;

  void ActiveLeagueBox(uint64_t boxId);  // opens it, unless one is just being opened: that changes the price
  void SeekHelp(uint64_t boxId);
  // Scripts claim it, and tell when they have.
  void GetBoxReward(uint64_t boxId) const;
  void GetBoxRewardCallback(uint64_t boxId) const;

  // Until the store's next value.
  void RemoveLeagueBox(uint64_t boxId);
  void _removeAllLeagueBoxModel();

 private:
  friend void Describe(engine::Class<LC_LeagueBoxManager>& type);

  engine::Ref<LC_LeagueBoxObject> _findObject(uint64_t boxId) const;
  void _loadBoxModel(const Protocol::ST_LeagueBox_Item_PB& box, const std::string& boxModelResName);
  void _removeBoxModel(uint64_t boxId);
  bool _onAcitveBoxCallback(NW_Task* task);

  engine::Ref<engine::Transform> m_kModelParent;
  std::shared_ptr<Objects> m_kLeagueBoxMap = std::make_shared<Objects>();  // the city shares it
  engine::OrderedMap<uint64_t, Box> m_kLeagueBoxDataMap;
  PendingRequest m_kOpening, m_kSeekingHelp;
};
