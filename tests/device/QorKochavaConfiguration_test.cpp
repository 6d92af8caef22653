/*
 * Checks which id is chosen for a market and region, and that a second component does not survive
 * beside the first.
 */
#include "device/QorKochavaConfiguration.h"

#include "Headless.h"

namespace {

class InstallAttribution : public Headless {};

TEST_F(InstallAttribution, StartsOnceWithTheIdOfTheEdition) {
    using enum QorPaymentSettings::MARKET;
    using enum QorPaymentSettings::REGION;
    Ref<QorKochavaConfiguration> first;
    GameObject::Assemble("ids", nullptr, [&](GameObject& object) {
        first = object.AddComponent<QorKochavaConfiguration>();
        first->appGUID_Android = "cook-world";
        first->appGUID_Android_EU = "cook-eu";
        first->appGUID_Android_Mycard = "cook-card";
        first->appGUID_Android_Galuxy_EU = "cook-galaxy-eu";
    });
    // ONE_STORE falls back on the general Android id, while MYCARD uses its own id even in the EU,
    // where GOOGLE gets the regional one.
    EXPECT_EQ(first->GetAppId(ONE_STORE, GLOBAL), "cook-world");
    EXPECT_EQ(first->GetAppId(GOOGLE, EU), "cook-eu");
    EXPECT_EQ(first->GetAppId(MYCARD, EU), "cook-card");
    EXPECT_EQ(first->GetAppId(GALAXY, EU), "cook-galaxy-eu");

    auto second = GameObject::Create("again")->AddComponent<QorKochavaConfiguration>();
    EXPECT_FALSE(second);
    EXPECT_TRUE(first);
    // For MYCARD in GLOBAL the emptied general id gives an empty result, although
    // appGUID_Android_Mycard is still set.
    first->appGUID_Android.clear();
    EXPECT_EQ(first->GetAppId(MYCARD, GLOBAL), "");
}

}  // namespace
