#include "engine/drawing/ParticleSystem.h"

#include "Headless.h"
#include "engine/drawing/DrawList.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/objects/GameObject.h"

namespace {

class ParticleSystemTest : public Headless {
protected:
    Ref<ParticleSystem> particles = GameObject::Create("sparkle")->AddComponent<ParticleSystem>();

    // Until the last one is gone.
    double Life() {
        double seconds = 0;
        for (; particles->IsAlive() && seconds < 10; seconds += FRAME) Frames(1);
        return seconds;
    }
};

TEST_F(ParticleSystemTest, LivesAsLongAsItsLastParticleAndStartsAnewWhenShown) {
    particles->duration = 0.5f;
    particles->lifetime = {0.3f, 0.5f};
    EXPECT_NEAR(Life(), 1, 0.1);
    particles->gameObject->SetActive(false);
    particles->gameObject->SetActive(true);
    EXPECT_NEAR(Life(), 1, 0.1);

    particles->loops = true;
    particles->Play();
    Wait(3);
    EXPECT_TRUE(particles->IsAlive());
    particles->Stop();
    EXPECT_NEAR(Life(), 0.5, 0.1);
}

TEST_F(ParticleSystemTest, ReadsItsDescription) {
    Files::Write(Files::TemporaryFolder() + "/effects/test.particles",
                 "# stars\nduration=0.25 loops  burst=7\nlifetime=0.5,0.75 gravity=0,-9\nsize=big  weight=3\n");
    Files::UseContentFolders({Files::TemporaryFolder()});
    particles->Load("Effects/Test");
    ExpectLog(ELog::ERROR, "line 4 of the particles Effects/Test: size");
    ExpectLog(ELog::ERROR, "there is no field weight");
    EXPECT_EQ(particles->duration, 0.25f);
    EXPECT_TRUE(particles->loops);
    EXPECT_EQ(particles->burst, 7);
    EXPECT_EQ(particles->lifetime.to, 0.75f);
    EXPECT_EQ(particles->gravity, Vector2(0, -9));
    particles->Load("Effects/None");
    ExpectLog(ELog::WARNING, "no particles \"Effects/None\"");
    Files::UseContentFolders({});
}

TEST_F(ParticleSystemTest, AChangeOfDriftMovesThoseInFlightWithoutAJump) {
    OpenWindow(40, 20);
    particles->sprite = Resources::StandIn("spark");
    particles->rate = 0, particles->burst = 1, particles->speed = {0, 0}, particles->lifetime = {5, 5};
    particles->drift = {10, 0};
    particles->Play();
    Wait(1);
    particles->drift = {30, 0};
    Wait(1);
    DrawList list;
    list.Clear({{}, false, {}, 100, 100});
    particles->Draw(list);
    ASSERT_EQ(list.Points().size(), 4u);
    EXPECT_NEAR((list.Points()[0].x + list.Points()[3].x) / 2, 40, 1);
}

}  // namespace
