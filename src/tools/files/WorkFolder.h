#pragma once

#include <string>
#include <string_view>

// What the developers' tools may change: files of this project, and what the game itself has saved. Anything else on
// the machine can be looked at, but a wrong click doesn't spoil it.
namespace WorkFolder {

std::string Path();  // of the project, without a "/" at the end
bool Holds(const std::string& path);

// False, and an error in the log, for a file outside or one that can't be written.
bool Write(const std::string& path, std::string_view text);

}  // namespace WorkFolder
