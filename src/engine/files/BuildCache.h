#pragma once

#include <functional>
#include <string>
#include <string_view>

// Keeps a slow result in a file beside the program, until the input changes or the program is built anew.
namespace BuildCache {

// An empty result of `make` is not kept.
std::string Get(std::string_view name, std::string_view input, const std::function<std::string()>& make);

}  // namespace BuildCache
