#pragma once

#include <string>
#include <string_view>

// The pass phrases of this game's files and messages, from the settings of the build. They never get into the log.
namespace KeySettings {

std::string Get(std::string_view name);  // "LOCAL_DATA"

}
