#pragma once

// Whether the key of that letter went down in this frame. Never in a client without the developers' console.
bool IsDeveloperKeyPressed(char letter);
