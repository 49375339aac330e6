#pragma once

#include <optional>

#include "protocol/World.h"

// What the client takes from the summaries and snapshots of world entries; absent members read as defaults.
namespace Protocol {

// The row of CF_WorldEntryConfig is chosen by both.
inline int32_t EntryID(const ST_WorldDataSimpleInfo_PB& entry) {
  return entry.dataEntry ? entry.dataEntry->Y : 0;
}
inline int32_t EntryLevel(const ST_WorldDataSimpleInfo_PB& entry) {
  return entry.dataEntry ? entry.dataEntry->Z : 0;
}
inline bool IsMainCity(const ST_WorldDataSimpleInfo_PB& entry) {
  return EntryID(entry) == 100001;
}
inline bool Has(const ST_WorldDataSimpleInfo_PB& entry, WorldDataStatus status) {
  return (entry.status & static_cast<uint32_t>(status)) != 0;
}

// The world data id of a snapshot; one without it can't be kept.
inline std::optional<uint64_t> SnapshotID(const ST_WorldDataEntry_PB& snapshot) {
  return snapshot.versionEntry ? std::optional(snapshot.versionEntry->id) : std::nullopt;
}

}  // namespace Protocol
