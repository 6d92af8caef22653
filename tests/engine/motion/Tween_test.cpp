#include "engine/motion/Tween.h"

#include <string>
#include <vector>

#include "Headless.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/interface/Label.h"
#include "engine/objects/GameObject.h"

namespace {

class TweenTest : public Headless {
protected:
    Ref<GameObject> object = GameObject::Create("block");
    Transform& place = *object->transform;
    int ended = 0;

    std::function<void()> End() {
        return [this] { ++ended; };
    }
};

struct Waiter : Component {
    std::string heard;
    Routine Co_Wait(double seconds) {
        co_await Seconds(seconds);
        heard += "wait ";
    }
};

TEST_F(TweenTest, EndsInTheFrameInWhichAnEquallyLongWaitEnds) {
    auto waiter = object->AddComponent<Waiter>();
    for (double seconds : {0.0, 0.1, 0.2, 1 / 3.0, 0.7}) {
        waiter->heard.clear();
        waiter->StartRoutine(waiter->Co_Wait(seconds));
        Tween::MoveLocal(place, place.LocalPosition(), seconds).OnComplete([&] { waiter->heard += "tween "; });
        Tween::Pause(*waiter, seconds / 2).Delay(seconds / 2).OnComplete([&] { waiter->heard += "delayed "; });
        EXPECT_EQ(waiter->heard, "");
        int frames = 0;
        while (waiter->heard.empty() && frames < 100) Frames(1), ++frames;
        EXPECT_EQ(waiter->heard, "tween delayed wait ") << seconds;
        EXPECT_EQ(frames, std::max(1, int(std::ceil(seconds * 60 - 1e-3)))) << seconds;
    }
}

TEST_F(TweenTest, RunsFromTheValueOfItsFirstFrameExactlyToTheEnd) {
    Tween::MoveLocal(place, {238.1f, 584.3f, -0.001f}, 0.1);
    Tween::Scale(place, {2, 2, 2}, 0.1).Ease(EEase::LINEAR);  // several on one target
    place.SetLocalPosition({100, 0, 0});
    Frames(3);
    EXPECT_FLOAT_EQ(place.LocalPosition().x, 100 + 138.1f * 0.75f);  // quadratic out
    EXPECT_FLOAT_EQ(place.LocalScale().x, 1.5f);
    Frames(3);
    EXPECT_EQ(place.LocalPosition(), Vector3(238.1f, 584.3f, -0.001f));
    EXPECT_FALSE(Tween::IsMoving(place));
}

TEST_F(TweenTest, KillingLeavesValuesAndCompletingJumpsToTheEnd) {
    Tween killed = Tween::MoveLocalX(place, 10, 1).OnComplete(End());
    Tween::MoveLocalY(place, 10, 1).Ease(EEase::LINEAR).OnComplete(End());
    Frames(30);
    killed.Kill();
    EXPECT_FALSE(killed);
    killed.Complete();
    Tween::Complete(*object);  // the object stands for its components
    EXPECT_EQ(ended, 1);
    EXPECT_FLOAT_EQ(place.LocalPosition().x, 7.5f);
    EXPECT_EQ(place.LocalPosition().y, 10);

    Tween::Scale(place, {3, 3, 3}, 1).OnComplete(End());
    Tween::Kill(place);
    Wait(2);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(place.LocalScale().x, 1);
}

TEST_F(TweenTest, ReachesHiddenObjectsAndEndsSilentlyWithDestroyedOnes) {
    object->SetActive(false);
    Tween::MoveLocalX(place, 10, 0.1).OnComplete(End());
    Wait(0.2);
    EXPECT_EQ(place.LocalPosition().x, 10);
    EXPECT_EQ(ended, 1);

    Tween tween = Tween::MoveLocalX(place, 0, 0.1).OnComplete(End()).OnUpdate([this](float) {
        GameObject::Destroy(object);
        EXPECT_FALSE(Tween::MoveLocalX(place, 0, 0.1).OnComplete(End()));
    });
    Wait(0.3);
    EXPECT_FALSE(tween);
    EXPECT_EQ(ended, 1);
}

TEST_F(TweenTest, CallsMayStartKillAndRaise) {
    Log::Recorder log;
    Tween other = Tween::MoveLocalY(place, 10, 5).OnComplete(End());
    Tween::MoveLocalX(place, 10, 0.1).OnComplete([&] {
        other.Kill();
        for (int i = 0; i < 100; ++i) Tween::Pause(*object, 0.1).OnComplete(End());
        throw std::runtime_error("no sound");
    });
    Tween own;
    own = Tween::Pause(*object, 1).OnUpdate([&](float) { own.Complete(); }).OnComplete(End());
    Wait(0.1);
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(log.Has(ELog::EXCEPTION, "no sound"));
    Wait(0.1);
    EXPECT_EQ(ended, 101);
}

// A sound that is cut off, started anew or moved elsewhere must not leave the block askew.
TEST_F(TweenTest, PunchesAndShakesReturnToThePlaceOfRest) {
    place.SetLocalPosition({5, 5, 0});
    place.SetLocalRotation(2);
    auto punch = [&] { return Tween::PunchPosition(place, {0, 50, 0}, 0.5); };

    punch();
    Frames(4);
    EXPECT_GT(place.LocalPosition().y, 30);
    Tween::Kill(place);
    EXPECT_GT(place.LocalPosition().y, 30);
    punch();
    Frames(7);
    punch();  // both go on
    Wait(1);
    EXPECT_EQ(place.LocalPosition(), Vector3(5, 5, 0));

    punch();
    Frames(4);
    place.SetLocalPosition({100, 0, 0});  // somebody sets it down elsewhere
    Wait(1);
    EXPECT_EQ(place.LocalPosition(), Vector3(100, 0, 0));

    float widest = 0;
    for (int i = 0; i < 3; ++i) {
        Tween::ShakeRotation(place, 0.5, {0, 0, 45}, 5).OnUpdate([&](float) {
            widest = std::max(widest, std::fabs(std::remainder(place.LocalRotation() - 2, 360.0f)));
        });
        Frames(7);
        if (i == 0) Tween::Kill(place);
    }
    Wait(1);
    EXPECT_GT(widest, 10);
    EXPECT_LT(widest, 91);
    EXPECT_FLOAT_EQ(place.LocalRotation(), 2);
}

TEST_F(TweenTest, TurnsTheShortWayUnlessWholeTurnsAreAsked) {
    struct Case {
        float from, to;
        bool relative;
        float halfway, end;
    };
    for (const Case& c : {Case{350, 10, false, 0, 10}, Case{0, 360, false, 180, 0}, Case{90, 720 + 90, false, 90, 90},
                          Case{0, -90, false, 315, 270}, Case{30, -720, true, 30, 30}, Case{10, 180, true, 100, 190}}) {
        place.SetLocalRotation(c.from);
        Tween tween = Tween::Rotate(place, {0, 0, c.to}, 0.2).Ease(EEase::LINEAR);
        if (c.relative) tween.Relative();
        Frames(6);
        EXPECT_NEAR(std::remainder(place.LocalRotation() - c.halfway, 360.0f), 0, 1e-3) << c.from << " to " << c.to;
        Frames(6);
        EXPECT_NEAR(std::remainder(place.LocalRotation() - c.end, 360.0f), 0, 1e-3) << c.from << " to " << c.to;
    }
}

TEST_F(TweenTest, JumpsInArcsAndLoopsBackAndForth) {
    Tween::Jump(place, {40, 0, 8}, 30, 2, 0.4).Ease(EEase::LINEAR);
    std::vector<float> heights;
    for (int i = 0; i < 4; ++i) Frames(6), heights.push_back(std::round(place.LocalPosition().y));
    EXPECT_EQ(heights, (std::vector<float>{30, 0, 30, 0}));
    EXPECT_EQ(place.LocalPosition(), Vector3(40, 0, 8));

    Tween::MoveLocalX(place, 10, 0.1).Relative().Loops(4, true).OnComplete(End());
    Frames(9);
    EXPECT_FLOAT_EQ(place.LocalPosition().x, 47.5f);
    Frames(15);
    EXPECT_EQ(place.LocalPosition().x, 40);
    EXPECT_EQ(ended, 1);
}

TEST_F(TweenTest, SequencesRunStepByStepAndCanBeRepeated) {
    std::string heard;
    auto say = [&](const char* word) { return [&heard, word] { heard += word; }; };
    Tween pulse = Tween::Sequence({Tween::Scale(place, {2, 2, 2}, 0.1).OnComplete(say("big ")),
                                   Tween::Pause(place, 0.1).OnStart(say("pause ")),
                                   Tween::Scale(place, {1, 1, 1}, 0.1).OnComplete(say("small "))})
                      .Delay(0.1)
                      .Loops(-1);
    Frames(5);
    EXPECT_EQ(place.LocalScale().x, 1);
    Frames(7);
    EXPECT_EQ(heard, "big pause ");
    EXPECT_EQ(place.LocalScale().x, 2);
    Frames(12);
    EXPECT_EQ(heard, "big pause small ");
    Frames(18 + 6);
    EXPECT_EQ(heard, "big pause small big small big ");
    pulse.Kill();

    // A long frame passes over steps, their values and calls included; one target's end is the end of all.
    heard.clear();
    auto other = GameObject::Create("other");
    auto make = [&] {
        return Tween::Sequence({Tween::MoveLocalX(place, 3, 0.1).OnComplete(say("moved ")),
                                Tween::MoveLocalY(*other->transform, 4, 0.1)})
            .OnComplete(say("done "));
    };
    make();
    Frames(1, 1.0);
    EXPECT_EQ(heard, "moved done ");
    EXPECT_EQ(other->transform->LocalPosition().y, 4);
    make();
    Frames(2);
    GameObject::Destroy(other);
    Wait(1);
    EXPECT_EQ(heard, "moved done ");
}

TEST_F(TweenTest, StartsAtOnceFromAGivenValue) {
    Tween::Scale(place, {1, 1, 1}, 0.1).From({0, 0, 0}).Delay(0.1);
    EXPECT_EQ(place.LocalScale().x, 0);
    Wait(0.2);
    EXPECT_EQ(place.LocalScale().x, 1);

    float shown = -1, part = -1;
    Tween::Value(*object, 100, 200, 0.2, [&](float v) { shown = v; }).Ease(EEase::LINEAR).OnUpdate([&](float p) {
        part = p;
    });
    Wait(0.1);
    EXPECT_FLOAT_EQ(shown, 150);
    EXPECT_FLOAT_EQ(part, 0.5f);
    Time::scale = 0;  // frozen
    Wait(1);
    EXPECT_FLOAT_EQ(shown, 150);
}

TEST_F(TweenTest, MovesControlsAndWritesTexts) {
    auto label = object->AddComponent<Label>();
    auto& rect = label->GetRect();
    Tween::MoveAnchored(rect, {20, 0}, 0.1).Ease(EEase::LINEAR);
    Tween::Size(rect, {200, 60}, 0.1).Ease(EEase::LINEAR);
    Tween::Colour(*label, {0, 0, 0, 0}, 0.1).Ease(EEase::LINEAR);
    Tween::Write(*label, "a<color=#ff0000>\xED\x95\x9C</color>bc", 0.1);
    Frames(3);
    EXPECT_FLOAT_EQ(rect.AnchoredPosition().x, 10);
    EXPECT_FLOAT_EQ(rect.Size().x, 150);
    EXPECT_FLOAT_EQ(label->color.a, 0.5f);
    EXPECT_EQ(label->GetText(), "a<color=#ff0000>\xED\x95\x9C</color>");
    Frames(3);
    EXPECT_EQ(label->GetText(), "a<color=#ff0000>\xED\x95\x9C</color>bc");
    EXPECT_EQ(rect.Size(), Vector2(200, 60));
}

TEST(Ease, RunsFromStartToEnd) {
    for (const EnumName& name : NamesOf(EEase())) {
        auto ease = EEase(name.value);
        EXPECT_NEAR(Eased(ease, 0), 0, 1e-6) << name.name;
        EXPECT_NEAR(Eased(ease, 1), 1, 1e-6) << name.name;
        for (float p = 0.01f; p < 1; p += 0.01f)  // no leaps on the way
            EXPECT_LT(std::fabs(Eased(ease, p) - Eased(ease, p - 0.01f)), 0.2f) << name.name << " at " << p;
        bool isFast = name.name.starts_with("OUT");
        if (ease != EEase::LINEAR && !name.name.starts_with("IN_OUT"))
            EXPECT_EQ(Eased(ease, 0.3f) > 0.3f, isFast) << name.name;
    }
}

TEST_F(TweenTest, APausedOneKeepsItsTimeAndASnappingOneShowsWholeUnits) {
    Tween::MoveLocal(place, {10, 0}, 1).Ease(EEase::LINEAR).Snap().OnComplete(End());
    Wait(0.43);
    EXPECT_EQ(place.LocalPosition().x, 4);
    Tween::SetPaused(*object, true);
    Wait(2);
    EXPECT_EQ(place.LocalPosition().x, 4);
    Tween::SetPaused(*object, false);
    Wait(0.5);
    EXPECT_EQ(ended, 0);
    Wait(0.1);
    EXPECT_EQ(ended, 1);
}

}  // namespace
