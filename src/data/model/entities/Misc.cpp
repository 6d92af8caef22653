/*
 * Turns Unix times into DateTime and wraps the file functions so that a failed read or write
 * becomes an exception instead of a result to check.
 */
#include "data/model/entities/Misc.h"

#include <cmath>
#include <ios>

#include "engine/files/Files.h"
#include "engine/values/Numbers.h"

namespace GameService {

// The fraction is counted apart: today's time in ticks has more digits than a double holds.
DateTime Misc::GetTimeFromUnixTimeStamp(double unixTimeStamp) {
    // 1500.25 splits into 1500 whole ms and 0.25, which becomes a quarter of
    // TICKS_PER_MILLISECOND. For negative times modf makes both parts negative, so the sum still
    // holds.
    double whole = 0;
    const double fraction = std::modf(unixTimeStamp, &whole);
    const int ticks = Numbers::RoundToInt(fraction * TimeSpan::TICKS_PER_MILLISECOND);
    return DateTime::FromUnixMilliseconds(whole).AddTicks(ticks);
}

std::string Misc::Now() { return DateTime::Now().ToText(); }

void Misc::FileWriteAllText(const std::string& path, std::string_view contents) {
    const size_t slash = path.rfind('/');
    // A path without a slash names no folder, so there is nothing to look for. Otherwise the
    // folder is checked with its slash: "a/b.txt" asks for "a/".
    const bool hasFolder = slash == std::string::npos || Files::FolderExists(path.substr(0, slash + 1));
    if (!hasFolder || !Files::Write(path, contents)) throw std::ios_base::failure("Can't write " + path);
}

std::string Misc::FileReadAllText(const std::string& path) {
    if (auto contents = Files::Read(path)) return std::move(*contents);
    throw std::ios_base::failure("Can't read " + path);
}

}  // namespace GameService
