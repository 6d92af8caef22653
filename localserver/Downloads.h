#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Json.h"

namespace Local {

// What stands in for the content network: the language files, data files, bundles and pictures that the build made, and
// the rows that tell the game of them. An address is relative and ends in ".v" and the file's version, because the game
// names its copy after it.
class Downloads {
public:
    Downloads();  // only lists the files; they are read when somebody asks

    Json Languages() const;    // {"en": "locale/en.v123"}
    Json DataRows() const;     // of "data_url"
    Json BundleRows() const;   // of "assetbundle_url"
    Json PictureRows() const;  // of "web_image_url"

    // The full path of the current file, whatever version the address names. None for what isn't listed.
    std::optional<std::string> Find(std::string_view address) const;

    static int VersionOf(std::string_view bytes);  // 31 bits of their hash, never 0

private:
    struct File {
        std::string name;     // "en", "sound", "pictures"
        std::string address;  // without the version
        std::string path;     // below the content folder

        int ReadVersion() const;
    };

    static std::vector<File> List(std::string_view folder, std::string_view ending, std::string_view address);

    int VersionOf(const File& file) const;
    Json ReadVersions() const;

    std::vector<File> _languages, _dataFiles, _bundles, _pictures;
    mutable Json _versions;  // by path, read when somebody asks
};

}  // namespace Local
