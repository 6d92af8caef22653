#pragma once

#include <string>
#include <string_view>
#include <vector>

// A file of the content as people write it: a line is some words, and the lines indented below it belong to it.
//
//   state explode1 0.4                    # what follows a # is a comment
//       Picture scale 0:1 0.4:0
//       at 0.1 Say "two words"
struct Outline {
    std::vector<std::string> words;
    std::vector<Outline> below;
    int number = 0;  // of the line in its file

    static Outline Read(std::string_view text);  // returns a root without words, whose children are the top lines

    const std::string& Word(size_t index) const;  // "" when the line is shorter
};
