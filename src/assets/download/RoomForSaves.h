#pragma once

#include <cstdint>

// Downloads leave some of the disk free: once it is full, the player's progress can't be written either.
namespace RoomForSaves {

// Whether so many bytes may be stored. While the player waits for them, less has to be left.
bool IsLeftBeside(std::uint64_t bytes, bool isAwaited);

}  // namespace RoomForSaves
