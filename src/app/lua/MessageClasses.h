#pragma once

// The messages and enumerations of the protocol that scripts use.
void RegisterMessageClasses();
