#pragma once

void RegisterBuildingKinds();
