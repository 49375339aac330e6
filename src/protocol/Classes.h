#pragma once

namespace Protocol {

void RegisterNames();    // of the members of all enumerations
void RegisterRecords();  // "Protocol.ST_Server_PB" and so on, for scripts

}  // namespace Protocol

inline void RegisterProtocolClasses() {
  Protocol::RegisterNames();
  Protocol::RegisterRecords();
}
