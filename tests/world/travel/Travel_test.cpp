#include "app/LoadingManager.h"
#include "assets/Installed.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/world/Minimap.h"
#include "data/statics/world/WorldmapBanner.h"
#include "engine/Input.h"
#include "engine/files/Crypto.h"
#include "engine/interface/Button.h"
#include "engine/platform/Device.h"
#include "server/PopupNetworkUnavailable.h"
#include "ui/SimpleLoading.h"
#include "ui/rewards/PopupCommonReward.h"
#include "world/hud/Hud.h"
#include "world/touch/WorldTouchController.h"
#include "world/travel/MinimapCell.h"
#include "world/travel/PopupChangeWorld.h"
#include "world/travel/PopupSeasonMove.h"

namespace {

class Travel : public Hud {
protected:
    template <class Popup> void Open(Parameters param = nullptr) {
        PopupManager::Instance().Show<Popup>(param);
        ASSERT_TRUE(Opens<Popup>());
    }
    // The game begins on 5 January 2026.
    static void ListSandbar(const std::string& start, const std::string& end) {
        auto world = std::make_shared<ServerStatics::Minimap>(*Statics::Instance().minimap.Get(2));
        world->id = 3;
        world->type = 2;
        world->world_id = "summer_19";
        world->start = start + " 00:00:00";
        world->end = end + " 00:00:00";
        Statics::Instance().minimap.Set(3, world);
        InstallDataFile("summer_tiled", Crypto::ToBase64(Json::Array().Add("no map").ToBinary()));
    }
    static void SetHurdle(int stage) {
        Statics::Instance().systems.Set("skin_event_hurdle_level", std::make_shared<ServerStatics::Systems>(
                                                                       ServerStatics::Systems{"", Text::From(stage)}));
    }
    static bool CardShows(const std::string& mark) {
        return Control("summer_19")->transform->Find(mark)->gameObject->IsActive();
    }
    void TapControl(const std::string& name) {
        Wait(0.6);
        TapOn(*Control(name)->transform);
        Frames(3);
    }
    static bool Rides() { return LoadingManager::Instance().IsShowing(); }
};

TEST_F(Travel, AnEventsCardTellsWhetherItsWorldIsOpen) {
    const struct {
        const char *start, *end;
        int hurdle;
        const char* mark;
        bool canEnter;
    } CASES[] = {
        {"2026-01-01", "2026-01-08", 1, "OBJ_remainTime", true},
        {"2026-01-01", "2026-01-08", 2, "IMG_comingsoon", false},
        {"2026-02-01", "2026-02-08", 1, "IMG_comingsoon", false},
        {"2025-12-01", "2025-12-08", 1, "OBJ_closed", false},
    };
    ShowMap();
    Open<PopupChangeWorld>();
    Picture("worlds");
    EXPECT_FALSE(Control("world_1")->GetComponent<Button>()->interactable);
    for (const auto& event : CASES) {
        TapControl("BTN_close");
        ASSERT_TRUE(WaitUntil([] { return !Top(); }, 2));
        ListSandbar(event.start, event.end);
        SetHurdle(event.hurdle);
        Open<PopupChangeWorld>();
        Picture(event.mark);
        for (const std::string mark : {"OBJ_remainTime", "IMG_comingsoon", "OBJ_closed"})
            EXPECT_EQ(CardShows(mark), mark == event.mark) << event.start << " " << mark;
        EXPECT_EQ(MinimapCell::CanEnter("summer_19"), event.canEnter);
        if (!event.canEnter) TapControl("summer_19");
        EXPECT_FALSE(Rides());
    }
    TapControl("world_2");
    EXPECT_TRUE(Rides());
}

TEST_F(Travel, TheTutorialHoldsThePlayerOnlyWhileItsCardLeadsSomewhere) {
    const Parameters tutorial{{PopupChangeWorld::EParam::tuto_target, std::string("summer_19")}};
    ShowMap("ko");
    Open<PopupChangeWorld>(tutorial);  // it isn't listed
    TapControl("BTN_close");
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 2));

    ListSandbar("2026-01-01", "2026-01-08");
    SetHurdle(1);
    Open<PopupChangeWorld>(tutorial);
    EXPECT_EQ(Model().reservationBanner, ServerStatics::EWorldBannerId::BANNER_ID_SUMMER_19);
    Picture("tutorial");
    TapControl("BTN_close");
    TapControl("world_2");
    Input::PressKey(EKey::BACK);
    Wait(1);
    EXPECT_TRUE(Cast<PopupChangeWorld>(Top()));
    EXPECT_FALSE(Rides());
    TapControl("summer_19");
    EXPECT_TRUE(Rides());
}

TEST_F(Travel, TheFirstRideLocksNothingOfflineAndBeginsWithAFarewellOnline) {
    ShowMap();
    InstallScripts({{"pc_idle_script", "wait(9)"}, {"season_move_tutorial", "wait(2)"}});
    Open<PopupSeasonMove>();
    Picture("season_move");
    Device::SetNetworkStatus("NOT_CONNECTED");
    TapControl("BTN_yes");
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    EXPECT_FALSE(SimpleLoading::IsShowing());
    Device::SetNetworkStatus("WIFI");
    Top()->Close();
    ASSERT_TRUE(Opens<PopupSeasonMove>());

    TapControl("BTN_yes");
    Wait(1);
    EXPECT_FALSE(Rides());
    EXPECT_FALSE(WorldTouchController::Instance()->TouchEnable());
    EXPECT_TRUE(WaitUntil(Rides, 3));
    EXPECT_TRUE(UserFlagExtension::SEASON2_TUTORIAL.Get());
}

TEST_F(Travel, TheRewardPopupNamesUpToFourRewards) {
    const std::pair<std::string, const char*> CASES[] = {
        {"1:0:1000", "Coins x1,000"},
        {"1:0:5,5:0:3,3:3011:2,3:3001:1", "Coins x5, Hearts x3,\nHammer x2 and Rolling Pins x1"},
        {"1:0:1,1:0:2,1:0:3,1:0:4,1:0:5", "Later"},
    };
    ShowMap();
    for (const auto& [items, sentence] : CASES) {
        Open<PopupCommonReward>({{"item_ids", items}, {"text", std::string("BT_LATER")}});
        Picture("reward" + Text::From(int(items.size())));
        EXPECT_EQ(Shown(), sentence);
        CloseAlert();
    }
}

}  // namespace
