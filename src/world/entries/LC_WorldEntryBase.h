#pragma once

#include <memory>
#include <string>

#include "config/Tables.h"
#include "engine/scene/Behaviour.h"
#include "render/ILOD.h"
#include "render/animation/AnimationName.h"

namespace Protocol {
struct ST_WorldDataDetailInfo_PB;
struct ST_WorldDataSimpleInfo_PB;
}  // namespace Protocol

// Something that stands on the world map, as it is shown.
class LC_WorldEntryBase : public engine::Behaviour, public ILOD {
 public:
  // Selects it. The gesture may be null.
  virtual void OnTap(const engine::Object* /*gesture*/) { m_bIsSelected = true; }
  void SetEnableWithDistance(bool enable) override { m_bEnable = enable; }
  // Puts it on a tile.
  void ResetPosition(int32_t tileID);
  // Its title, which is hidden while its menu is open.
  void ShowUI() { m_bShowUI = true; }
  bool IsUIShown() const { return m_bShowUI; }
  bool IsSelected() const { return m_bIsSelected; }

  // For the kinds of entries: it was taken from its pool, or is about to return to it.
  virtual void Init() {}
  virtual void PreDealloc() {}
  virtual void UnInit();
  virtual void RefreshSimpleData(const std::shared_ptr<Protocol::ST_WorldDataSimpleInfo_PB>& kSimple);
  virtual void RefreshDetailData(const std::shared_ptr<Protocol::ST_WorldDataDetailInfo_PB>& kDetail);
  virtual void PlayAnimation(AnimationName /*eName*/, bool /*bForce*/, bool /*bLoop*/) {}
  const std::shared_ptr<Protocol::ST_WorldDataSimpleInfo_PB>& GetSimpleData() const { return m_kSimpleData; }
  bool CheckTiledPosContain(int32_t iTileID) const;
  std::string GetChooseEffect() const;  // empty without a row

  // Only monsters do anything here.
  virtual void PlayAttack(const engine::Vector3& /*faceTo*/) {}
  virtual void PlayIdle() {}
  virtual void PlayDeath() {}

  const CF_WorldEntryConfig::DataEntry* m_kWorldEntryConfig = nullptr;
  uint64_t m_ullID = 0;
  bool m_bPositionLock = false;

 private:
  friend void Describe(engine::Class<LC_WorldEntryBase>& type);

  std::shared_ptr<Protocol::ST_WorldDataSimpleInfo_PB> m_kSimpleData;
  std::shared_ptr<Protocol::ST_WorldDataDetailInfo_PB> m_kDetailData;
  bool m_bEnable = false;  // it is near the view
  bool m_bIsSelected = false;
  bool m_bShowUI = false;
};
