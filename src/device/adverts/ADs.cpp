/*
 * Picks the advert service's ids that fit the market of this build. An AdvertId groups one setting
 * per market, and the public methods read the fitting one at each call.
 */
#include "device/adverts/ADs.h"

#include "core/platform/QorPaymentSettings.h"
#include "data/statics/Setting.h"

namespace {

// Holds the settings themselves, not their values, so the tables below can be constants. They are
// filled by position: apple, google, mycard, galaxy.
struct AdvertId {
    Setting<const char*> apple, google, mycard, galaxy;

    std::string OfMarket() const {
        using enum QorPaymentSettings::MARKET;
        // For MYCARD, VIDEO_ID gives the value of "advertise_unit_id_aos_mc". Another market gets
        // a text that is no id; ADsWrapper::EnableSystem answers false for those.
        switch (QorPaymentSettings::Market()) {
            case APPLE: return apple();
            case GOOGLE: return google();
            case MYCARD: return mycard();
            case GALAXY: return galaxy();
            default: return "unexpected_platform";
        }
    }
};

// The game's account with the advert service
constexpr AdvertId APP_ID{Setting{"advertise_app_id_ios", ""}, Setting{"advertise_app_id_aos", ""},
                          Setting{"advertise_app_id_aos_mc", ""}, Setting{"advertise_app_id_aos_gl", ""}};
// The place of the videos that pay
constexpr AdvertId VIDEO_ID{Setting{"advertise_unit_id_ios", ""}, Setting{"advertise_unit_id_aos", ""},
                            Setting{"advertise_unit_id_aos_mc", ""}, Setting{"advertise_unit_id_aos_gl", ""}};
// The place of the adverts between two screens
constexpr AdvertId INTERSTITIAL_ID{Setting{"interstitial_unit_id_ios", ""}, Setting{"interstitial_unit_id_aos", ""},
                                   Setting{"interstitial_unit_id_aos_mc", ""},
                                   Setting{"interstitial_unit_id_aos_gl", ""}};

}  // namespace

std::string ADs::AppId() { return APP_ID.OfMarket(); }
std::string ADs::AdUnitId_RewardVideo() { return VIDEO_ID.OfMarket(); }
std::string ADs::AdUnitID_Interstitial() { return INTERSTITIAL_ID.OfMarket(); }

static constexpr Setting ADVERTISE_TEST_DEVICE{"advertise_test_device", ""};  // the devices that see test adverts

std::string ADs::TestDevice() { return ADVERTISE_TEST_DEVICE(); }
