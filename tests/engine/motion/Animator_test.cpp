#include "engine/motion/Animator.h"

#include <string>

#include "Headless.h"
#include "engine/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Resources.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"

namespace {

constexpr const char* STATES = R"(
state idle1
state explode1 0.5
    Picture scale 0:1 0.5:2
    Picture active 0:1 0.25:0
    glow 0:0 0.5:10 out_quad
    tint 0:#ff0000ff 0.5:#0000ff80
    at 0 Say start
    at 0.25 Say "half way"
    at end EndFrame
state explode2_top1 like explode1 then idle1
    Picture scale 0:3,4
    at 0.1 Say other
state leave 0.4
    Picture position.y 0:now 0.2:20 0.4:60
state pulse 0.2 loops
    Picture position 0:0,0 0.1:0,10 0.2:0,0
)";

struct Effect : Component {
    float glow = 3;
    Color tint;
    std::string heard;
    std::function<void()> onEndFrame;

    void Describe(Fields& field) override { FIELDS(field, glow, tint); }
    bool OnAnimationCall(std::string_view operation, const std::string& text) override {
        if (operation != "Say" && operation != "EndFrame") return false;
        heard += (text.empty() ? std::string(operation) : text) + ", ";
        if (operation == "EndFrame" && onEndFrame) onEndFrame();
        return true;
    }
    std::vector<std::string> RequiredCalls(std::string_view state) const override {
        if (state == "pulse") return {};
        return {"EndFrame"};
    }
};

class AnimatorTest : public Headless {
protected:
    Owned<AnimatorStates> states = AnimatorStates::FromText("test", STATES);
    Ref<GameObject> object;
    Ref<Effect> effect;
    Ref<Animator> animator;
    Transform* picture = nullptr;

    void SetUp() override {
        object = GameObject::Assemble("block", nullptr, [&](GameObject& root) {
            picture = GameObject::Create("Picture", root.transform)->transform;
            picture->SetLocalScale({1.5f, 1.5f, 1});
            effect = root.AddComponent<Effect>();
            animator = root.AddComponent<Animator>();
            animator->states = states.get();
        });
        animator->onFinished = [this](const std::string& state) { effect->heard += state + ". "; };
    }
    std::string Heard() { return std::exchange(effect->heard, ""); }
};

TEST_F(AnimatorTest, EveryPlayReportsItsEndOnce) {
    Log::Recorder log;
    struct Case {
        const char* state;
        double seconds;
        std::string heard;
    };
    const Case cases[] = {{"explode1", 0.5, "start, half way, EndFrame, explode1. "},
                          {"FX1_block1_explode1", 0.5, "start, half way, EndFrame, FX1_block1_explode1. "},
                          {"explode2_top1", 0.5, "other, EndFrame, explode2_top1. "},
                          {"idle1", 0, "EndFrame, idle1. "},
                          {"no_such_state", 0.5, "EndFrame, no_such_state. "}};
    for (const Case& c : cases) {
        animator->Play(c.state);
        animator->Play(c.state);  // the first one reports nothing
        EXPECT_EQ(animator->StateName(), c.state);
        int frames = 0;
        while (effect->heard.find('.') == std::string::npos && frames < 60) Frames(1), ++frames;
        EXPECT_EQ(frames, std::max(1, int(c.seconds * 60 + 0.5))) << c.state;
        if (c.state != cases[2].state) EXPECT_GE(animator->NormalizedTime(), 1) << c.state;
        EXPECT_EQ(Heard(), c.heard);
        Wait(0.2);
        Heard();  // explode2_top1 goes on to idle1
    }
    EXPECT_EQ(log.Count(ELog::WARNING), 1) << log.Text();
    EXPECT_TRUE(log.Has(ELog::WARNING, "no_such_state"));

    animator->states = nullptr;
    animator->Play("Open");
    animator->Play("");
    animator->Play("None");
    Wait(0.5);
    EXPECT_EQ(Heard(), "EndFrame, Open. ");
}

TEST_F(AnimatorTest, ALoopReportsEachPassAndAHiddenObjectStandsStill) {
    animator->Play("pulse");
    Frames(30);
    EXPECT_EQ(Heard(), "pulse. pulse. ");
    EXPECT_NEAR(animator->NormalizedTime(), 2.5f, 1e-4);
    object->SetActive(false);
    Frames(30);
    object->SetActive(true);
    Frames(5);
    EXPECT_EQ(Heard(), "");
    Frames(1);
    EXPECT_EQ(Heard(), "pulse. ");
    Frames(1, 1.0);  // a long frame
    EXPECT_EQ(Heard(), "pulse. pulse. pulse. pulse. pulse. ");
    animator->speed = 0;
    Wait(1);
    animator->speed = 1;
    animator->Stop();
    Wait(1);
    EXPECT_EQ(Heard(), "");
}

