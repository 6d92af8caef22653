#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Resources.h"
#include "engine/objects/IsoTransform.h"
#include "world/script/actions/Rehearsal.h"

class StoryProps : public Rehearsal {
protected:
    // By the name of their template.
    static std::vector<Ref<IsoTransform>> OnTheMap(std::string_view name) {
        auto all = GameObject::FindComponents<IsoTransform>();
        std::erase_if(all, [&](const auto& one) { return !Text::EqualsIgnoringCase(one->gameObject->name, name); });
        return all;
    }
};

TEST_F(StoryProps, PlayTheirLoopsAndGo) {
    Begin("playProp('pot', 29, 31, 'idle1', 3) {Destroy = true} effect('smoke', 29, 31) prop('keepsake', 28, 31) "
          "wait(1)");
    const double start = Time::scene;
    while (!OnTheMap("pot").empty() && graph.PlayingEvent()) GoOn(FRAME);
    EXPECT_NEAR(Time::scene - start, 3 * 0.9, 0.1);

    GoOn(0.5);
    EXPECT_EQ(OnTheMap("smoke").size() + OnTheMap("keepsake").size(), 2);
    GoOn(1);
    EXPECT_EQ(OnTheMap("smoke").size() + OnTheMap("keepsake").size(), 0);
}

TEST_F(StoryProps, BelongToTheirScript) {
    ScriptEvent other;
    ASSERT_TRUE(Load(other, "together(prop('pot', 27, 27), effect('smoke', 27, 27), wait(99))"));
    ASSERT_TRUE(other.StartEvent({}));

    Begin("prop('pot', 29, 31) moveProp('pot', 29, 35, 2)");
    GoOn(1);
    const auto pots = OnTheMap("pot");
    ASSERT_EQ(pots.size(), 2);
    EXPECT_EQ(pots[0]->Position(), Cell(27, 27));
    EXPECT_NEAR(pots[1]->transform->Position().y, ExtensionMethod::ConvertToWorldPosition({29, 33}).y, 2);

    GoOn(2);
    Play("removeProp 'pot' removeEffect 'smoke'");
    EXPECT_EQ(OnTheMap("pot").size() + OnTheMap("smoke").size(), 2);
    Play("action('DecoRemover', {All = true}) action('ParticleRemover', {All = true})");
    EXPECT_EQ(OnTheMap("pot").size() + OnTheMap("smoke").size(), 0);
}

TEST_F(StoryProps, AnEffectWhoseSheetHasRestedBeginsWhenThatIsReadAnew) {
    ASSERT_TRUE(Screen::Open({"test", 1136, 640, true}));
    const auto draw = [](int frames) {
        for (; frames > 0; --frames) {
            Frames(1);
            Screen::Draw();
            ASSERT_TRUE(WaitUntil(Texture::Image::AreAllPrepared));
        }
    };
    Play("effect('confetti', 29, 31) removeEffect 'confetti'");
    Frames(200);
    draw(20);
    Resources::UnloadUnused();
    draw(20);  // the town has its own sheets again

    Begin("effect('confetti', 29, 31) wait(9)");
    const auto burst = OnTheMap("confetti").at(0)->gameObject->GetComponentInChildren<ParticleSystem>();
    while (!burst->IsEnabled()) draw(1);
    Screen::Draw();
    const size_t atFirst = Texture::Image::BytesOnDevice();
    draw(10);
    EXPECT_EQ(Texture::Image::BytesOnDevice(), atFirst);
}

TEST_F(StoryProps, NobodyWaitsForOneThatIsGone) {
    Play("together(playProp('pot', 29, 31, 'idle1', 999), moveProp('pot', 29, 35, 2), inTurn(wait(1), removeProp "
         "'pot'))");
    Play("effect('smoke', 29, 31) together(moveEffect('smoke', 29, 35, 2), removeEffect 'smoke')");
    AllowMissing("piano");
    Play("playProp('piano', 29, 31, 'idle1', 999)");
    ExpectLog(ELog::ERROR, "no template piano");
}
