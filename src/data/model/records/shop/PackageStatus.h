#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// How often the player has bought an ItemPackage, and when last.
struct PackageStatus {
    std::string package_id, cnt, tm;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
