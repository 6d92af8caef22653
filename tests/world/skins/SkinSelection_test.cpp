#include "world/skins/SkinSelection.h"

#include <set>

#include "shop/PopupCashShopV2.h"
#include "storage/LocalDataManager.h"

#include "data/model/records/UserAttr.h"
#include "data/model/records/world/MissionStat.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/WorldStructure.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/Input.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/FieldsJson.h"
#include "events/EventHelper.h"
#include "events/skin_collect/PopupSkinCollectDetail.h"
#include "events/skin_collect/Spring.h"
#include "ui/IndicatorUI.h"
#include "world/characters/BubbleController.h"
#include "world/characters/bubbles/WorldObjectBubbleUI.h"
#include "world/ground/TileSetObject.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/StoryOnTheMap.h"
#include "world/skins/SkinSelectionItem.h"
#include "world/talk/PopupCutScene.h"
#include "world/touch/WorldTouchController.h"

namespace {

using namespace MessageWorldMapUI;

// The roof and the paving are mended, each with its first skin.
class ChoosingSkins : public StoryOnTheMap {
protected:
    static constexpr Vector3 ON_THE_ROOF{-80, 70, 0};

    void SetUp() override {
        Start(true);
        Calls().structure_set({}, Json::Parse(R"({"ROOF": {"enable": true, "animation": "Complete_1"},
            "FRONT": {"enable": true, "animation": "Complete_1"}, "BAKERY": {"enable": true, "animation": "Complete_1"},
            "DOOR": {"enable": true, "animation": "Complete_1"},
            "PAVING": {"enable": true, "animation": "Complete_1"}})"),
                              false);
        Calls().skin_buySkin({}, "ROOF_1,PAVING_1", false, false);
        OpenTown();
    }
    void OpenTown() {
        OpenMap({{"fountain_tap", ""}, {"bakery_tap", ""}});
        WorldTouchController::Instance()->SetTouchEnable(true);
    }

    Ref<WorldObject> Thing(std::string_view id) const { return map->ObjectManager()->GetObject(id); }
    Vector2 PointOn(std::string_view id, Vector3 offset = {}) const {
        return WindowPoint(Thing(id)->CameraPivotPos() + offset);
    }
    static void Hold(Vector2 point, double seconds = 0.6) {
        Input::Press(point);
        Wait(seconds);
        Input::Release();
        Wait(1.1);
    }
    void Ask(const std::string& group, bool isMission, int order = -1) {
        MessageBroker::Publish(MessagePlaySkinSelection{
            group, [this](const std::string& id) { answers += "[" + id + "]"; }, isMission, {}, order});
        Wait(0.6);
    }

    static Ref<SkinSelectionItem> Cell(int index) {
        for (const auto& cell : GameObject::FindComponents<SkinSelectionItem>())
            if (cell->cellIndex == index) return cell;
        return nullptr;
    }
    void Choose(int index) {
        TapOn(*Cell(index));
        Wait(1.1);
    }
    static Ref<Button> ButtonNamed(std::string_view name) {
        for (const auto& button :
             GameObject::FindComponent<SkinSelection>()->gameObject->GetComponentsInChildren<Button>())
            if (button->gameObject->name == name) return button;
        return nullptr;
    }
    void Push(std::string_view name) {
        TapOn(*ButtonNamed(name));
        Wait(1.1);
    }

    std::string Look(std::string_view id) const {
        return WorldObject::ConvertAnimationId(Thing(id)->CurrentAniId(), Thing(id)->CurrentLayer());
    }
    std::string Paving() const {
        std::string shown;
        for (const auto& [index, cover] : map->ObjectManager()->TileCoverSet["PAVING"])
            if (cover->gameObject->IsActive()) shown += index;
        return shown;
    }
    static std::string Prices() {
        std::string prices;
        for (int i = 0; Cell(i); ++i) {
            const auto label = Cell(i)->gameObject->GetComponentInChildren<Label>();
            prices += label ? label->GetText() + " " : "- ";
        }
        return prices;
    }
    static void AddSkin(const std::string& id, int order, const std::string& event, const std::string& price) {
        auto& skins = Statics::Instance().world_structure_skin_v2;
        const auto skin = skins.Set(id, std::make_shared<SkinSelection::Skin>(*skins.Get("ROOF_3")));
        skin->id = id;
        skin->order = order;
        skin->event_check = event;
        skin->price = price;
    }

