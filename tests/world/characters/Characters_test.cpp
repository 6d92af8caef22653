#include <set>

#include "assets/loaders/BundleAsset.h"
#include "data/statics/world/Character.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/Collider.h"
#include "locale/ProjectExtensions.h"
#include "world/Townsfolk.h"
#include "world/UserDataManager.h"
#include "world/characters/ActivityPositionData.h"
#include "world/characters/Com8FaceObject.h"
#include "world/objects/WorldObject.h"

namespace {

using enum ECharacterDirection;

class Characters : public Townsfolk {
protected:
    void Begin(Vector2 cell) {
        OpenTown();
        pibbo = Put("CHAR_PIBBO", cell);
        Wait(0.3);
    }

    // Notes "a+" for true and "a-" for false.
    CharacterObject::Callback Note(char letter) {
        return [this, letter](bool success) { reports += {letter, success ? '+' : '-'}; };
    }
    void Walk(char letter, std::vector<Vector3> way, float speed = 300, float delay = 0) {
        pibbo->FindPathAndMoveTo(std::move(way), "walk1", delay, speed, {}, Note(letter));
    }

    Vector3 Place() const { return pibbo->isoTransform()->Position(); }
    static std::string Look(Ref<CharacterObject> character) {
        const auto figure = character->CharacterSpine();
        return figure->AnimationName() + (figure->transform->LocalScale().x < 0 ? " right" : " left");
    }

    // How many pixels of the window Pibbo changes.
    int PixelsOfPibbo() {
        const auto with = TakePicture()->Pixels();
        pibbo->CharacterSpine()->SetVisible(false);
        const auto without = TakePicture()->Pixels();
        pibbo->CharacterSpine()->SetVisible(true);
        int count = 0;
        for (std::size_t i = 0; i < with.size(); ++i) count += with[i] != without[i];
        return count;
    }

