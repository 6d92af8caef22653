/*
 * Taps on objects and walks characters through a booted town, and checks how the town answers: by
 * pulsing, toggling an animation, opening a popup or fading. The town has to be open before the
 * helpers are used, since they dereference whatever the lookup returns. A tap goes from an
 * object's camera pivot to a window point and then needs a few frames, while a walk blocks until
 * its path callback has reported. The house tests mend four separate objects and treat them as one
 * building whose walls depend on who stands inside.
 */
#include "app/PopupExitApp.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/world/Mission.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Collider.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/Townsfolk.h"
#include "world/missions/PopupTimeMissionInfo.h"

namespace {

class MapTaps : public Townsfolk {
protected:
    void TapOn(std::string_view id, Vector3 offset = {0, 20}) {
        Tap(WindowPoint(objects->GetObject(id)->CameraPivotPos() + offset));
        Frames(3);
    }
    // The optional stays empty until the callback comes, so a walk that failed can be told from
    // one still going on. The 0.6 wait lets a fade finish, because callers compare alpha with
    // exactly 0 or 1.
    void Walk(Ref<CharacterObject> who, int x, int y) {
        std::optional<bool> arrived;
        who->FindPathAndMoveTo({Cell(x, y)}, "walk1", 0, 300, {}, [&](bool success) { arrived = success; });
        ASSERT_TRUE(WaitUntil([&] { return arrived.has_value(); }) && *arrived);
        Wait(0.6);
    }
    Ref<SpriteRenderer> SpriteOf(std::string_view id) const {
        return objects->GetObject(id)->Building()->GetComponentInChildren<SpriteRenderer>();
    }
    // A disabled renderer counts as 0, like a transparent one. A sum over the four parts of the
    // house is therefore 0 when none can be seen and 4 when all are opaque.
    float AlphaOf(std::string_view id) const { return SpriteOf(id)->IsEnabled() ? SpriteOf(id)->color.a : 0; }
    void MendTheBakery() {
        for (const char* id : {"BAKERY", "DOOR", "ROOF", "FRONT"}) Show(id, "Complete_1");
    }
};

TEST_F(MapTaps, AThingPulsesAndTogglesWhileThePlayerMayTouch) {
    OpenTown();
    const auto fountain = Show("FOUNTAIN", "Complete_1");
    TapOn("FOUNTAIN");
    EXPECT_EQ(fountain->CurrentAniId(), "T_Complete_1");
    EXPECT_GT(fountain->Building()->transform->Parent()->LocalScale().x, 1);
    TapOn("FOUNTAIN");
    Wait(0.4);
    EXPECT_EQ(fountain->CurrentAniId(), "Complete_1");
    EXPECT_EQ(fountain->Building()->transform->Parent()->LocalScale().x, 1);

    TapOn("ROOF", {-80, 70});
    EXPECT_GT(objects->GetObject("DOOR")->Building()->transform->LocalScale().x, 1) << "the house is one";

    // Two guards are tried separately: the open loading screen, then the touch switch. The first
    // is released before the second is set, so neither check leans on the other.
    const auto waiting = SimpleLoading::Show(3);
    fountain->ClickObject();
    waiting.Release();
    EXPECT_EQ(fountain->CurrentAniId(), "Complete_1");
    WorldTouchController::Instance()->SetTouchEnable(false);
    fountain->ClickObject();
    EXPECT_EQ(fountain->CurrentAniId(), "Complete_1");
}

TEST_F(MapTaps, ARecordNamesItsPopupForOneAnimation) {
    UseTexts("en");
    OpenTown();
    // The cast edits the record in place, so the fountain that already stands sees the new popup
    // names.
    auto& record = const_cast<BaseMapObjectData&>(*objects->GetObject("FOUNTAIN")->MapObjectData());
    record.ScriptData["Complete_1"].PopupName = "PopupExitApp";
    record.ScriptData["Idle_1"].PopupName = "Animator";
    TapOn("FOUNTAIN");
    ExpectLog(ELog::ERROR, "unknown popup Animator");
    Show("FOUNTAIN", "Complete_1");
    // The first tap moves Complete_1 to T_Complete_1, for which no popup comes; the next one
    // returns to Complete_1, whose entry opens it.
    TapOn("FOUNTAIN");
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup()) << "the tap has switched it off";
    TapOn("FOUNTAIN");
    EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupExitApp>());
}

