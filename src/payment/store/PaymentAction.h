#pragma once

#include "engine/values/EnumNames.h"

// What the store's plugin is asked to do. Calls and answers carry its name.
enum class PaymentAction {
    UNKNOWN,
    INITIALIZE,
    PURCHASE,
    CHECK_UNFINISHED_PAYMENT,
    CLEAR_HISTORY,
    CLEAR_HISTORY_ALL,
    GET_PRODUCT_INFO,
    PAYMENT_RESTORE,
    REQUEST_REVIEW,
    SET_TEST_SERVER,
};

constexpr EnumNames NamesOf(PaymentAction) { return MembersOf<PaymentAction>(); }
