#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/values/EnumNames.h"

// Counts what players do. Here the events end in the log, and nothing leaves the machine.
namespace Analytics {

// Whether the device has what this service and the push service need.
enum class EStatus { Available, UnavailableDisabled, UnavailableMissing };
void CheckDependencies(std::function<void(EStatus)> done);  // answers in a later frame
void SetStatus(EStatus status);                             // for tests, until the engine is reset

using Details = std::vector<std::pair<std::string, std::string>>;
void Report(const std::string& event, const Details& details = {});

// The events and details that the service knows by itself.
inline constexpr const char* EventSignUp = "sign_up";
inline constexpr const char* EventLogin = "login";
inline constexpr const char* EventLevelUp = "level_up";
inline constexpr const char* EventTutorialBegin = "tutorial_begin";
inline constexpr const char* EventTutorialComplete = "tutorial_complete";
inline constexpr const char* EventEarnVirtualCurrency = "earn_virtual_currency";
inline constexpr const char* EventSpendVirtualCurrency = "spend_virtual_currency";
inline constexpr const char* ParameterSignUpMethod = "method";
inline constexpr const char* ParameterLevel = "level";
inline constexpr const char* ParameterValue = "value";
inline constexpr const char* ParameterVirtualCurrencyName = "currency_name";
inline constexpr const char* ParameterItemName = "item_name";

constexpr EnumNames NamesOf(EStatus) { return MembersOf<EStatus>(); }

}  // namespace Analytics
