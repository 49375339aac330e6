#pragma once

void RegisterBattleClasses();
