/*
 * Declares a flag, kept as a key with a text value.
 */
#pragma once

#include <string>

class Fields;

namespace ServerDatas {

struct UserFlag {
    std::string key, value;
    std::string updated;  // ms since 1970

    void Describe(Fields& field);
};

}  // namespace ServerDatas
