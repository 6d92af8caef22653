#include "engine/motion/Skeleton.h"

#include <string>

#include "Headless.h"
#include "engine/objects/GameObject.h"

namespace {

constexpr const char* FIGURE = R"(
bone root 0,10
    bone arm 20,0 90
        bone hand 5,0
slot arm arm -
animation idle 0.5
    arm rotation 0:0 0.5:90
    at 0.25 blink
animation wave 1
    arm scale 0:1,1 1:3,1
animation fall 0.2
    root position 0:0,0 0.2:0,-50
    root no_such 0:0 1:1
)";

class SkeletonTest : public Headless {
protected:
    Owned<SkeletonData> data;
    Ref<Skeleton> skeleton;
    std::string heard;

    void SetUp() override {
        data = SkeletonData::FromText("test", FIGURE);
        ExpectLog(ELog::ERROR, "has no no_such of \"root\" to move");
        skeleton = GameObject::Create("dumpling")->AddComponent<Skeleton>();
        skeleton->SetData(data.get());
        skeleton->OnComplete(*skeleton, Say("."));
        skeleton->OnEvent(*skeleton, Say("!"));
    }
    Skeleton::Handler Say(const char* mark) {
        return [this, mark](const std::string& name) { heard += name + mark + " "; };
    }
    std::string Heard() { return std::exchange(heard, ""); }
};

TEST_F(SkeletonTest, EveryPlayReportsItsEndAndItsHandlerBelongsToIt) {
    skeleton->Play("idle", false, Say("?"));
    skeleton->Play("wave", false, Say(", then"));
    skeleton->Queue("idle", true);
    Wait(1);
    EXPECT_EQ(Heard(), "wave, then wave. ");
    Wait(1);
    EXPECT_EQ(Heard(), "blink! idle. blink! idle. ");
    skeleton->Queue("fall", false);  // a loop ends its pass first
    Wait(0.7);
    EXPECT_EQ(Heard(), "blink! idle. fall. ");
    EXPECT_EQ(skeleton->AnimationName(), "fall");

    skeleton->Play("idle", true);
    skeleton->Clear();
    Wait(1);
    EXPECT_EQ(Heard(), "");

    skeleton->timeScale = 0;
    skeleton->Play("wave");
    Wait(5);
    EXPECT_EQ(Heard(), "");
    skeleton->timeScale = 1;
    Wait(1);
    EXPECT_EQ(Heard(), "wave. ");
}

TEST_F(SkeletonTest, WhatIsMissingStillEndsAndRaisesItsEvent) {
    skeleton->RequireEvent("blink");
    skeleton->Play("idle");
    Wait(0.5);
    EXPECT_EQ(Heard(), "blink! idle. ");
    skeleton->Play("fall");
    Wait(0.2);
    EXPECT_EQ(Heard(), "blink! fall. ");
    skeleton->Play("wave", true);  // what repeats need not
    Wait(1);
    EXPECT_EQ(Heard(), "wave. ");

    skeleton->Play("dance");
    ExpectLog(ELog::WARNING, "no animation \"dance\"");
    Wait(0.5);
    EXPECT_EQ(Heard(), "blink! dance. ");
    skeleton->SetSkin("festive");
    EXPECT_EQ(skeleton->BonePosition("arm"), Vector3(20, 10));
    ExpectLog(ELog::WARNING, "no skin \"festive\"");
    skeleton->SetData(nullptr);
    skeleton->Play("idle", false, Say("?"));
    Wait(0.5);
    EXPECT_EQ(Heard(), "blink! idle? idle. ");
}

TEST_F(SkeletonTest, HandlersMayStartTheNextOneOrDestroyTheirObject) {
    auto other = GameObject::Create("other");
    skeleton->OnComplete(*other, Say("+"));
    skeleton->OnComplete(*other, Say("*"));  // in place of the first
    skeleton->Play("fall", false, [&](const std::string&) { skeleton->Play("wave"); });
    Wait(0.2);
    EXPECT_EQ(Heard(), "fall. fall* ");  // all hear of the one that ended
    GameObject::Destroy(other);
    Wait(1);
    EXPECT_EQ(Heard(), "wave. ");

    skeleton->Play("fall", false,
                   [&](const std::string&) { GameObject::Destroy(Ref<GameObject>(skeleton->gameObject)); });
    Wait(1);
    EXPECT_EQ(Heard(), "");
}

TEST_F(SkeletonTest, BonesMoveFromWhereTheyRest) {
    auto at = [&](const char* bone) {
        Vector3 position = skeleton->BonePosition(bone);
        return std::to_string(std::lround(position.x)) + "," + std::to_string(std::lround(position.y));
    };
    skeleton->transform->SetPosition({100, 0});
    EXPECT_EQ(at("hand"), "120,15");
    EXPECT_EQ(at("nose"), "100,0");
    skeleton->Play("idle");
    Wait(0.5);
    EXPECT_EQ(at("hand"), "115,10");  // stays as the animation left it
    skeleton->Clear();
    EXPECT_EQ(at("hand"), "115,10");
    skeleton->Play("wave");
    Wait(0.5);
    EXPECT_EQ(at("hand"), "120,20");
    EXPECT_FLOAT_EQ(skeleton->BoneScale("hand"), 2);
    skeleton->Reinitialize();
    EXPECT_EQ(at("hand"), "120,15");
}

TEST_F(SkeletonTest, OneThatStepsByHandGoesOnFromATrackTime) {
    skeleton->stepsByHand = true;
    skeleton->Play("idle", true);
    Wait(1);
    EXPECT_EQ(Heard(), "");
    skeleton->Advance(0.8);
    EXPECT_EQ(Heard(), "blink! idle. blink! ");

    const double time = skeleton->TrackTime();
    const Vector2 hand = skeleton->BonePosition("hand");
    skeleton->Play("idle", true);
    skeleton->SetTrackTime(time);
    EXPECT_EQ(Vector2(skeleton->BonePosition("hand")), hand);
    skeleton->Advance(0.25);
    EXPECT_EQ(Heard(), "idle. ") << "nothing of the skipped time";
}

TEST_F(SkeletonTest, DelaysCountFromTheStartOfThePlayBeforeAndASpeedEndsWithItsPlay) {
    skeleton->OnStart(*skeleton, Say(">"));
    skeleton->Play("wave", true);
    skeleton->SetPlaySpeed(2);
    skeleton->QueueAfter(1.5, "fall");
    skeleton->QueueAfter(1, "wave");
    Wait(0.7);
    EXPECT_EQ(Heard(), "wave> wave. ");
    Wait(0.15);
    EXPECT_EQ(Heard(), "fall> ");
    Wait(0.8);
    EXPECT_EQ(Heard(), "fall. ");
    Wait(0.2);
    EXPECT_EQ(Heard(), "wave> ");
}

}  // namespace
