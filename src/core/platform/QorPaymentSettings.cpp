/*
 * Serves the payment settings from one object that is filled from its JSON text when it is built.
 * The getters read that object on each call and keep no copy, so what SetMarket writes is what
 * Market returns from then on.
 */
#include "core/platform/QorPaymentSettings.h"

#include "engine/Single.h"
#include "engine/files/Resources.h"
#include "engine/values/FieldsJson.h"

namespace {

struct PaymentSettings {
    QorPaymentSettings::MARKET market = QorPaymentSettings::MARKET::APPLE;
    QorPaymentSettings::REGION buildGroup = QorPaymentSettings::REGION::GLOBAL;
    bool isDebugMode = false;

    void Describe(Fields& field) { FIELDS(field, market, buildGroup, isDebugMode); }
};

// Parsing in the constructor means that whoever gets a reference from Payment() finds the fields
// already read.
struct LoadedPaymentSettings : PaymentSettings {
    LoadedPaymentSettings() {
        FromJson<PaymentSettings>(Json::Parse(Resources::Text("settings/PaymentSettings")), *this);
    }
};

PaymentSettings& Payment() { return Single<LoadedPaymentSettings>(); }

}  // namespace

QorPaymentSettings::MARKET QorPaymentSettings::Market() { return Payment().market; }
QorPaymentSettings::REGION QorPaymentSettings::BuildGroup() { return Payment().buildGroup; }
bool QorPaymentSettings::IS_DEBUG() { return Payment().isDebugMode; }
void QorPaymentSettings::SetMarket(MARKET market) { Payment().market = market; }
