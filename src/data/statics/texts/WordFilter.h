#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A word that players may not write. There is a hard list and a soft one.
struct WordFilter {
    int id = 0;
    std::string word;
    int check_name = 0;     // 1: not in names
    int check_content = 0;  // 1: not in the chat and other free texts

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

struct HardWordFilter : WordFilter {};
struct SoftWordFilter : WordFilter {};

}  // namespace ServerStatics
