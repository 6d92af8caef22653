#include <gmock/gmock.h>

#include "data/model/records/UserAttr.h"
#include "data/model/records/world/MissionStat.h"
#include "engine/Input.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "events/EventHelper.h"
#include "shop/PopupCashShopV2.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/hud/Hud.h"
#include "world/hud/StartInGameButtons.h"
#include "world/missions/FinishNowPrice.h"
#include "world/missions/MissionCaption.h"
#include "world/missions/MissionEventManager.h"
#include "world/missions/PopupNormalMissionList.h"
#include "world/missions/PopupNotEnoughNormalJuice.h"
#include "world/missions/PopupTimeMissionInfo.h"
#include "world/missions/TableViewNormalMissionListCell.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/travel/PopupSeasonMove.h"

namespace {

using ServerStatics::Mission;
using testing::ElementsAre;

// The missions of Saffron Quay, with stories that are over in a moment.
class MissionList : public Hud {
protected:
    // All missions before this one are done.
    void ArriveAt(const std::string& nextMission, int stars, const char* language = "en") {
        ShowMap(language);
        std::map<std::string, std::string> stories = {{"pc_idle_script", "wait(9)"}};
        for (const auto& [id, mission] : Statics::Instance().mission)
            for (const std::string& name : mission->ScriptNames) stories[name] = "wait(0.1)";
        InstallScripts(stories);
        for (const auto& [id, mission] : Statics::Instance().mission) {
            if (id == nextMission) break;
            if (mission->world_id == "world_1") Do(*mission);
        }
        for (int star = 0; star < stars; ++star) ClearStage();
    }
    static void Do(const Mission& mission) {
        for (int star = 0; star < mission.star; ++star) ClearStage();
        if (mission.timeMission()) {
            Calls().mission_set({}, mission.id, Json::Object().Set("count", "0"), true);
            Later(TimeSpan::FromSeconds(mission.duration + 1));
            Wait(1.1);
        }
        Calls().mission_clear({}, mission.id, false, true);
    }

    static Ref<PopupNormalMissionList> List() { return PopupManager::Instance().GetPopup<PopupNormalMissionList>(); }
    void OpenList() {
        Wait(0.5);
        TapPart("BTN_mission");
        ASSERT_TRUE(Opens<PopupNormalMissionList>());
    }
    static void AwaitRest() {
        ASSERT_TRUE(WaitUntil([] { return List()->animationDelay == 0; }, 10));
    }
    void OpenListAtRest() {
        OpenList();
        AwaitRest();
        Wait(1);
    }

    static std::vector<Ref<TableViewNormalMissionListCell>> Cells() {  // those in view
        auto cells = List()->gameObject->GetComponentsInChildren<TableViewNormalMissionListCell>();
        std::erase_if(cells, [](auto& cell) { return cell->rectTransfrom().AnchoredPosition().x != 0; });
        return cells;
    }
    static std::vector<std::string> Rows() {
        std::vector<std::string> ids;
        for (const auto& cell : Cells()) ids.push_back(cell->mission().id);
        return ids;
    }
    static Ref<RectTransform> InRow(const std::string& mission, const std::string& name) {
        for (const auto& cell : Cells())
            for (const auto& control : cell->gameObject->GetComponentsInChildren<RectTransform>())
                if (cell->mission().id == mission && control->gameObject->name == name) return control;
        return nullptr;
    }
    static std::string TextOf(Ref<RectTransform> label) { return label ? label->GetComponent<Label>()->GetText() : ""; }

