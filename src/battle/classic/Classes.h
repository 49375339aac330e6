#pragma once

void RegisterClassicBattleClasses();
