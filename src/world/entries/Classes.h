#pragma once

void RegisterWorldEntryClasses();
