#pragma once

#include <string>

namespace UnseenRewards {

// For a device whose log is dropped, since the player has played on elsewhere: the list as it was before that log, and
// as it is here now. Gives it with what the server has paid since, and without what goes with the log.
std::string WithoutLog(const std::string& before, const std::string& here, const std::string& log);

}  // namespace UnseenRewards
