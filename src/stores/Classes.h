#pragma once

#include "engine/core/Class.h"

class GameMain;

// Makes the stores and the signs of changes known to scripts.
void RegisterStoresClasses();
// Scripts reach the stores by the root's fields.
void DescribeStores(engine::Class<GameMain>& type);
