#include "device/adverts/ADs.h"

#include "core/platform/QorPaymentSettings.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"

static std::string AdvertIdOfMarket(const char* apple, const char* google, const char* mycard, const char* galaxy) {
    const auto read = [](const char* key) { return ExtensionMethod::Get(Statics::Instance().systems, key, ""); };
    using enum QorPaymentSettings::MARKET;
    switch (QorPaymentSettings::Market()) {
        case APPLE: return read(apple);
        case GOOGLE: return read(google);
        case MYCARD: return read(mycard);
        case GALAXY: return read(galaxy);
        default: return "unexpected_platform";
    }
}

std::string ADs::AppId() {
    return AdvertIdOfMarket(ESystem::ADVERTISE_APP_ID_IOS, ESystem::ADVERTISE_APP_ID_AOS,
                            ESystem::ADVERTISE_APP_ID_AOS_MC, ESystem::ADVERTISE_APP_ID_AOS_GL);
}

std::string ADs::AdUnitId_RewardVideo() {
    return AdvertIdOfMarket(ESystem::ADVERTISE_UNIT_ID_IOS, ESystem::ADVERTISE_UNIT_ID_AOS,
                            ESystem::ADVERTISE_UNIT_ID_AOS_MC, ESystem::ADVERTISE_UNIT_ID_AOS_GL);
}

std::string ADs::AdUnitID_Interstitial() {
    return AdvertIdOfMarket(ESystem::INTERSTITIAL_UNIT_ID_IOS, ESystem::INTERSTITIAL_UNIT_ID_AOS,
                            ESystem::INTERSTITIAL_UNIT_ID_AOS_MC, ESystem::INTERSTITIAL_UNIT_ID_AOS_GL);
}

std::string ADs::TestDevice() {
    return ExtensionMethod::Get(Statics::Instance().systems, ESystem::ADVERTISE_TEST_DEVICE, "");
}