    void Choose(const std::string& mission, const std::string& button) {
        ASSERT_TRUE(InRow(mission, button)) << button;
        TapOn(*InRow(mission, button));
    }
    static void AwaitStory() {
        ASSERT_TRUE(WaitUntil([] { return !Top() && !MissionScriptEventManager::Instance().playingEvent(); }, 10));
        Wait(1);
    }
    void Play(const std::string& mission, const std::string& button = "BTN_missionStart") {
        Choose(mission, button);
        AwaitStory();
    }
    static int Stars() { return Model().user_attr->star; }
    static int Cash() { return Model().user_attr->cash; }
};

TEST_F(MissionList, AMissionIsPaidOnceAndStampedAtTheNextVisit) {
    ArriveAt("AREA01_DOOR", 3);
    OpenListAtRest();
    EXPECT_THAT(Rows(), ElementsAre("AREA01_DOOR"));
    EXPECT_EQ(TextOf(Control("TXT_mission_progress")), "1/10");
    Picture("list");

    Choose("AREA01_DOOR", "BTN_missionStart");
    Wait(0.65);
    Picture("paying");
    Choose("AREA01_DOOR", "BTN_missionStart");
    Input::PressKey(EKey::BACK);
    Frames(2);
    EXPECT_FALSE(List()->IsClosed()) << "the star is in the air";
    EXPECT_EQ(Stars(), 3);
    AwaitStory();
    EXPECT_TRUE(Mission::IsClearedMission("AREA01_DOOR"));
    EXPECT_EQ(Stars(), 2);

    OpenList();
    EXPECT_THAT(Rows(), ElementsAre("AREA01_DOOR"));
    EXPECT_FALSE(InRow("AREA01_DOOR", "BTN_missionStart"));
    EXPECT_EQ(TextOf(Control("TXT_mission_progress")), "1/10");
    Wait(0.85);
    Picture("stamp");
    EXPECT_TRUE(InRow("AREA01_DOOR", "IMG_clear")->GetComponent<Image>()->IsEnabled());
    AwaitRest();
    EXPECT_THAT(Rows(), ElementsAre("AREA01_ROOF"));
    EXPECT_EQ(TextOf(Control("TXT_mission_progress")), "2/10");
    Input::PressKey(EKey::BACK);
    AwaitStory();
    EXPECT_TRUE(MissionEventManager::Instance().PrevCompleteMissionIds().empty());

    OpenList();
    EXPECT_THAT(Rows(), ElementsAre("AREA01_ROOF")) << "it is known now, and there from the start";
}

TEST_F(MissionList, ABrokenStoryPutsItsStarBackOnTheCounter) {
    ArriveAt("AREA01_DOOR", 3);
    InstallScripts({{"pc_idle_script", "wait(9)"}});
    OpenListAtRest();
    Choose("AREA01_DOOR", "BTN_missionStart");
    Wait(1);
    EXPECT_EQ(Digits("Stars/Count"), "2");
    ASSERT_TRUE(WaitUntil([] { return !List(); }, 5));
    CloseAlert();
    EXPECT_EQ(Digits("Stars/Count"), "3");
    OpenListAtRest();
    EXPECT_THAT(Rows(), ElementsAre("AREA01_DOOR"));
    ExpectLog(ELog::ERROR, "[quay_door]");
}

TEST_F(MissionList, TooFewStarsLeadToTheNextStage) {
    ArriveAt("AREA01_TEAROOM", 1, "ko");
    OpenListAtRest();
    Picture("list_ko");
    Choose("AREA01_FOUNTAIN", "BTN_missionStart");
    ASSERT_TRUE(Opens<PopupNotEnoughNormalJuice>());
    Picture("no_stars_ko");
    EXPECT_FALSE(List());
    const auto notice = PopupManager::Instance().GetPopup<PopupNotEnoughNormalJuice>();
    Tell(StartInGameButtons::MessageHand{true});  // as in the first chapter
    TapOn(*Control("BTN_confirm"));
    ASSERT_TRUE(WaitUntil([] { return bool(PopupManager::Instance().GetPopup<PopupInGameStart>()); }));
    EXPECT_TRUE(notice) << "the map would light up between them";
    EXPECT_TRUE(Opens<PopupInGameStart>());
    EXPECT_FALSE(notice);
    EXPECT_FALSE(Part("BTN_stage/Hand")->IsActiveSelf()) << "the player has found the way";
    EXPECT_EQ(Stars(), 1);
}

TEST_F(MissionList, AGroupKeepsItsRowAndAWaitEndsForFree) {
    ArriveAt("AREA01_TEAROOM", 5);
    OpenListAtRest();
    EXPECT_EQ(TextOf(InRow("AREA01_TEAROOM", "TXT_requireTime")), "5m");
    EXPECT_FALSE(InRow("AREA01_TERRACE_1", "CheckInner"));
    Play("AREA01_TEAROOM");
    OpenListAtRest();
    Play("AREA01_TERRACE_1");
    EXPECT_EQ(Stars(), 0);

    OpenListAtRest();
    EXPECT_THAT(Rows(), ElementsAre("AREA01_TEAROOM", "AREA01_FOUNTAIN", "AREA01_TERRACE_2"));
    EXPECT_TRUE(InRow("AREA01_TERRACE_2", "CheckInner"));
    EXPECT_EQ(TextOf(InRow("AREA01_TEAROOM", "TXT_cash")), "90");
    Picture("running");
    Later(TimeSpan::FromSeconds(300));
    Wait(2.1);
    Picture("time_over");
    const int cash = Cash();
    Play("AREA01_TEAROOM", "BTN_complete");
    EXPECT_TRUE(Mission::IsClearedMission("AREA01_TEAROOM"));
    EXPECT_EQ(Cash(), cash);
}

TEST_F(MissionList, CashEndsAWaitAtThePriceThatIsShown) {
    ArriveAt("AREA01_TEAROOM", 3);
    OpenListAtRest();
    Play("AREA01_TEAROOM");
    Later(TimeSpan::FromSeconds(130));
    const int cash = std::exchange(Model().user_attr->cash, 53);
    Wait(1);
    OpenListAtRest();
    EXPECT_EQ(TextOf(InRow("AREA01_TEAROOM", "TXT_cash")), "54");
    Choose("AREA01_TEAROOM", "BTN_clearNowBuyTime");
    ASSERT_TRUE(WaitUntil([] { return !List(); }, 1));
    ASSERT_TRUE(Opens<PopupCashShopV2>());
    Top()->Exit();
    AwaitStory();
    EXPECT_FALSE(Mission::IsClearedMission("AREA01_TEAROOM"));

    Model().user_attr->cash = cash;
    OpenListAtRest();
    Play("AREA01_TEAROOM", "BTN_clearNowBuyTime");
    EXPECT_TRUE(Mission::IsClearedMission("AREA01_TEAROOM"));
    Upload();
    Pull();
    EXPECT_EQ(Cash(), cash - 54);
}

TEST_F(MissionList, TheBuildingSitesPopupAnswersItsOpener) {
    using enum PopupTimeMissionInfo::EParam;
    ArriveAt("AREA01_TEAROOM", 2);
    Calls().mission_set({}, "AREA01_TEAROOM", Json::Object().Set("count", "0"), true);
    const auto price = [] { return Model().mission_stat_set.Get("AREA01_TEAROOM")->TimeMissionPrice; };
    const auto ask = [this](int cash, const char* button) {
        Model().user_attr->cash = cash;
        Parameters answer = {{S_MISSION_ID, "AREA01_TEAROOM"}};
        PopupManager::Instance().Show<PopupTimeMissionInfo>(answer);
        EXPECT_TRUE(Opens<PopupTimeMissionInfo>());
        Picture(std::string("site_") + button);
        TapOn(*Control(button));
        Input::PressKey(EKey::BACK);
        AwaitStory();
        return answer;
    };
    EXPECT_TRUE(ask(89, "BTN_buy").Has(B_NOT_ENOUGH_BILL));
    EXPECT_EQ(price(), 0);
    EXPECT_TRUE(ask(90, "BTN_buy").Has(S_COMPLETE_MISSION_ID));
    EXPECT_EQ(price(), 90);
    EXPECT_EQ(ask(90, "BTN_close").Count(), 1);
    Later(TimeSpan::FromSeconds(300));
    Wait(1.1);
    EXPECT_TRUE(ask(0, "BTN_complete").Has(S_COMPLETE_MISSION_ID));
    EXPECT_EQ(price(), 0);
}

TEST_F(MissionList, TheChestEndsTheChapterEvenAfterTheBackKey) {
    ArriveAt("AREA01_ABORTWORK_FINISHED", 0);
    MissionEventManager::Instance().AddPrevCompleteMissionIds("AREA01_FOUNTAIN");
    OpenList();
    AwaitRest();
    ASSERT_TRUE(WaitUntil([] { return List()->isGetableMissionReward(); }, 5));
    Picture("chest");
    const int cash = Cash();
    TapOn(*Control("BTN_spine_reward"));
    ASSERT_TRUE(Opens<PopupSubtitleMissionAllClear>());
    Wait(1.5);
    Picture("rewards");
    Input::PressKey(EKey::BACK);
    ASSERT_TRUE(WaitUntil([] { return Mission::IsClearedMission("AREA01_ABORTWORK_FINISHED"); }, 5));
    EXPECT_EQ(Cash(), cash + 500);
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 3));
    OpenListAtRest();
    EXPECT_THAT(Rows(), ElementsAre("AREA02_PATH"));
    Picture("chapter_2");
}

