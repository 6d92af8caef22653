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
inline constexpr const char *EventSignUp = "sign_up", *EventLogin = "login", *EventLevelUp = "level_up",
                            *EventTutorialBegin = "tutorial_begin", *EventTutorialComplete = "tutorial_complete",
                            *EventEarnVirtualCurrency = "earn_virtual_currency",
                            *EventSpendVirtualCurrency = "spend_virtual_currency";
inline constexpr const char *ParameterSignUpMethod = "method", *ParameterLevel = "level", *ParameterValue = "value",
                            *ParameterVirtualCurrencyName = "currency_name", *ParameterItemName = "item_name";

inline constexpr EnumName STATUS_NAMES[] = {
    {"Available", EStatus::Available},
    {"UnavailableDisabled", EStatus::UnavailableDisabled},
    {"UnavailableMissing", EStatus::UnavailableMissing},
};
constexpr EnumNames NamesOf(EStatus) { return STATUS_NAMES; }

}  // namespace Analytics
