#pragma once

void RegisterUiCoreClasses();
