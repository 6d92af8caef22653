/*
 * Reads the payment settings from a resource on first use and answers each later question from
 * that one copy.
 */
#include "device/QorPaymentSettings.h"

#include "engine/files/Resources.h"
#include "engine/values/FieldsJson.h"

namespace {

struct PaymentSettings {
    QorPaymentSettings::MARKET market = QorPaymentSettings::MARKET::APPLE;
    QorPaymentSettings::REGION buildGroup = QorPaymentSettings::REGION::GLOBAL;
    bool isDebugMode = false;

    void Describe(Fields& field) {
        // The texts are the keys in the settings file, so renaming one means changing the file
        // too.
        field("market", market);
        field("buildGroup", buildGroup);
        field("isDebugMode", isDebugMode);
    }
};

const PaymentSettings& Payment() {
    // A local static is filled once, even with several threads asking, so a changed file takes
    // effect after a restart.
    static const PaymentSettings settings = [] {
        PaymentSettings read;
        FromJson(Json::Parse(Resources::Text("settings/PaymentSettings")), read);
        return read;
    }();
    return settings;
}

}  // namespace

QorPaymentSettings::MARKET QorPaymentSettings::Market() { return Payment().market; }
QorPaymentSettings::REGION QorPaymentSettings::BuildGroup() { return Payment().buildGroup; }
bool QorPaymentSettings::IS_DEBUG() { return Payment().isDebugMode; }
