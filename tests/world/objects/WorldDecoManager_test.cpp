/*
 * Creates figures and particle effects through the decoration manager and checks what an id stands
 * for during its life. Open must come first, as it boots the town and fetches the manager that the
 * helpers use. Figures and particles keep their ids apart, so both kinds can use the same one,
 * while SetVisible covers both. Two tests take pictures; the others read components, positions and
 * completion callbacks.
 */
#include "world/objects/WorldDecoManager.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/IsoTransform.h"
#include "world/IsoConfig.h"
#include "world/Town.h"

namespace {

class Decorations : public Town {
protected:
    void Open() {
        ASSERT_TRUE(Boot());
        decos = map->DecoManager();
    }
    Ref<Skeleton> Figure(const std::string& id, const char* name, const char* skin, const char* animation,
                         WorldDecoManager::Placement placement) {
        // The result is picked up by reference, so it is set only if the callback comes before
        // CreateSpineDeco returns. The caller gets an empty Ref when no figure can be made, as for
        // a template without a skeleton.
        Ref<Skeleton> figure;
        decos->CreateSpineDeco([&](Ref<Skeleton> one) { figure = one; }, id, name, skin, animation, placement);
        return figure;
    }
    static Vector3 PlaceOf(Ref<Skeleton> figure) {
        return figure->gameObject->GetComponentInParent<IsoTransform>()->Position();
    }

    Ref<WorldDecoManager> decos;
};

TEST_F(Decorations, AllOfTheBundleIsDrawn) {
    OpenWindow();
    Open();
    LookAt({28, 33}, 240);
    const struct {
        const char *name, *skin, *animation;
    } figures[] = {{"pot", "", "idle1"},           {"pot", "copper", "appear1"},
                   {"pot", "blue", "idle1"},       {"butterfly", "", "fly1"},
                   {"butterfly", "blue", "idle1"}, {"butterfly", "yellow", "fly1"},
                   {"keepsake", "", "appear1"},    {"keepsake", "spoon", "idle1"},
                   {"keepsake", "screw", "idle1"}, {"keepsake", "letter", "idle1"},
                   {"hedgehog", "", "idle1"}};
    float step = 0;
    for (const auto& [name, skin, animation] : figures) {
        // Name plus skin makes a distinct id, since a repeated id would reuse the first figure.
        // Steps of 0.9 place the eleven figures along a diagonal from 24,38 to 33,29.
        const auto figure = Figure(std::string(name) + skin, name, skin, animation,
                                   {.IndexGrid = Vector2{24 + step, 38 - step}, .Loop = true});
        EXPECT_TRUE(figure && figure->HasAnimation(animation)) << name;
        step += 0.9f;
    }
    step = 0;
    for (const char* name : {"sparkles", "dust", "smoke", "steam", "hearts", "splash", "confetti"}) {
        decos->CreateParticles(name, name, {.IndexGrid = Vector2{19 + step, 33.5f - step}});
        step += 1.6f;
    }
    Wait(0.55);
    Picture("decorations");
    Wait(1);
    Picture("decorations_later");
}

TEST_F(Decorations, AnEffectBurstsWhereItIsPut) {
    OpenWindow();
    Open();
    decos->CreateParticles("a", "confetti", {.IndexGrid = Vector2{30, 30}});
    Wait(0.3);
    const auto with = TakePicture()->Pixels();
    decos->SetVisible(false);
    EXPECT_TRUE(TakePicture()->Pixels() != with);
}

TEST_F(Decorations, AnIdIsOneThingWhichCanBeHiddenAndRemoved) {
    Open();
    decos->SetVisible(false);
    const auto pot = Figure("a", "pot", "", "appear1", {.IndexGrid = Vector2{30, 30}, .Flip = true});
    decos->CreateParticles("a", "smoke", {});
    // The id is already taken, so this makes no hearts but moves the smoke to 5,6,0.
    decos->CreateParticles("a", "hearts", {.DetailPosition = Vector3{5, 6, 0}});
    const auto smoke = GameObject::Find("Column")->GetComponent<ParticleSystem>();
    EXPECT_FALSE(GameObject::Find("Hearts"));
    EXPECT_EQ(smoke->transform->LocalPosition(), Vector3(5, 6, 0));
    EXPECT_TRUE(pot->color.a == 0 && !smoke->IsVisible());
    EXPECT_EQ(pot->transform->LocalScale().x, -0.5f);

    // The same Skeleton gets a new skin, animation and scale, and the omitted IndexGrid leaves it
    // standing at 30,30.
    EXPECT_EQ(Figure("a", "butterfly", "blue", "idle1", {}), pot);
    EXPECT_TRUE(pot->Skin() == "blue" && pot->AnimationName() == "idle1" && pot->transform->LocalScale().x == 0.5f);
    EXPECT_EQ(PlaceOf(pot), ExtensionMethod::ConvertToIsoPosition(Vector2{30, 30}));
    decos->SetVisible(true);
    EXPECT_TRUE(pot->color.a == 1 && smoke->IsVisible());

    decos->RemoveSpineDeco("nobody");
    decos->RemoveParticles();
    EXPECT_TRUE(pot && !smoke);
    // The figure is destroyed without the manager being told, and the same id must then yield a
    // new figure, not the dead one.
    GameObject::Destroy(Ref(pot->transform->Parent()->gameObject));  // as the end of the scene does
    const auto again = Figure("a", "pot", "", "idle1", {});
    ASSERT_TRUE(again);
    decos->RemoveSpineDecos();
    EXPECT_FALSE(again);

    // The right side runs only because the left one comes back empty, which is why both errors are
    // logged.
    EXPECT_FALSE(Figure("b", "dragon", "", "idle1", {}) || Figure("c", "smoke", "", "idle1", {}));
    ExpectLog(ELog::ERROR, "no template dragon");
    ExpectLog(ELog::ERROR, "smoke has no skeleton");
    AllowMissing("dragon");
}

TEST_F(Decorations, AMoveEndsExactlyOrIsStoppedInSilence) {
    Open();
    const auto butterfly = Figure("a", "butterfly", "", "fly1", {.IndexGrid = Vector2{30, 30}, .Loop = true});
    std::string ended;
    decos->MoveParticle([&] { ended += "absent "; }, "a", {1, 1}, 0, EEase::LINEAR, 1);
    // OUT_BACK overshoots before it settles, so the exact comparison below shows that the move
    // ends right on its target. Cell 3,4 becomes x 3 and z 4.
    decos->MoveSpineDeco([&] { ended += "arrived "; }, "a", {3, 4}, 1, EEase::OUT_BACK, 1);
    Wait(1.1);
    EXPECT_EQ(PlaceOf(butterfly), Vector3(3, 1, 4) * IsoConfig::Instance().SNAP_SIZE_ON_ISO());

    // Halfway through a linear run from 3 to 13, x is 3 + 0.5 * 10 = 8. The further second of
    // waiting shows that a stopped move does not call its completion later.
    decos->MoveSpineDeco([&] { ended += "stopped "; }, "a", {13, 4}, 1, EEase::LINEAR, 1);
    Wait(0.5);
    decos->StopSpineDecoMoving("a");
    Wait(1);
    EXPECT_NEAR(PlaceOf(butterfly).x / IsoConfig::Instance().SNAP_SIZE_ON_ISO(), 8, 0.3);
    EXPECT_EQ(ended, "absent arrived ");
}

}  // namespace
