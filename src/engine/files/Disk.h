#pragma once

#include <cstdint>
#include <optional>
#include <string>

// What the disk tells about a file or folder without reading it.
namespace Disk {

std::string StampOf(const std::string& path);  // another one whenever the file has been written; "" without a file
std::uint64_t FreeSpace(const std::string& folder);         // bytes that can still be written there
void PretendFreeSpace(std::optional<std::uint64_t> bytes);  // whatever the disk tells, until Engine::Reset

}  // namespace Disk
