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

inline constexpr EnumName PAYMENT_ACTION_NAMES[] = {
    {"UNKNOWN", PaymentAction::UNKNOWN},
    {"INITIALIZE", PaymentAction::INITIALIZE},
    {"PURCHASE", PaymentAction::PURCHASE},
    {"CHECK_UNFINISHED_PAYMENT", PaymentAction::CHECK_UNFINISHED_PAYMENT},
    {"CLEAR_HISTORY", PaymentAction::CLEAR_HISTORY},
    {"CLEAR_HISTORY_ALL", PaymentAction::CLEAR_HISTORY_ALL},
    {"GET_PRODUCT_INFO", PaymentAction::GET_PRODUCT_INFO},
    {"PAYMENT_RESTORE", PaymentAction::PAYMENT_RESTORE},
    {"REQUEST_REVIEW", PaymentAction::REQUEST_REVIEW},
    {"SET_TEST_SERVER", PaymentAction::SET_TEST_SERVER},
};
constexpr EnumNames NamesOf(PaymentAction) { return PAYMENT_ACTION_NAMES; }
