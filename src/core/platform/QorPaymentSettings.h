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

constexpr EnumNames NamesOf(QorPaymentSettings::MARKET) { return MembersOf<QorPaymentSettings::MARKET>(); }

constexpr EnumNames NamesOf(QorPaymentSettings::REGION) { return MembersOf<QorPaymentSettings::REGION>(); }
