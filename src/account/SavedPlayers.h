#pragma once

#include <string>

// Whether somebody has played from a folder of saves: on its own device, or on one of those in `players/`. What is in
// `servers/` belongs to other game servers.
bool HasSavedPlayers(const std::string& allSaves);
