#pragma once

#include "engine/values/EnumNames.h"

// The store that this build is sold in, from content/settings/PaymentSettings.json.
class QorPaymentSettings {
public:
    enum class MARKET { APPLE, GOOGLE, ONE_STORE, MYCARD, GALAXY };
    enum class REGION { GLOBAL, EU };

    static MARKET Market();
    static REGION BuildGroup();
    static bool IsEuropeanEdition() { return BuildGroup() == REGION::EU; }
    static bool IS_DEBUG();  // payments of the store's test mode

    static void SetMarket(MARKET market);  // for tests, until the engine is reset
};

inline constexpr EnumName MARKET_NAMES[] = {
    {"APPLE", QorPaymentSettings::MARKET::APPLE},         {"GOOGLE", QorPaymentSettings::MARKET::GOOGLE},
    {"ONE_STORE", QorPaymentSettings::MARKET::ONE_STORE}, {"MYCARD", QorPaymentSettings::MARKET::MYCARD},
    {"GALAXY", QorPaymentSettings::MARKET::GALAXY},
};
constexpr EnumNames NamesOf(QorPaymentSettings::MARKET) { return MARKET_NAMES; }

inline constexpr EnumName REGION_NAMES[] = {
    {"GLOBAL", QorPaymentSettings::REGION::GLOBAL},
    {"EU", QorPaymentSettings::REGION::EU},
};
constexpr EnumNames NamesOf(QorPaymentSettings::REGION) { return REGION_NAMES; }
