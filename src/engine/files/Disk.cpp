/*
 * Asks the file system about files and folders by stat and statvfs, unless a pretended amount of
 * free space is set.
 */
#include "engine/files/Disk.h"

#include <sys/stat.h>
#include <sys/statvfs.h>

#include "engine/SingleValue.h"
#include "engine/values/Text.h"

static SingleValue<std::optional<std::uint64_t>> pretendedSpace;

std::string Disk::StampOf(const std::string& path) {
    struct stat file {};
    if (stat(path.c_str(), &file) != 0 || !S_ISREG(file.st_mode)) return "";
    // The inode tells a file renamed into place from the old one, even when size and time agree.
    return Text::Format("{0}-{1}-{2}.{3}", file.st_size, file.st_ino, file.st_mtim.tv_sec, file.st_mtim.tv_nsec);
}

void Disk::PretendFreeSpace(std::optional<std::uint64_t> bytes) { pretendedSpace = bytes; }

std::uint64_t Disk::FreeSpace(const std::string& folder) {
    if (const std::optional<std::uint64_t> bytes = pretendedSpace) return *bytes;
    struct statvfs disk {};
    if (statvfs(folder.c_str(), &disk) != 0) return UINT64_MAX;  // the writing itself will tell
    // 1000 blocks of 4096 bytes give 4096000.
    return std::uint64_t(disk.f_bavail) * disk.f_frsize;
}
