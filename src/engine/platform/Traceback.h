#pragma once

#include <functional>
#include <string>

// The service that collects crashes and knows whose they are. Here what it is told ends in the log.
namespace Traceback {

void Start(const std::string& appKey, bool isTest, std::function<void(bool isSuccess)> done);  // fails without a key
void ChangeUserId(const std::string& userId);
void AddExtraUserId(const std::string& userId);

}  // namespace Traceback