TEST_F(MissionList, FromAnEventsWorldTheChestLeadsBackToItsOwn) {
    ArriveAt("AREA01_ABORTWORK_FINISHED", 0);
    Calls().userflag_update({}, "CURRENT_SEASON", std::to_string(GameConfig::summer_19), false);
    OpenListAtRest();
    List()->OpenChest("AREA01_ABORTWORK_FINISHED");
    EXPECT_TRUE(Opens<PopupSeasonMove>());
    EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupSubtitleMissionAllClear>());
}

TEST_F(MissionList, AFinishedWorldSaysWhatComesNext) {
    ArriveAt("", 0);
    MissionEventManager::Instance().AddPrevCompleteMissionIds("AREA02_FINISHED");
    OpenList();
    EXPECT_FALSE(Control("Pipwick")) << "he cheers before he has stamped the last mission";
    AwaitRest();
    EXPECT_TRUE(Control("Pipwick"));
    Wait(1);
    Picture("finished");
    EXPECT_TRUE(Rows().empty());
    EXPECT_TRUE(Control("OBJ_noMission"));
    EXPECT_EQ(bool(Control("BTN_MoveSeason")), !Mission::IsAllClear(GameConfig::world_2));
    TapOn(*Control("BTN_close"));
    AwaitStory();
}

