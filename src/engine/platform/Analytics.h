#pragma once

#include <string>
#include <utility>
#include <vector>

// Counts what players do. Here nothing is collected.
namespace Analytics {

void Report(const std::string& event, const std::vector<std::pair<std::string, std::string>>& details = {});

}  // namespace Analytics