    std::string answers;
};

TEST_F(ChoosingSkins, AStoryOnFastForwardIsClearWhileItWaitsForTheChoice) {
    const auto isSeen = [](const char* name) {
        const auto part = GameObject::Find(name);
        const auto group = part ? part->GetComponent<CanvasGroup>() : nullptr;
        return part && (!group || group->alpha > 0);
    };
    const auto veil = [&] {
        Wait(0.3);  // it fades
        return std::string(isSeen("FastForwardLines") ? "lines " : "") + (isSeen("FastForward") ? "button" : "");
    };
    MessageBroker::Publish(MessageBtnFastForwardEnable{true});
    MessageBroker::Publish(MessageSetNoiseFilter{true});
    EXPECT_EQ(veil(), "lines button");
    Ask("ROOF", true);
    EXPECT_EQ(veil(), "");
    EXPECT_FALSE(GameObject::Find("TXT_coins")) << "the first look is free";
    Picture("skins_fast_forward");
    Push("BTN_ok");
    EXPECT_EQ(veil(), "lines button");
}

TEST_F(ChoosingSkins, ASkinIsTriedOnBoughtAndStillThereAfterARestart) {
    ClearStage(500);
    const int cash = Model().user_attr->cash;
    Hold(PointOn("ROOF", ON_THE_ROOF));
    ASSERT_TRUE(map->IsSkinSelectionActive());
    EXPECT_EQ(Prices(), "- 200 200 ");
    ASSERT_TRUE(GameObject::Find("TXT_coins")) << "beside the prices";
    EXPECT_EQ(GameObject::Find("TXT_coins")->GetComponent<Label>()->GetText(), Text::Format("{0:N0}", cash));
    Choose(1);
    Picture("skins_roof");
    EXPECT_EQ(Look("ROOF"), "Complete_1_2");
    EXPECT_EQ(Model().user_attr->cash, cash);
    Push("BTN_ok");
    EXPECT_TRUE(!map->IsSkinSelectionActive() && WorldTouchController::Instance()->TouchEnable());
    EXPECT_EQ(Model().user_attr->cash, cash - 200);

    for (const bool isOnline : {false, true}) {
        if (isOnline) {
            Device::SetNetworkStatus("WIFI");
            Upload();
        }
        Kill();
        UseTexts("ko");
        OpenWindow();
        Scene::Load("Controls");
        Frames(2);
        Start(isOnline);
        OpenTown();
        EXPECT_EQ(Look("ROOF"), "Complete_1_2") << isOnline;
        EXPECT_EQ(Model().user_attr->cash, cash - 200) << isOnline;
    }

    Hold(PointOn("ROOF", ON_THE_ROOF));
    EXPECT_EQ(Prices(), "- - 200 ");
    Picture("skins_korean");
    Choose(0);
    Push("BTN_ok");
    EXPECT_EQ(Model().structure_skins_set.Get("ROOF")->usingSkinId(), "ROOF_1");
    EXPECT_EQ(Model().user_attr->cash, cash - 200) << "it was the player's already";
}

