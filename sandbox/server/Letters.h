#pragma once

#include "protocol/Mail.h"

class City;

// Puts a letter on top of the player's others. Its subject is the text of that id in the tables, its words
// are the next one, with the arguments in their gaps.
Protocol::ST_MailData_PB& AddLetter(Protocol::ST_MailAsset_PB& letters, uint32_t text,
                                    const std::string& sender, int64_t time,
                                    std::vector<std::string> arguments = {});

// What a new player finds in his letters.
void AddFirstLetters(City& city);
