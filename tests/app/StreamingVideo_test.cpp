#include "app/StreamingVideo.h"

#include <algorithm>

#include "Online.h"
#include "account/QorVXP.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/VideoUrl.h"
#include "engine/files/Files.h"
#include "engine/interface/Button.h"
#include "engine/sound/AudioSource.h"
#include "sound/SoundManager.h"
#include "ui/SimpleLoading.h"

namespace {

class Films : public Online {
protected:
    Films() {
        UseTexts("en");
        Offer(1, "film_opening", "1.0.0");
        Offer(2, "no_such_bundle", "0.9.0");
    }

    static void Offer(int id, const std::string& bundle, const std::string& sinceVersion) {
        Statics::Instance().video_url.Set(
            id, std::make_shared<ServerStatics::VideoUrl>(ServerStatics::VideoUrl{
                    id, "a.mp4", "", "assetbundles/aos/" + bundle + ".v1", "all", sinceVersion, "9.0.0", "all", ""}));
    }
    Ref<StreamingVideo> Play(const std::string& name = "a.mp4") {
        const auto player = StreamingVideo::Create();
        player->SetSubtitle({{1, 2, "FILM_OPENING_1"}});
        player->PlayVideo(name, [this] { ++ends; });
        return player;
    }
    long Downloads() const {
        return std::ranges::count_if(Paths(), [](auto& path) { return path.find("film") != path.npos; });
    }

    int ends = 0;
};

TEST_F(Films, OneIsFetchedOnceShowsItsSubtitlesAndEndsOnce) {
    const auto player = Play();
    Wait(2.5);
    EXPECT_TRUE(GameObject::Find("Shot1") && GameObject::Find("Subtitle"));
    Wait(1);
    EXPECT_FALSE(GameObject::Find("Subtitle"));
    Wait(12);
    EXPECT_TRUE(player->IsVideoShowing);
    Wait(3);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(player);

    const auto again = Play();
    Wait(2.5);
    GameObject::Find("BTN_skip")->GetComponent<Button>()->Click();
    Wait(1.1);
    EXPECT_FALSE(again);
    Wait(20);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(Downloads(), 1);
}

TEST_F(Films, TheBackKeySkipsOneAsItsButtonDoes) {
    EXPECT_FALSE(StreamingVideo::TakeBackKey());
    const auto film = Play();
    Wait(1.5);
    EXPECT_TRUE(StreamingVideo::TakeBackKey()) << "it can't be skipped yet, and still has the key";
    Wait(1);
    EXPECT_TRUE(film && GameObject::Find("BTN_skip"));
    EXPECT_TRUE(StreamingVideo::TakeBackKey());
    EXPECT_TRUE(StreamingVideo::TakeBackKey()) << "while it fades";
    Wait(1.1);
    EXPECT_FALSE(film);
    EXPECT_EQ(ends, 1);
}

TEST_F(Films, AServerThatFallsSilentHoldsThePlayerUpForAFewSecondsUnderASpinner) {
    Order("content/", {Fault::HOLD});
    Play();
    Wait(2);
    EXPECT_TRUE(SimpleLoading::IsShowing());
    Wait(20);
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_EQ(ends, 1);
}

TEST_F(Films, TheSoundTrackFollowsThePictureAndTheMusicSwitch) {
    for (const bool isMusicOn : {true, false}) {
        SoundManager::Instance().TurnBGMOn(isMusicOn);
        const auto player = Play();
        Wait(2.5);
        const auto track = player->gameObject->GetComponentInChildren<AudioSource>();
        ASSERT_TRUE(track);
        EXPECT_TRUE(track->IsPlaying());
        EXPECT_EQ(track->muted, !isMusicOn);
        player->Pause();
        EXPECT_FALSE(track->IsPlaying());
        player->Resume();
        EXPECT_TRUE(track->IsPlaying());
        player->Exit(false);
        Wait(0.3);
        EXPECT_TRUE(track && track->volume < 0.5f);
        Wait(0.2);
        EXPECT_FALSE(track);
        Wait(1.1);
    }
}

TEST_F(Films, OneThatCantBeHadEndsAtOnceAndLeavesNoFile) {
    const std::string kept = Files::SaveFolder() + "/id1_" + Files::SafeName("a.mp4");
    Play("unknown.mp4");
    Wait(2.2);
    ExpectLog(ELog::ERROR, "no video_url statics");

    Order("content/", {Fault::STATUS, 404});
    Play();
    Wait(2.2);
    EXPECT_FALSE(Files::Exists(kept));

    ASSERT_TRUE(Files::Write(kept, "<html>Sorry</html>"));
    Play();
    Wait(2.2);
    EXPECT_FALSE(Files::Exists(kept));
    EXPECT_EQ(ends, 3);
}

}  // namespace
