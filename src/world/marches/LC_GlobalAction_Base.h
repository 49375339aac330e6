#pragma once

#include <memory>

#include "engine/core/Object.h"
#include "protocol/March.h"

class RD_WorldLineBase;

// A march, or another timed action on the world map, as the server last told of it.
class LC_GlobalAction_Base : public engine::Object {
 public:
  void SetActionData(std::shared_ptr<Protocol::ST_GlobalActionEntry_PB> kEntry) { m_kPB = std::move(kEntry); }

  uint32_t GetVersion() const { return m_kPB->versionid; }

  engine::Ref<RD_WorldLineBase> m_kWorldLine;                // while it is shown
  std::shared_ptr<Protocol::ST_GlobalActionEntry_PB> m_kPB;  // never null once it is held
};
