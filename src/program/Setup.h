#pragma once

// Makes all classes of the engine and of the client known by name, once, before the first scene.
void RegisterEverything();
