#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "core/platform/QorPaymentSettings.h"
#include "engine/platform/Attribution.h"

// Starts the install attribution, once in the life of the program. It stands in a scene, with the ids that the service
// gave to each edition of the game.
class QorKochavaConfiguration : public QORBehaviour {
public:
    std::string appGUID_iOS, appGUID_iOS_EU;
    std::string appGUID_Android, appGUID_Android_EU;
    std::string appGUID_Android_Mycard;
    std::string appGUID_Android_Galuxy, appGUID_Android_Galuxy_EU;
    std::string kochavaPartnerName;
    bool requestAttributionCallback = false;
    bool appAdLimitTracking = false;

    // "" without an id for the usual store.
    std::string GetAppId(QorPaymentSettings::MARKET market, QorPaymentSettings::REGION region) const;
    Attribution::ELogLevel LogLevel() const { return _logLevel; }

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    Attribution::ELogLevel _logLevel = Attribution::ELogLevel::DEBUG;
    static inline Ref<QorKochavaConfiguration> _singleton;
};
