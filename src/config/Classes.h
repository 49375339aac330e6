#pragma once

// Makes the loader, the lookups and the rows of all game tables ("CF_HeadBox.DataEntry" and so on) known to
// scripts.
void RegisterConfigClasses();
