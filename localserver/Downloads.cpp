/*
 * Lists the built files of four content folders once, then describes them to the game in rows and
 * finds them again by address. The lists hold names and paths only. The first request for a
 * version reads the checksums of all files, or takes them from the build cache, and the object
 * keeps them from then on. The addresses handed out are the listed ones plus a version, which Find
 * cuts off again before it compares.
 */
#include "localserver/Downloads.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>

#include "engine/files/BuildCache.h"
#include "engine/files/Crypto.h"
#include "engine/files/Disk.h"
#include "engine/files/Files.h"

namespace Local {

Downloads::Downloads()
    : _languages(List("statics", ".json", "locale/")),
      _dataFiles(List("cdn/data", ".txt", "data/")),
      _bundles(List("cdn/bundles", ".bundle", "assetbundles/aos/")),
      _pictures(List("cdn/pictures", ".png", "pictures/")) {
    // Languages and Find both go by this list, so the file is neither offered nor served.
    std::erase_if(_languages, [](const File& file) { return file.name == "EncryptedStatics"; });
}

std::vector<Downloads::File> Downloads::List(std::string_view folder, std::string_view ending,
                                             std::string_view address) {
    std::vector<File> files;
    for (const std::string& path : Files::ListContent(folder)) {
        if (!path.ends_with(ending)) continue;
        // Takes the folder, its slash and the ending off. "statics/en.json" has 15 characters, so
        // 2 are left from place 8 on: "en", with the address "locale/en".
        const std::string name = path.substr(folder.size() + 1, path.size() - folder.size() - 1 - ending.size());
        files.push_back({name, std::string(address) + name, path});
    }
    return files;
}

// The top bit is dropped so that the number fits a positive int, and 0 becomes 1: 0x80000005 gives
// 5, and 0x80000000 gives 1.
static int VersionOfChecksum(std::uint32_t checksum) { return std::max(1, static_cast<int>(checksum & INT32_MAX)); }

int Downloads::VersionOf(std::string_view bytes) { return VersionOfChecksum(Crypto::Crc32(bytes)); }

// Piece by piece: fresh memory for a whole bundle costs more than reading it.
int Downloads::File::ReadVersion() const {
    std::ifstream file(Files::FindContent(path).value_or(""), std::ios::binary);
    std::string piece(32 * 1024, '\0');
    std::uint32_t checksum = 0;
    // The last piece is usually short: 70000 bytes come as 32768, 32768 and 4464. It sets the
    // end-of-file flag but still counts, and the read after it yields 0 and ends the loop. A file
    // that couldn't be opened yields 0 without that flag, which the check below tells apart from
    // an empty one.
    while (file.read(piece.data(), std::ssize(piece)).gcount() > 0)
        checksum = Crypto::Crc32({piece.data(), size_t(file.gcount())}, checksum);
    if (!file.eof()) throw std::runtime_error(path + " can't be read");
    return VersionOfChecksum(checksum);
}

// To read all files takes a while, so their versions are kept until one of them changes.
Json Downloads::ReadVersions() const {
    std::vector<File> all;
    for (const auto* files : {&_languages, &_dataFiles, &_bundles, &_pictures})
        all.insert(all.end(), files->begin(), files->end());
    std::string stamps;
    // The paths and stamps together are what the cache compares, so a file that is added, removed
    // or changed makes all versions be read anew.
    for (const File& file : all)
        stamps += file.path + " " + Disk::StampOf(Files::FindContent(file.path).value_or("")) + "\n";
    return Json::Parse(BuildCache::Get("downloads", stamps, [&all] {
        Json versions = Json::Object();
        for (const File& file : all) versions.Set(file.path, file.ReadVersion());
        return versions.WriteCompact();
    }));
}

int Downloads::VersionOf(const File& file) const {
    // Filled once for all files. A file that changes later keeps its old version here for as long
    // as this object lives.
    if (!_versions) _versions = ReadVersions();
    return _versions[file.path].AsInt();
}

Json Downloads::Languages() const {
    Json addresses = Json::Object();
    for (const File& file : _languages) addresses.Set(file.name, file.address + ".v" + std::to_string(VersionOf(file)));
    return addresses;
}

Json Downloads::DataRows() const {
    Json rows = Json::Array();
    for (const File& file : _dataFiles) {
        const auto size = Files::Size(Files::FindContent(file.path).value_or("")).value_or(0);
        Json row = Json::Object();
        // Ids count from 1, as the row isn't in the array yet. The size is rounded up: 1024 bytes
        // give 1, and 1025 give 2.
        row.Set("id", rows.Count() + 1).Set("group", file.name).Set("kbytes_size", (size + 1023) / 1024);
        rows.Add(row.Set("url", file.address + ".v" + std::to_string(VersionOf(file))));
    }
    return rows;
}

// The game takes the larger of the two versions, so the built-in one must be 0.
Json Downloads::BundleRows() const {
    Json rows = Json::Array();
    for (const File& file : _bundles) {
        const std::string settingsPath = "cdn/bundles/" + file.name + ".json";
        const Json settings = Json::Parse(Files::ReadContent(settingsPath).value_or(""));
        // One bundle without a proper settings object fails the whole list, so every bundle needs
        // its own .json beside it.
        if (!settings.IsObject()) throw std::runtime_error(settingsPath + " can't be read");

        Json row = Json::Object();
        row.Set("index", rows.Count() + 1).Set("id", file.name).Set("path", file.name).Set("type", "hd,sd");
        row.Set("cdn_version", VersionOf(file)).Set("built_in_version", 0);
        for (const auto& [column, value] : settings.Members()) row.Set(column, value);
        rows.Add(row);
    }
    return rows;
}

// A picture is named "GROUP.LANGUAGE".
Json Downloads::PictureRows() const {
    Json rows = Json::Array();
    for (const File& file : _pictures) {
        // The last dot parts the two, so a group may have dots itself: "a.b.en" is group "a.b" in
        // language "en".
        const size_t dot = file.name.rfind('.');
        Json row = Json::Object();
        row.Set("id", rows.Count() + 1)
            .Set("group", file.name.substr(0, dot))
            .Set("language", file.name.substr(dot + 1));
        rows.Add(row.Set("url", file.address + ".v" + std::to_string(VersionOf(file))));
    }
    return rows;
}

std::optional<std::string> Downloads::Find(std::string_view address) const {
    // "locale/en.v123" becomes "locale/en". What was asked for is only compared with the listed
    // addresses and never used as a path itself.
    const std::string_view wanted = address.substr(0, address.rfind(".v"));
    for (const auto* files : {&_languages, &_dataFiles, &_bundles, &_pictures})
        for (const File& file : *files)
            if (file.address == wanted) return Files::FindContent(file.path);
    return std::nullopt;
}

}  // namespace Local