TEST_F(ChoosingSkins, TheBakeryOpensWithTheRoofThatThePlayerHasChosen) {
    Ask("ROOF", true);
    Choose(2);
    Push("BTN_ok");
    using enum PopupCutScene::EParam;
    PopupManager::Instance().Show<PopupCutScene>(
        {{S_ASSETBUNDLE_PATH, std::string("cut_scenes")}, {S_PREFAB_NAME, std::string("OpeningDay")}});
    Wait(3.5);
    Picture("skins_opening_day");
    const auto scene = GameObject::FindComponent<PopupCutScene>()->gameObject->GetComponentsInChildren<Image>();
    const auto roof = std::ranges::find(scene, "ROOF", [](const auto& image) { return image->gameObject->name; });
    ASSERT_NE(roof, scene.end());
    EXPECT_EQ((*roof)->sprite->name, "bakery_roof_3");
}

TEST_F(ChoosingSkins, ATapThatWasMeantForWhatWasThereBeforeBuysNothing) {
    ClearStage(500);
    const int cash = Model().user_attr->cash;
    Ask("ROOF", false, 2);
    const Vector2 ok = map->uiCamera()->WorldToScreen(ButtonNamed("BTN_ok")->transform->Position());
    Push("BTN_cancel");
    TapAtOnce(ok);
    Ask("ROOF", false, 2);
    TapAtOnce(ok);
    Wait(0.8);
    EXPECT_TRUE(map->IsSkinSelectionActive());
    EXPECT_EQ(Model().user_attr->cash, cash);
    TapAtOnce(ok);
    Wait(1.1);
    EXPECT_EQ(Model().user_attr->cash, cash - 200);
}

TEST_F(ChoosingSkins, AFinishedWorkWaitsForTheChoice) {
    InstallScripts({{"quay_tearoom_end", "wait(9)"}});
    Model().mission_stat_set["AREA01_TEAROOM"] = std::make_shared<ServerDatas::MissionStat>();
    Model().mission_stat_set["AREA01_TEAROOM"]->complete_tm = Model().serverTime();
    const auto balloon = map->BubbleManager()->ShowWorldObjectBubble({}, "AREA01_TEAROOM");
    Wait(1.5);
    const auto plays = [] { return MissionScriptEventManager::Instance().playingEvent(); };
    Ask("ROOF", false);
    balloon->OnClick();
    Wait(1);
    EXPECT_TRUE(map->IsSkinSelectionActive() && !plays());
    Push("BTN_cancel");
    balloon->OnClick();
    EXPECT_TRUE(WaitUntil(plays, 3));
}

TEST_F(ChoosingSkins, OnlyALongPressOnAChoiceOpensIt) {
    Object listener;
    std::vector<float> gauge;
    MessageBroker::Subscribe<MessageUpdateTouchProgressBarRatio>(
        listener, [&](auto& message) { gauge.push_back(message.Ratio); });
    Hold(PointOn("FOUNTAIN", {0, 20}));
    Hold(PointOn("FRONT", {-120, 100}));  // no skin of it is owned
    EXPECT_EQ(std::ranges::max(gauge), 0);
    Hold(PointOn("ROOF", ON_THE_ROOF), 0.4);
    EXPECT_NEAR(std::ranges::max(gauge), 0.6, 0.08);
    EXPECT_EQ(gauge.back(), 0);
    EXPECT_FALSE(map->IsSkinSelectionActive());
}

TEST_F(ChoosingSkins, EveryWayOutBringsTheOldLookBack) {
    Hold(PointOn("ROOF", ON_THE_ROOF));
    Choose(2);
    Tap(PointOn("PAVING", {-60, 20}));
    Wait(1.1);
    EXPECT_EQ(Look("ROOF"), "Complete_1_1") << "the choice has gone over to the paving";
    Choose(2);
    Picture("skins_paving");
    EXPECT_EQ(Paving(), "3");
    Push("BTN_cancel");
    EXPECT_EQ(Paving(), "1");

    Ask("PAVING", false, 9);
    EXPECT_EQ(Paving(), "3");
    Tap({20, 20});  // the sea
    Wait(0.5);
    EXPECT_EQ(Paving(), "1");

    LocalDataManager::Instance().Init(Model().user_id());
    Model().user_attr->cash = 199;
    Ask("ROOF", false, 2);
    Push("BTN_ok");
    ASSERT_TRUE(WaitUntil([] { return bool(PopupCashShopV2::Shown()); }, 2));
    PopupManager::Instance().Clear();
    EXPECT_EQ(Look("ROOF"), "Complete_1_1");
    EXPECT_EQ(Model().user_attr->cash, 199);

    Ask("WEEDS", false);
    ExpectLog(ELog::ERROR, "no skin of the group WEEDS");
    EXPECT_EQ(answers, "[][][]");
    EXPECT_FALSE(map->IsSkinSelectionActive());
}

