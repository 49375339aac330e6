#pragma once

// Makes the loader and the rows of all game tables ("CF_HeadBox.DataEntry" and so on) known to
// scripts.
void RegisterConfigClasses();
