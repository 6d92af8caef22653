#pragma once

#include <string>
#include <string_view>

class Fields;

namespace ServerStatics {

// A bundle on the content network. Several rows may have the same id, for clients of different versions.
struct AssetbundleUrl {
    int index = 0;
    std::string id;  // by which the game asks for it: "pictures"
    int cdn_version = 0;
    int built_in_version = 0;  // of the copy that comes with the game; 0 for none
    std::string type;          // the texture sizes that it serves: "hd,sd"
    std::string market, min_version, max_version, inc_country, dec_country;
    int order = 0;  // above 0: its place among the downloads at the start

    std::string path() const;  // with the newer of the two versions: "bundles/pictures.v5"
    bool CheckBuiltIn() const { return built_in_version >= cdn_version; }
    bool CheckEnabled(std::string_view textureSize) const;

    int GetKey() const { return index; }
    void Describe(Fields& field);

private:
    std::string _path;  // without the version
};

}  // namespace ServerStatics