// Whoever has begun it goes on between the seasons, when its banner isn't there.
TEST_F(MissionList, AnEventsWorldLeadsToItsBannerWhileItsSeasonRuns) {
    ServeRounds({GameConfig::summer_19}, 2);
    ArriveAt("", 0);
    Calls().userflag_update({}, "CURRENT_SEASON", std::to_string(GameConfig::summer_19), false);
    for (const bool isOver : {false, true}) {
        if (isOver) Later(TimeSpan::FromDays(3));
        const auto bundles = std::exchange(Statics::Instance().assetbundle_url, {});  // else it waits for its pictures
        EventHelper::PreCheck(false);
        Statics::Instance().assetbundle_url = bundles;
        OpenListAtRest();
        EXPECT_EQ(Text::Contains(Control("TXT_otherSeason")->GetComponent<Label>()->GetText(), "parasol"), !isOver);
        TapOn(*Control("BTN_close"));
        Wait(1);
    }
}

TEST_F(MissionList, TheTutorialOnlyLeadsToItsMission) {
    ArriveAt("AREA01_ABORTWORK_BROKENWOOD", 1);
    hud->ShowNormalMissionList({}, true);
    ASSERT_TRUE(Opens<PopupNormalMissionList>());
    AwaitRest();
    Picture("tutorial");
    Input::PressKey(EKey::BACK);
    Wait(0.5);
    ASSERT_TRUE(List());
    EXPECT_FALSE(Control("BTN_close"));
    EXPECT_TRUE(InRow("AREA01_ABORTWORK_BROKENWOOD", "OBJ_tutorialArrow"));
}

TEST_F(MissionList, AnnouncementsAlwaysComeToAnEnd) {
    using MessageWorldMapUI::MessageBeginNextMissionPanel;
    ArriveAt("AREA01_TEAROOM", 0);
    Tell(MessageBeginNextMissionPanel{"None"});
    ExpectLog(ELog::WARNING, "unknown mission None");
    EXPECT_FALSE(hud->IsShowingMissionUI());

    for (const char* id : {"AREA01_TEAROOM", "AREA01_FOUNTAIN", "AREA01_TEAROOM", "AREA01_TERRACE_1"})
        Tell(MessageBeginNextMissionPanel{id});
    Wait(2);
    Picture("announced");
    EXPECT_EQ(Part("NextMission/Line")->transform->ChildCount(), 3);
    EXPECT_TRUE(WaitUntil([this] { return !hud->IsShowingMissionUI(); }, 2));
    Wait(0.4);
    EXPECT_EQ(Part("NextMission/Line")->transform->ChildCount(), 0);

    Tell(MessageBeginNextMissionPanel{"AREA01_DOOR"});
    Tell(MessageWorldMapUI::MessageEndNextMissionPanel{"AREA01_DOOR"});
    EXPECT_FALSE(hud->IsShowingMissionUI());
    Tell(MessageBeginNextMissionPanel{"AREA01_DOOR"});
    hud->gameObject->SetActive(false);  // as for a stage
    EXPECT_FALSE(hud->IsShowingMissionUI());
}

class MissionTerms : public Headless {};

TEST_F(MissionTerms, ThePriceFallsInSteps) {
    const struct {
        const char *steps, *price;
        int secondsLeft, expected;
    } cases[] = {{"4", "1:0:100", 400, 100}, {"4", "1:0:100", 300, 100}, {"4", "1:0:100", 200, 75},
                 {"4", "1:0:100", 1, 25},    {"4", "1:0:10", 250, 8},    {"4", "1:0:10", 50, 2},
                 {"1", "1:0:100", 1, 100},   {"0", "1:0:100", 1, 100},   {"4", "null", 200, 0}};
    for (const auto& one : cases) {
        Statics::Instance().systems.Set(
            "mission_time_division", std::make_shared<ServerStatics::Systems>(ServerStatics::Systems{"", one.steps}));
        const Mission mission{.duration = 400, .time_complete_price = one.price};
        EXPECT_EQ(FinishNowPrice::At(mission, TimeSpan::FromSeconds(one.secondsLeft)), one.expected)
            << one.price << " in " << one.steps << " steps, " << one.secondsLeft << " s left";
    }
}

TEST_F(MissionTerms, TimesAreWrittenInHoursAndMinutes) {
    UseTexts("en");
    for (const auto& [seconds, text] : {std::pair{0, ""}, {30, "1m"}, {3600, "1h"}, {3660, "1h 1m"}})
        EXPECT_EQ(MissionCaption::Duration(TimeSpan::FromSeconds(seconds)), text);
    EXPECT_EQ(MissionCaption::TimeLeft(TimeSpan::FromSeconds(45)), "1m left");
    EXPECT_EQ(MissionCaption::TimeLeft(TimeSpan::FromSeconds(7230)), "2h 1m left");
}

}  // namespace
