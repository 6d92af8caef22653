#pragma once

// The last part of the version that SDL tells the game.
inline unsigned char sdlPatch = 0;
