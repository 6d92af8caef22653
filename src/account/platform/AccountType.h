#pragma once

#include "engine/values/EnumNames.h"

namespace QorParlo::Model {

// The kinds of account of the publishing platform; parlo is its own, with an e-mail address.
enum class AccountType { guest = 0, parlo = 1, facebook = 2, google_plus = 9 };

constexpr EnumNames NamesOf(AccountType) { return MembersBetween<AccountType::guest, AccountType::google_plus>(); }

}  // namespace QorParlo::Model
