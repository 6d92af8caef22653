#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/platform/ParloSDK.h"
#include "tools/journey/Sight.h"
#include "world/OnTheMap.h"

namespace {

using CommunityBanner = OnTheMap;

TEST_F(CommunityBanner, LeadsToThePlatformAndLeavesWithIt) {
    ServeEvents(R"([{"id": 100, "event_id": 100, "subevent_id": 1}])");
    Arrive();
    const auto banner = [] { return Sight::Find(Sight::Buttons(), "CommunityBanner"); };
    ASSERT_TRUE(WaitUntil([&] { return bool(banner()); }, 3)) << Sight::Describe();
    std::vector<ParloSDK::ParloLaunchUI> pages;
    ParloSDK::SetPageViewer([&](ParloSDK::ParloLaunchUI page) { pages.push_back(page); });
    Tap(*banner());
    EXPECT_TRUE(WaitUntil([&] { return pages == std::vector{ParloSDK::ParloLaunchUI::PARLO_COMMUNITY}; }, 2));
    ParloSDK::SetPageViewer({});

    Statics::Instance().systems.Get("parlo_enable_version")->value = "999.0.0";
    EXPECT_TRUE(WaitUntil([&] { return !banner(); }, 3));
}

}  // namespace
