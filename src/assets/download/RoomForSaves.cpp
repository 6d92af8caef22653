/*
 * Compares the free space on the save folder's disk with the download's size plus a reserve: 1 MiB
 * while the player waits, otherwise 8 MiB.
 */
#include "assets/download/RoomForSaves.h"

#include "engine/files/Disk.h"
#include "engine/files/Files.h"

bool RoomForSaves::IsLeftBeside(std::uint64_t bytes, bool isAwaited) {
    constexpr std::uint64_t LEFT_IN_BACKGROUND = 8 << 20, LEFT_WHEN_PLAYER_WAITS = 1 << 20;
    return Disk::FreeSpace(Files::SaveFolder()) >= bytes + (isAwaited ? LEFT_WHEN_PLAYER_WAITS : LEFT_IN_BACKGROUND);
}
