#pragma once

namespace Protocol {

void RegisterNames();    // of the members of all enumerations
void RegisterRecords();  // those that scripts work with, "Protocol.ST_Server_PB" and so on

}  // namespace Protocol

inline void RegisterProtocolClasses() {
  Protocol::RegisterNames();
  Protocol::RegisterRecords();
}
