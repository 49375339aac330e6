#pragma once

void RegisterUnitsClasses();
