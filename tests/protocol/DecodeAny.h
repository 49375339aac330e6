#pragma once

#include <string_view>

// How many serializer keys there are; they count from 0.
int KeyCount();

// Reads any bytes as the type of a serializer key. What could be read must come out the same when it is
// written and read again; if not, the program ends.
void DecodeAny(int key, std::string_view bytes);