TEST_F(MapTaps, ABuildingSiteTellsOfItsMission) {
    OpenTown();
    Statics::Instance().mission.Set("TEA", std::make_shared<ServerStatics::Mission>(ServerStatics::Mission{
                                               .id = "TEA", .time_target_world_structure_id = "TEAROOM"}));
    auto& stat = ServerModel::Instance().mission_stat_set.Set("TEA", std::make_shared<ServerDatas::MissionStat>());
    stat->id = "TEA";
    stat->complete_tm = ServerModel::Instance().serverTime() + TimeSpan::FromSeconds(300);
    TapOn("FOUNTAIN");
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    TapOn("TEAROOM", {-50, 120});
    const auto popup = PopupManager::Instance().GetPopup<PopupTimeMissionInfo>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->GetParam<std::string>(PopupTimeMissionInfo::EParam::S_MISSION_ID), "TEA");
}

TEST_F(MapTaps, TheBakeryFadesOnlyWhileSomebodyIsInside) {
    OpenWindow();
    OpenTown();
    MendTheBakery();
    LookAt({33, 34}, 240);
    const auto pibbo = Put("CHAR_PIBBO", {31, 36});
    for (const auto& [x, y] : {std::pair{31, 31}, {36, 31}, {36, 37}}) {
        Walk(pibbo, x, y);
        EXPECT_TRUE(objects->GetObject("ROOF")->Building()->transform->Find("Mended/Smoke")->gameObject->IsActive())
            << "it has faded on the way round the house, to " << x << "," << y;
    }
    for (const auto& [x, y] : {std::pair{33, 33}, {34, 33}, {34, 35}, {33, 35}}) {
        Walk(pibbo, x, y);
        EXPECT_EQ(AlphaOf("ROOF") + AlphaOf("BAKERY") + AlphaOf("FRONT") + AlphaOf("DOOR"), 0) << x << "," << y;
    }
    Picture("inside");
    // The point lies within the faded house, so finding Pibbo's own collider shows that the walls
    // no longer catch the tap.
    EXPECT_EQ(Collider::At(pibbo->transform->Position() + Vector3(0, 15)), pibbo->GetComponent<Collider>());

    const auto tobble = Put("CHAR_TOBBLE", {34, 34});
    tobble->gameObject->tag = "Player";
    Walk(pibbo, 30, 33);
    EXPECT_EQ(AlphaOf("ROOF"), 0) << "one is still inside";

    map->gameObject->SetActive(false);  // for a stage
    Frames(2);
    map->gameObject->SetActive(true);
    Wait(0.6);
    EXPECT_EQ(AlphaOf("ROOF"), 0);

    // Each stay of 0.2 is shorter than the 0.6 allowed for a fade elsewhere, so the changes of
    // direction overlap. The last step is outside, and 0.2 + 0.5 = 0.7 later all four parts must
    // be opaque.
    for (const int x : {30, 34, 30}) {  // out, and in again before the walls are back
        tobble->SetTo(Cell(x, 34), {});
        Wait(0.2);
    }
    Wait(0.5);
    Picture("outside");
    EXPECT_EQ(AlphaOf("ROOF") + AlphaOf("BAKERY") + AlphaOf("FRONT") + AlphaOf("DOOR"), 4);
    EXPECT_TRUE(objects->GetObject("ROOF")->GetComponent<Collider>()->IsEnabled());
}

TEST_F(MapTaps, ADoorThatWasUsedOpensAndStays) {
    OpenWindow();
    OpenTown();
    MendTheBakery();
    const auto door = Show("DOOR", "Out_1")->Building()->GetComponent<Animator>();
    const auto pibbo = Put("CHAR_PIBBO", {30, 33});
    Walk(pibbo, 34, 34);
    // DOOR starts at Out_1 here, not at Complete_1 as in the fading test, and so it changes to
    // In_1 and stays opaque while the roof goes.
    EXPECT_TRUE(door->StateName() == "In_1" && AlphaOf("DOOR") == 1 && AlphaOf("ROOF") == 0);
    Walk(pibbo, 30, 33);
    EXPECT_EQ(door->StateName(), "Out_1");
}

}  // namespace
