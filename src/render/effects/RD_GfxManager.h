#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "launcher/pools/UT_PrefabPoolManager.h"
#include "render/RD_Helper.h"

class RD_Gfx;

// The effects that are attached to things.
class RD_GfxManager {
 public:
  using PrefabType = UT_PrefabPoolManager::PrefabType;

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
    float m_fGfxLifeTime = 0;               // up to 0.001: it doesn't end by itself
    AnimationName m_eGfxAnimationName{-1};  // none
    float m_fPlaySpeed = 1;
    engine::Vector3 m_kTranslate;
    engine::Quaternion m_kRotate;
    float m_fScale = 1;
  };

  static RD_GfxManager* Instance() { return engine::PerGame<RD_GfxManager>(); }

  void Init() { m_kEntries.Clear(); }
  // Ends the effects whose time is over.
  void Update();

  // The result is the effect's id, never used again.
  int32_t RegisterActiveGfx(RD_Gfx* kGfx, bool bAutoDestroy, float fDestroyTime, float fPlaySpeed,
                            bool bPooled, PrefabType ePoolType);
  // Null for an effect that has ended.
  struct RD_GFXAttachedData {
    engine::Ref<RD_Gfx> m_kGfx;
    bool destroysItself = false;
    float m_fDestoryTime = 0;  // in process time
    bool isPooled = false;
    PrefabType pool = PrefabType::PT_GFX;
    float m_fPlaySpeed = 0;
  };
  RD_GFXAttachedData* FindGfxAttachedData(int32_t iHandler) { return m_kEntries.Find(iHandler); }
  // Ends the effect and gives it back to its pool.
  void UnRegisterActiveGfx(int32_t iHandler);

 private:
  engine::OrderedMap<int32_t, RD_GFXAttachedData> m_kEntries;
  int32_t m_iLastHandler = 0;
};
void Describe(engine::Class<RD_GfxManager::RD_GfxAttachedConfig>& type);
