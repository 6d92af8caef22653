#include "engine/platform/Analytics.h"

void Analytics::Report(const std::string&, const std::vector<std::pair<std::string, std::string>>&) {}