TEST_F(ChoosingSkins, TheStorysChoiceIsFreeAndItsOwnToStore) {
    const Vector3 camera = map->mainCamera()->transform->Position();
    WorldTouchController::Instance()->SetTouchEnable(false);
    Ask("FRONT", true);
    EXPECT_EQ(Prices(), "- - - ");
    EXPECT_FALSE(ButtonNamed("BTN_cancel"));
    Choose(2);
    Picture("skins_story");
    Tap(map->uiCamera()->WorldToScreen(ButtonNamed("BTN_ok")->transform->Position()));
    ButtonNamed("BTN_ok")->Click();  // while it slides out
    EXPECT_EQ(Look("FRONT"), "Build_1_3");
    Wait(1.1);
    EXPECT_EQ(answers, "[FRONT_3]");
    EXPECT_EQ(Look("FRONT"), "Complete_1_3");
    EXPECT_FALSE(Model().structure_skins_set.Has("FRONT") || WorldTouchController::Instance()->TouchEnable());
    EXPECT_EQ(map->mainCamera()->transform->Position(), camera);
}

TEST_F(ChoosingSkins, ALongListOpensAtItsSkinAndAFailureKeepsItOpen) {
    ClearStage(500);
    AddSkin("FIRST", 0, "", "1:0:0");
    AddSkin("LAST", 9, "", "1:0:350");
    AddSkin("PUMPKINS", 8, "e:20", "30");
    AddSkin("NOT_NOW", 7, "e:26", "30");
    Model().structure_skins_set.Get("ROOF")->data["PUMPKINS"];
    Ask("ROOF", false, 6);
    Picture("skins_long");
    ASSERT_TRUE(Cell(5) && !Cell(6) && !Cell(0));

    Statics::Instance().world_structure_skin_v2.Remove("LAST");
    Push("BTN_ok");
    ExpectLog(ELog::ERROR, "LAST");
    EXPECT_TRUE(map->IsSkinSelectionActive());
    Push("BTN_cancel");
    EXPECT_EQ(answers, "[]");
}

TEST_F(ChoosingSkins, AnEventsSkinIsNotToBeHadWithoutItsPoints) {
    IndicatorUI::CreateInstance();
    const auto skin = Statics::Instance().world_structure_skin_v2.Get("ROOF_2");
    const auto takeAs = [&](const char* event, bool isMission) {
        skin->event_check = "";  // so that it is on offer
        Ask("ROOF", isMission, 2);
        skin->event_check = event;
        Push("BTN_ok");
    };
    takeAs("e:34", true);
    EXPECT_TRUE(map->IsSkinSelectionActive());
    MessageBroker::Publish(MessageCancelSkinSelection{});
    Wait(0.5);
    takeAs("e:31", false);
    ExpectLog(ELog::ERROR, "Event Type Error");
    takeAs("p:34", false);
    EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupSpringDetail>());
    EXPECT_EQ(answers, "[][][]");
    EXPECT_FALSE(Model().structure_skins_set.Get("ROOF")->HasSkin("ROOF_2"));
}

