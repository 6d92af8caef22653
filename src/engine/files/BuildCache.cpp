/*
 * Keeps a result in a file named after the running program, headed by a line with the input's MD5
 * and the program's modification time. A matching line lets the rest be returned without calling
 * `make`.
 */
#include "engine/files/BuildCache.h"

#include <unistd.h>

#include <filesystem>

#include "engine/files/Crypto.h"
#include "engine/files/Files.h"

std::string BuildCache::Get(std::string_view name, std::string_view input, const std::function<std::string()>& make) {
    std::error_code failed;
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", failed);
    const auto built = std::filesystem::last_write_time(program, failed);
    // One test covers both calls: a failed read_symlink leaves an empty path, for which
    // last_write_time fails too.
    if (failed) return make();

    const std::string path = program.string() + "." + std::string(name);
    // The line break closes the stamp, so a longer time that begins with the same digits can't
    // match.
    const std::string stamp = Crypto::Md5Hex(input) + " " + std::to_string(built.time_since_epoch().count()) + "\n";
    if (const auto kept = Files::Read(path); kept && kept->starts_with(stamp)) return kept->substr(stamp.size());

    const std::string result = make();
    const std::string own = path + "." + std::to_string(getpid());  // several runs may be at it together
    if (!result.empty() && Files::Write(own, stamp + result)) Files::Move(own, path);
    return result;
}
