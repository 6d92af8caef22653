#pragma once

#include "engine/values/EnumNames.h"

namespace QorParlo::Model {

// The kinds of account of the publishing platform; parlo is its own, with an e-mail address.
enum class AccountType { guest = 0, parlo = 1, facebook = 2, google_plus = 9 };

inline constexpr EnumName ACCOUNT_TYPE_NAMES[] = {
    {"guest", AccountType::guest},
    {"parlo", AccountType::parlo},
    {"facebook", AccountType::facebook},
    {"google_plus", AccountType::google_plus},
};
constexpr EnumNames NamesOf(AccountType) { return ACCOUNT_TYPE_NAMES; }

}  // namespace QorParlo::Model
