#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A setting of the teams. TeamSystemHelper reads them, each with the value that counts while the server gives none.
struct Team {
    std::string key, value;

    const std::string& GetKey() const { return key; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