    Ref<CharacterObject> pibbo;
    std::string reports;
};

TEST_F(Characters, EveryRowHasItsFigureItsBackAndItsPortrait) {
    OpenWindow();
    UseTexts("en");
    OpenTown();
    int place = 0;
    for (const auto& [id, row] : Statics::Instance().character) {
        if (!row->world_id.starts_with("world_")) continue;  // of the events' worlds
        const bool facesAway = row->world_id == "world_2";
        const float step = float(place++ % 6);
        const auto character = Put(id, Vector2{25 + step, 34 - step} + (facesAway ? Vector2{-1, -4} : Vector2{0, 2}));
        ASSERT_TRUE(character) << id;
        EXPECT_TRUE(ProjectExtensions::HasLocale(row->name)) << id;
        EXPECT_TRUE(BundleAsset<SkeletonData>("dialog_pictures", row->dialog_skeleton_data_name)) << id;
        EXPECT_GT(character->balloonPosition().y, character->transform->Position().y + 60) << id;

        auto animations = character->AutoMotionIdleList();
        animations.push_back(character->walkingAnimationName());
        for (const auto& name : animations) {
            character->PlaySpineAnimationWithDirection(name, -1, TOP_RIGHT, {}, true);
            EXPECT_EQ(Look(character), name + "_back right") << id;
        }
        character->PlaySpineAnimationWithDirection("idle1", -1, facesAway ? TOP_LEFT : BOTTOM_LEFT, {}, true);
    }
    EXPECT_EQ(place, 13);
    EXPECT_EQ(characters->GetFirstPC(), characters->GetCharacter("CHAR_PIBBO"));
    EXPECT_EQ(characters->GetFirstPC()->gameObject->tag, "Player");
    LookAt({28, 32}, 240);
    Wait(0.3);
    Picture("cast");
}

TEST_F(Characters, TheBootBringsBackThoseThatTheStoryLeftVisible) {
    ASSERT_TRUE(ServerModel::Instance().Apply("character_set", Json::Parse(R"({
        "CHAR_PIBBO": {"id": "CHAR_PIBBO", "visible": true, "index": "29,33", "current_skin": "None"},
        "CHAR_QUENBY": {"id": "CHAR_QUENBY", "visible": false, "index": "29,31"},
        "NPC_TAMSIN": {"id": "NPC_TAMSIN", "visible": true, "fixed": true, "index": "28,36", "animation": "work1",
                       "direction": "BOTTOM_RIGHT"}})")));
    UserDataManager::Instance().ResetData();
    OpenTown();
    EXPECT_EQ(characters->CharacterObjectList().Count(), 2);
    EXPECT_EQ(characters->GetCharacter("CHAR_PIBBO")->isoTransform()->Position(), Cell(29, 33));

    const auto tamsin = characters->GetCharacter("NPC_TAMSIN");
    EXPECT_EQ(Look(tamsin), "work1 right");
    EXPECT_EQ(Put("NPC_TAMSIN", {27, 30}), tamsin);
    EXPECT_EQ(tamsin->isoTransform()->Position(), Cell(27, 30));
    EXPECT_TRUE(tamsin->fixedStatus);
    EXPECT_EQ(tamsin->CharacterSpine()->slotColor.a, 0);
    Wait(0.1);
    EXPECT_NEAR(tamsin->CharacterSpine()->slotColor.a, 0.5, 0.1);

    EXPECT_FALSE(Put("CHAR_QUENBY", {29, 31})->IsEnable());
    EXPECT_EQ(UserDataManager::Instance().UserCharacterList().size(), 2u);

    EXPECT_FALSE(Put("NOBODY", {29, 31}));
    ExpectLog(ELog::ERROR, "[NOBODY]");
    Statics::Instance().character.Get("NPC_FERROW")->resource_id = "lost";
    EXPECT_FALSE(Put("NPC_FERROW", {29, 31}));
    ExpectLog(ELog::ERROR, "Ferrow is Null.");
}

TEST_F(Characters, WalkRoundHousesFacingTheirWay) {
    Begin({30, 35});
    Walk('a', {Cell(37, 35), Cell(29, 33)});
    std::set<std::string> looks;
    bool wasBehind = false;
    ASSERT_TRUE(WaitUntil([&] {
        const TileIndexer cell = ExtensionMethod::ConvertToIndex(Place());
        EXPECT_FALSE(cell.x >= 32 && cell.x <= 35 && cell.y >= 32 && cell.y <= 36) << "through the bakery";
        wasBehind |= Place() == Cell(37, 35);
        if (pibbo->IsWalking()) looks.insert(Look(pibbo));
        return !reports.empty();
    }));
    EXPECT_EQ(reports, "a+");
    EXPECT_TRUE(wasBehind);
    EXPECT_EQ(Place(), Cell(29, 33));
    EXPECT_EQ(looks, (std::set<std::string>{"walk1 left", "walk1 right", "walk1_back left", "walk1_back right"}));
    EXPECT_TRUE(Look(pibbo).starts_with("idle"));
}

class CharactersAtHouses : public Characters {
protected:
    void SetUp() override {
        OpenWindow();
        Begin({29, 33});
        _whole = PixelsOfPibbo();
        ASSERT_GT(_whole, 1500);
    }

    float PartSeenAt(int x, int y) {
        pibbo->SetTo(Cell(x, y), {});
        return float(PixelsOfPibbo()) / float(_whole);
    }

private:
    int _whole = 0;
};

TEST_F(CharactersAtHouses, AreDrawnBeforeTheFirstFronts) {
    for (int y = 31; y <= 35; ++y) EXPECT_GT(PartSeenAt(31, y), 0.75) << "at " << y;
}

TEST_F(CharactersAtHouses, AreDrawnBeforeTheFrontsFurtherAlong) {
    for (int y = 36; y <= 39; ++y) EXPECT_GT(PartSeenAt(31, y), 0.75) << "at " << y;
}

TEST_F(CharactersAtHouses, AreDrawnBehindTheBakery) {
    for (int y = 34; y <= 37; ++y) EXPECT_LT(PartSeenAt(36, y), 0.05) << "at " << y;
}

TEST_F(CharactersAtHouses, AreDrawnBeforeTheGable) {
    EXPECT_GT(PartSeenAt(35, 31), 0.75);

    Put("CHAR_TOBBLE", {31, 33});
    Put("CHAR_QUENBY", {36, 32});
    Put("NPC_TAMSIN", {31, 37});
    Put("NPC_FERROW", {32, 29});
    Put("NPC_PIPWICK", {31, 41});
    PartSeenAt(35, 31);
    LookAt({32, 35}, 260);
    Wait(0.3);
    Picture("around");
}

TEST_F(Characters, WalkAtHalfTheSpeedAfterTheirDelayAndHurryUnseen) {
    Begin({29, 30});
    Walk('a', {Cell(29, 35)}, 200, 0.5f);
    Wait(0.45);
    EXPECT_EQ(Place(), Cell(29, 30));
    Wait(1.05);
    EXPECT_NEAR((Place() - Cell(29, 30)).Length(), 100, 6);

    pibbo->Stop();
    Put("CHAR_PIBBO", {27, 0});
    Walk('b', {Cell(27, 8)}, 10);
    Wait(0.3);
    EXPECT_EQ(reports, "a+b+");
}

TEST_F(Characters, EveryWalkReportsOnce) {
    Begin({29, 33});
    const auto reportsAfter = [&](double seconds) {
        Wait(seconds);
        return std::exchange(reports, "");
    };
    Walk('a', {Cell(29, 33)});
    Walk('b', {Cell(29, 31), Cell(5, 5)});  // into the sea
    EXPECT_EQ(reportsAfter(1), "a-b-");
    ExpectLog(ELog::ERROR, "CHAR_PIBBO finds no way");
    Walk('c', {Cell(29, 31)});
    pibbo->Stop();
    Walk('d', {Cell(29, 31)});
    Walk('e', {});
    EXPECT_EQ(reportsAfter(1), "c-d-e-");
    EXPECT_EQ(Place(), Cell(29, 33));

    Walk('f', {Cell(29, 30)});
    Wait(0.3);
    Walk('g', {Cell(27, 35)});
    EXPECT_EQ(reportsAfter(0.2), "f-") << "the new walk is not over yet";
    EXPECT_EQ(reportsAfter(3), "g+");
    EXPECT_EQ(Place(), Cell(27, 35));

    Walk('h', {Cell(29, 33)}, 0);
    EXPECT_EQ(reports, "h+");
    EXPECT_EQ(Place(), Cell(29, 33));

    Walk('i', {Cell(29, 30)});
    characters->RemoveCharacter("CHAR_PIBBO");
    EXPECT_EQ(reportsAfter(1), "h+");
}

TEST_F(Characters, SlidesEndAtTheirTarget) {
    Begin({29, 33});
    const auto slide = [&](char letter, Vector3 to, float seconds) {
        pibbo->ForceMove(to, "walk1", seconds, [this, letter] { reports += letter; });
    };
    slide('a', Cell(24, 33), 0);
    EXPECT_EQ(Place(), Cell(24, 33));
    slide('b', Cell(29, 33), 5);
    EXPECT_EQ(Look(pibbo), "walk1_back right");
    Wait(1);
    slide('c', Cell(29, 30), 0.5f);
    Wait(5);
    EXPECT_EQ(Place(), Cell(29, 30));
    slide('d', Cell(29, 35), 5);
    pibbo->SkipForceMove();
    EXPECT_EQ(Place(), Cell(29, 35));
    EXPECT_EQ(reports, "abcd");
}

TEST_F(Characters, AnimationsReportAfterTheirLastPassAndRestWhileUnseen) {
    Begin({29, 33});
    pibbo->PlaySpineAnimation("idle1", -1, Note('a'), true);
    Wait(4);
    pibbo->PlaySpineAnimationWithDirection("cheer1", 2, TOP, Note('b'), true);
    EXPECT_EQ(Look(pibbo), "cheer1 left");
    Wait(1.9);
    EXPECT_EQ(reports, "a-");
    Wait(3);
    EXPECT_EQ(reports, "a-b+");

    pibbo->PlaySpineAnimation("cheer1", 1, {}, true);
    pibbo->Stop();
    Wait(9);
    EXPECT_GT(pibbo->CharacterSpine()->TrackTime(), 8) << "whoever is stopped in an act goes on breathing";

    pibbo->PlaySpineAnimation("juggle", 1, Note('c'), true);
    pibbo->PlaySpineAnimation("cheer1", 1, Note('d'), true);
    characters->SetVisible(false);
    Wait(3);
    EXPECT_EQ(reports, "a-b+c-");
    characters->SetVisible(true);
    Wait(1);
    EXPECT_EQ(reports, "a-b+c-d+");
}

struct Tapped : Object {
    std::string names;
    void OnTap(Vector2, Ref<Collider> hit) {
        if (const auto character = hit ? hit->GetComponent<CharacterObject>() : nullptr)
            names += character->characterData()->id + " ";
        if (const auto object = hit ? hit->GetComponent<WorldObject>() : nullptr) names += object->Id() + " ";
    }
};

TEST_F(Characters, TapsReachThemAndTheThingsInFrontOfThem) {
    Begin({31, 38});
    const auto quenby = Put("CHAR_QUENBY", {35, 41});
    Tapped tapped;
    const auto touch = WorldTouchController::Instance();
    touch->AddTapEvent(tapped, &Tapped::OnTap);
    for (const auto& character : {pibbo, quenby}) Tap(WindowPoint(character->transform->Position() + Vector3(0, 50)));
    EXPECT_EQ(tapped.names, "CHAR_PIBBO TEAROOM ");

    touch->AddTapEvent(*pibbo, &CharacterObject::CharacterMoveTapEvent);
    Tap(WindowPoint(ExtensionMethod::ConvertToWorldPosition({28, 33})));
    Wait(4);
    EXPECT_EQ(Place(), Cell(28, 33));
}

}  // namespace

TEST_F(Headless, AMovementFallsIntoOneOfEightSectors) {
    const auto face = GameObject::Create()->AddComponent<Com8FaceObject>();
    for (const auto& [place, sector] : {std::pair{Vector2{-1, 9}, 0}, {{5, 5}, 1}, {{0, -5}, 4}, {{-5, 5}, 7}}) {
        face->transform->SetPosition(place);
        EXPECT_EQ(face->Direction(), sector);
    }
}

TEST(ActivityPosition, IsReadFromJson) {
    const ActivityPositionData data(Json::Parse(R"({"index": {"x": "3", "y": 4}, "script_name": "sweep"})"));
    EXPECT_TRUE(data.Index == (TileIndexer{3, 4}));
    EXPECT_EQ(data.ScriptName, "sweep");
}