TEST_F(ChoosingSkins, AnEventsPointsAreOnlySpentWhenTheServerAgrees) {
    EventHelper::EventInstances();  // resets them when it is first asked
    auto& spring = EventHelper::Spring::It();
    const auto round = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(
        Json::Parse(R"({"event_id": 34, "subevent_id": 7, "enabled": 1, "max_version": "999.0.0", "market": "google",
        "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00", "end": "00:00", "ui_out": "00:00",
        "checker": "true", "start_date": "2026-01-01", "end_date": "2099-01-01"})"),
        *round);
    spring.PreCheckedEvents = {round};
    Statics::Instance().systems.Remove("skin_event_hurdle_level");
    Calls().stage_info_set({}, 5, 1, false, false);
    spring.SetBackupData(spring.SubEventID(), 50);
    auto& skins = Statics::Instance().world_structure_skin_v2;
    const auto skin = skins.Get("ROOF_2");
    Ask("ROOF", false, 2);
    skin->event_check = "p:34";
    skin->price = "30";

    skins.Remove("ROOF_2");
    Push("BTN_ok");
    ExpectLog(ELog::ERROR, "ROOF_2");
    EXPECT_EQ(spring.Point(), 50);

    skins.Set("ROOF_2", skin);
    Push("BTN_ok");
    EXPECT_EQ(answers, "[ROOF_2]");
    EXPECT_EQ(spring.Point(), 20);

    Statics::Instance().permanent_event.Set(1, round);
    for (const auto& [id, look] : skins) {
        look->event_check = "p:34";
        look->price = "30";
    }
    Wait(1);
    Ask("ROOF", false);
    EXPECT_FALSE(GameObject::Find("TXT_coins")) << "flowers pay here";
}

// The things of a town that have a choice of looks, but for the paving, which lies all over the square.
class LooksOfATown : public StoryOnTheMap, public testing::WithParamInterface<GameConfig::EWorldInfo> {};

TEST_P(LooksOfATown, AreSeenWholeWhileOneChooses) {
    Start(true);
    Calls().userflag_update({}, "CURRENT_SEASON", Text::From(int(GetParam())), false);
    std::set<std::string> groups;
    for (const auto& [id, skin] : Statics::Instance().world_structure_skin_v2) groups.insert(skin->target_group_id);
    Json mended = Json::Object();
    for (const auto& [id, row] : Statics::Instance().world_structure)
        if (groups.contains(row->selection_group_id))
            mended.Set(id, Json::Object().Set("enable", true).Set("animation", "Complete_1"));
    Calls().structure_set({}, mended, false);
    OpenMap({});
    int seen = 0;
    for (const std::string& group : groups) {
        const auto things = map->ObjectManager()->GetGroup(group);
        if (things.empty() || things.front()->StandsForCovers()) continue;
        SCOPED_TRACE(group);
        map->ObjectManager()->OnTouchObjectEvent(things.front(), -1);
        Wait(1.2);
        ASSERT_TRUE(map->IsSkinSelectionActive());
        Picture("looks_" + group);
        const float panel = map->uiCamera()->WorldToScreen(GameObject::Find("Panel")->transform->Position()).x - 116;
        for (const auto& part : things.front()->Building()->GetComponentsInChildren<SpriteRenderer>(false)) {
            if (!part->sprite) continue;
            const Rect area = part->sprite->Area();
            const Vector2 low = WindowPoint(part->transform->WorldPoint({area.x, area.y, 0}));
            const Vector2 high = WindowPoint(part->transform->WorldPoint({area.Right(), area.Top(), 0}));
            EXPECT_TRUE(low.x >= 0 && low.y >= 0 && high.x <= panel && high.y <= 640) << part->sprite->name;
            ++seen;
        }
        MessageBroker::Publish(MessageCancelSkinSelection{});
        Wait(1.2);
    }
    EXPECT_GT(seen, 0);
}

INSTANTIATE_TEST_SUITE_P(, LooksOfATown, testing::Values(GameConfig::world_1, GameConfig::world_2));

}  // namespace
