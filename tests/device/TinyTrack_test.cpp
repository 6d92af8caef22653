/*
 * Checks that footprints are posted only while the systems table switches them on, and that they
 * arrive in the order they were sent.
 */
#include "device/TinyTrack.h"

#include "account/QorVXP.h"
#include "engine/platform/Device.h"
#include "server/ScriptedServer.h"

namespace {

using TinyTrackTest = ScriptedServer;

TEST_F(TinyTrackTest, FootprintsGoInOrderWhileItIsSwitchedOn) {
    // Doubled braces come out of Text::Format as single ones, which leaves {0} and {1} for the
    // switch and the address.
    const auto set = [this](int isOn) {
        Rows("systems", Text::Format(R"({{"key": "foot_print_active_aos", "value": "{0}"}},
            {{"key": "foot_print_url_aos", "value": "{1}"}})",
                                     isOn, peer.Address("/steps")));
    };
    set(0);
    TinyTrack::Instance().SendTinyTrack(TinyTrack::FootType::Initialize, 1);
    Wait(0.5);

    set(1);
    QorVXP::SetVX_COUNTRY_ISO("KR");
    // The first post is answered with 500, yet the second follows and nothing is sent again, so
    // exactly two arrive. The first carries number 9, not the 1 from the time when it was switched
    // off.
    LineUp({Reply("", "", 500)});
    TinyTrack::Instance().SendTinyTrack(TinyTrack::FootType::Initialize, 9);
    TinyTrack::Instance().SendTinyTrack(TinyTrack::FootType::Purchase, 2);
    Wait(0.5);
    ASSERT_EQ(Paths(), "/steps /steps ");
    EXPECT_EQ(BodyOf(peer.Requests()[0]),
              Text::Format(R"({{"gid":"hvngb", "did":"{0}", "sid":"1", "sno":"9", "cc":"kr", "cv":"{1}", "os":"a"}})",
                           Device::UniqueId(), QorBuildSettings::CLIENT_VERSION()));
    EXPECT_EQ(Json::Parse(BodyOf(peer.Requests()[1]))["sid"].AsInt(), 2);
}

}  // namespace
