#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A setting of the question for the player's age.
struct AgeGate {
    std::string key;    // "MAX_AGE"
    std::string value;  // a number or a text key

    const std::string& GetKey() const { return key; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
