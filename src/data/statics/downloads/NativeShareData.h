#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// Where the moving pictures that players share are uploaded.
struct NativeShareData {
    int index = 0;
    std::string deploy, domain;
    int cdn_id = 0;  // as in CountryCode

    int GetKey() const { return index; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