TEST_F(AnimatorTest, ACallMayReplacePoolOrDestroyItsAnimation) {
    effect->onEndFrame = [&] { animator->Play("pulse"); };
    animator->Play("explode1", 0.9f);
    Frames(3);
    EXPECT_EQ(Heard(), "EndFrame, ");
    EXPECT_EQ(animator->StateName(), "pulse");

    effect->onEndFrame = [&] {
        animator->Stop();
        object->SetActive(false);
    };
    animator->Play("unknown");
    Wait(1);
    object->SetActive(true);
    Wait(1);
    EXPECT_EQ(Heard(), "EndFrame, ");

    bool isOver = false;
    effect->onEndFrame = [&] {
        GameObject::Destroy(object);
        isOver = true;
    };
    animator->onFinished = [](const std::string&) { FAIL(); };
    animator->Play("explode1");
    Wait(1);
    EXPECT_TRUE(isOver);
}

TEST_F(AnimatorTest, ShowsItsKeysAndStartsFromTheTemplate) {
    if (!Screen::IsOpen()) Screen::Open({.hidden = true});  // without a window nobody sees the values
    SetUp();
    animator->Play("explode1");
    EXPECT_EQ(picture->LocalScale(), Vector3(1, 1, 1));
    Frames(15);
    EXPECT_FLOAT_EQ(picture->LocalScale().y, 1.5f);
    EXPECT_FALSE(picture->gameObject->IsActive());
    EXPECT_FLOAT_EQ(effect->glow, 7.5f);
    EXPECT_NEAR(effect->tint.b, 0.5f, 1e-3);
    picture->SetLocalPosition({7, 7, 7});

    animator->Play("explode2_top1");
    EXPECT_TRUE(picture->gameObject->IsActive());
    EXPECT_EQ(picture->LocalScale(), Vector3(3, 4, 1));
    EXPECT_EQ(picture->LocalPosition(), Vector3(0, 0, 7));  // moved by "pulse"
    Frames(60);
    EXPECT_EQ(animator->StateName(), "idle1");
    EXPECT_EQ(picture->LocalScale(), Vector3(1.5f, 1.5f, 1));
    EXPECT_EQ(effect->glow, 3);
    EXPECT_EQ(effect->tint, Color());

    picture->SetLocalPosition({0, 100, 0});  // "now" goes on from wherever it is
    animator->Play("leave");
    for (const float y : {100.f, 60.f, 20.f, 40.f, 60.f}) {
        EXPECT_NEAR(picture->LocalPosition().y, y, 1e-3f);
        Frames(6);
    }
}

TEST_F(AnimatorTest, AFileCanBuildOnAnother) {
    const auto read = AnimatorStates::FromText("own", "like animations/block\n"
                                                      "state explode1 2\n"
                                                      "    Picture alpha 0:1 2:0\n"
                                                      "state spin like jump1\n");
    EXPECT_TRUE(read->Find("FX1_block1_settle1"));
    EXPECT_FLOAT_EQ(read->Find("FX1_block1_explode1")->clip->length, 2);
    EXPECT_FLOAT_EQ(read->Find("spin")->clip->length, read->Find("jump1")->clip->length);
    EXPECT_LT(Resources::Load<AnimatorStates>("animations/block")->Find("explode1")->clip->length, 1);
}

TEST_F(AnimatorTest, AFaultyLineCostsOnlyItself) {
    Log::Recorder log;
    auto read = AnimatorStates::FromText("bad", "stat a\n"
                                                "state b quick\n"
                                                "state c like nobody\n"
                                                "state d\n"
                                                "    scale 0:1 0.5:x 0.6:2\n"
                                                "    scale 0:1 0:2\n"
                                                "    scale 0:1 0.1:2 gently\n"
                                                "    scale 0:1,2 0.1:1,2,3\n"
                                                "    at noon Say\n"
                                                "    what is this\n"
                                                "    Picture scale 0:1 0.3:2\n");
    EXPECT_EQ(log.Count(ELog::ERROR), 9) << log.Text();
    ASSERT_EQ(read->states.size(), 1u);
    EXPECT_FLOAT_EQ(read->states[0].clip->length, 0.3f);
    EXPECT_EQ(read->states[0].clip->tracks.size(), 2u);
}

}  // namespace
