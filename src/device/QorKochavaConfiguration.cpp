/*
 * The first instance to awake picks the id for the build's market and region, starts the
 * attribution with it and stays alive across scenes. Later instances find _singleton set and
 * destroy themselves.
 */
#include "device/QorKochavaConfiguration.h"

#include "core/platform/QorBuildSettings.h"
#include "engine/Log.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(QorKochavaConfiguration);

void QorKochavaConfiguration::Describe(Fields& field) {
    FIELDS(field, appGUID_iOS, appGUID_iOS_EU, appGUID_Android, appGUID_Android_EU, appGUID_Android_Mycard,
           appGUID_Android_Galuxy, appGUID_Android_Galuxy_EU, kochavaPartnerName, requestAttributionCallback,
           appAdLimitTracking);
}

std::string QorKochavaConfiguration::GetAppId(QorPaymentSettings::MARKET market,
                                              QorPaymentSettings::REGION region) const {
    if (appGUID_Android.empty()) return {};
    const bool isEurope = region == QorPaymentSettings::REGION::EU;
    switch (market) {
        // This market has one id for both regions, so isEurope plays no part.
        case QorPaymentSettings::MARKET::MYCARD: return appGUID_Android_Mycard;
        case QorPaymentSettings::MARKET::GALAXY: return isEurope ? appGUID_Android_Galuxy_EU : appGUID_Android_Galuxy;
        default: return isEurope ? appGUID_Android_EU : appGUID_Android;
    }
}

void QorKochavaConfiguration::Awake() {
    // This must come before everything else in Awake, or returning to the scene would start the
    // attribution a second time.
    if (_singleton) {
        Log::Info("ALREADY INITIALIZED KOCHAVA - Kochava can only be initialized once.");
        return GameObject::Destroy(Ref<GameObject>(gameObject));
    }
    gameObject->name = "QorKochavaConfiguration";
    // The object has to outlive its scene, so that _singleton still refers to it when another copy
    // awakes.
    gameObject->KeepAcrossScenes();
    _singleton = this;

    const std::string appId = GetAppId(QorPaymentSettings::Market(), QorPaymentSettings::BuildGroup());
    if (appId.empty()) Log::Error("platformAppGUID is invalid");
    // Players' builds log errors only. The level is passed to Start, so it must be set before.
    _logLevel = QorBuildSettings::IsService() ? Attribution::ELogLevel::ERROR : Attribution::ELogLevel::WARN;
    Attribution::Start({appId, kochavaPartnerName, _logLevel, requestAttributionCallback, appAdLimitTracking});
}
