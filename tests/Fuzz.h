#pragma once

#include <functional>
#include <string>
#include <vector>

// Gives damaged copies of good inputs to a reader that has to bear anything. The reader tells whether it took one;
// those are damaged further. It checks with EXPECT, and the first input that fails or crashes is shown as Base64.
//
// ./test does this for a second. For as long as one likes:
//
//   FUZZ_SECONDS=3600 build/test/tests --gtest_filter='*Fuzz*'
void Fuzz(std::vector<std::string> samples, const std::function<bool(const std::string& input)>& read);
