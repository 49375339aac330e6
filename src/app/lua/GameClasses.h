#pragma once

namespace engine {
class Lua;
}

// Makes all classes of the engine and of the client known by name. Before the first scene.
void RegisterGameClasses();

// Gives the scripts the classes whose descriptions say Scriptable.
void ExposeClasses(engine::Lua& lua);
