#pragma once

#include <memory>
#include <vector>

#include "app/pools/UT_MemoryPool.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "render/RD_Helper.h"
#include "render/animation/AnimationName.h"

class RD_Gfx;

// Plays the registered effects by the process time, and releases those whose time is over. The usual ways in
// and out are AllocGFX, DeallocGFX, AttachGfx and UnAttachGfx of UI_Helper.
class RD_GfxManager {
 public:
  using PrefabType = UT_PrefabPoolManager::PrefabType;

  struct RD_GFXAttachedData {
    void Reuse() { *this = {}; }

    engine::Ref<RD_Gfx> m_kGfx;
    bool m_bAutoDestory = false;
    double m_fDestoryTime = 0;  // a process time, whatever the speed
    float m_fPlaySpeed = 0;
    // The local pose of the effect when it was registered.
    engine::Vector3 m_kRootTranslate;
    engine::Quaternion m_kRootRotate;
    engine::Vector3 m_kRootScale = engine::Vector3::One();
    std::vector<uint32_t> m_kLinkLogicIDList;
    bool m_bPoolGfx = true;
    PrefabType m_kPrefabType = PrefabType::PT_GFX;
  };

  // An effect to attach to a node of an animated model.
  struct RD_GfxAttachedConfig {
    bool HaveAttachMode(RD_Helper::AttachMode eMode) const {
      return m_uiAttachMode & static_cast<uint32_t>(eMode);
    }
    void SetAttachMode(RD_Helper::AttachMode eMode, bool bFlag) {
      const auto bits = static_cast<uint32_t>(eMode);
      m_uiAttachMode = bFlag ? m_uiAttachMode | bits : m_uiAttachMode & ~bits;
    }

    std::string m_kGfxResName;
    std::string m_kDummyNodeName;
    bool m_bLoop = false;
    uint32_t m_uiAttachMode = 0;
    float m_fGfxLifeTime = 0;  // up to 0.001: it doesn't end by itself
    AnimationName m_eGfxAnimationName = AnimationName::NONE;
    float m_fPlaySpeed = 1;
    engine::Vector3 m_kTranslate;
    engine::Quaternion m_kRotate;
    float m_fScale = 1;
  };

  static RD_GfxManager* Instance() { return engine::PerGame<RD_GfxManager>(); }

  void Init();
  // Called in each frame; does its work at most every 0.03 seconds.
  void Update();

  // The result is an id from 1 on that is never given out again. The caller initialises and starts the
  // effect.
  int32_t RegisterActiveGfx(RD_Gfx* kGfx, bool bAutoDestory, double fDestoryTime, float fPlaySpeed,
                            bool bPoolGfx, PrefabType kPrefabType);
  // Of a pooled effect that links logic objects.
  int32_t RegisterActiveGfx(RD_Gfx* kGfx, bool bAutoDestory, double fDestoryTime, float fPlaySpeed,
                            std::vector<uint32_t> kLinkLogicIDList, PrefabType kPrefabType);
  // Stops the effect. A pooled one goes back to its pool and may be somebody else's at once. Unknown ids, and
  // -1, are ignored.
  void UnRegisterActiveGfx(int32_t iGfxID);
  // Null for an id that isn't registered.
  RD_GFXAttachedData* FindGfxAttachedData(int32_t iGfxID) const;
  // Releases all effects that belong to no pool.
  void ClearAttackedGfxData();

  // Switches off the emission of every particle system in the scenes.
  static void UpdateGfxLOD();
  // Accepted for their callers' sake: the effects of screens stay on.
  void TurnOnOrOffUIGfx(bool /*bOn*/) {}
  void TurnOnOrOffUIGfx2(bool /*bOn*/) {}

 private:
  using Record = std::shared_ptr<RD_GFXAttachedData>;

  void _releaseListed();

  static inline int32_t m_iGfxID = 0;  // the last one given out, also before a restart
  engine::OrderedMap<int32_t, Record> m_kGfxAttackedDataMap;
  UT_MemoryPool<Record> m_kGfxAttachedDataPool{[] { return std::make_shared<RD_GFXAttachedData>(); }, 50, 10};
  std::vector<int32_t> m_kDestoryGfxIDList;
  double m_fLastUpdateTime = 0;
};
void Describe(engine::Class<RD_GfxManager::RD_GfxAttachedConfig>& type);
