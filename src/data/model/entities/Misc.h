#pragma once

#include <string>
#include <string_view>

#include "engine/values/DateTime.h"

// Times and files for entities.
namespace GameService::Misc {

// From ms since 1970, to the nearest tick. What lies beyond the calendar becomes its first or last moment.
DateTime GetTimeFromUnixTimeStamp(double unixTimeStamp);
std::string Now();  // of the device, in its zone: "2024-01-31 13:05:09"

// Both throw std::ios_base::failure: for a missing file or folder, or without access.
void FileWriteAllText(const std::string& path, std::string_view contents);
std::string FileReadAllText(const std::string& path);

}  // namespace GameService::Misc
