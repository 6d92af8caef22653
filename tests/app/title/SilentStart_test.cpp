#include "FromTitle.h"
#include "core/platform/NetworkHelper.h"
#include "engine/Time.h"
#include "engine/objects/Scene.h"
#include "ui/popup/PopupManager.h"
#include "world/OnTheMap.h"

namespace {

class SilentStart : public OnTheMap, public testing::WithParamInterface<const char*> {};

// The server holds the call, and with it all others.
TEST_P(SilentStart, BringsThePlayerToTheMap) {
    HavePlayed(12, FIRST_MISSION);
    Launch();
    Order(GetParam(), {Fault::HOLD});
    ASSERT_TRUE(WaitUntil(IsLive));
    EXPECT_LE(Time::real, 20);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());

    ReleaseHeld();
    EXPECT_TRUE(WaitUntil([] { return NetworkHelper::IsOnline(); }, 60));
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}
INSTANTIATE_TEST_SUITE_P(Calls, SilentStart, testing::Values("init", "batch", "message/stat"));

}  // namespace
