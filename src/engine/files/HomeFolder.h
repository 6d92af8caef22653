#pragma once

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>
#include <string>

#include "engine/files/Files.h"

namespace Files {

// The player's own folder, also for a game that was started without the variable.
inline std::string HomeFolder() {
    if (const char* given = std::getenv("HOME"); given && given[0] == '/') return given;
    const passwd* user = getpwuid(getuid());
    return user && FolderExists(user->pw_dir) ? user->pw_dir : "/tmp";
}

}  // namespace Files
