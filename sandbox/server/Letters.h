#pragma once

#include "protocol/Mail.h"

// Puts a letter on top of the player's others. Its subject is the text of that id in the tables, its words
// are the next one.
Protocol::ST_MailData_PB& AddLetter(Protocol::ST_MailAsset_PB& letters, uint32_t text,
                                    const std::string& sender, int64_t now);

// The same, with the report of a fight against raiders that the player has won.
void AddFightLetter(Protocol::ST_MailAsset_PB& letters, uint32_t text, const std::string& sender,
                    const std::string& playerName, int64_t now);

// What a new player finds in his letters.
Protocol::ST_MailAsset_PB FirstLetters(const std::string& playerName, int64_t now);
