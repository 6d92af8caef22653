/*
 * Checks that the diary reports no loss when a booster taken for a stage is there again after the
 * game was killed. A test notes the state, kills and restarts the game, and asks what is lost
 * against the note.
 */
#include "tools/journey/Diary.h"

#include "server/offline/PlayingOffline.h"
#include "stage/records/Attempt.h"
#include "storage/LocalDataManager.h"

namespace {

class JourneysDiary : public PlayingOffline {
protected:
    static void Change(int action, int count) { ASSERT_TRUE(Offline().UpdateOfflineLog(action, 3, 3001, count, true)); }
    static void Begin() {
        const OfflineValidationDataManager::OneChange change;
        Change(2002, -1);
        Attempt::Begin("3:3001:1");
    }
    // The booster has to be given back before Lost compares, or it would still be missing from the
    // device.
    static std::string LostByKill() {
        Kill();
        LocalDataManager::Instance().Init("player");
        Start(true);
        Attempt::GiveBack();  // as the map does
        return Diary().Lost(Diary::EKnownBy::DEVICE);
    }
};

}  // namespace

TEST_F(JourneysDiary, ABoosterThatComesBackFromAnUnplayedStageIsNoLoss) {
    LocalDataManager::Instance().Init("player");
    Start(true);
    Change(1014, 3);
    Diary().Note();
    Begin();
    Diary().Note();
    EXPECT_EQ(LostByKill(), "");

    Begin();
    Attempt::OnPlayable();
    Diary().Note();
    EXPECT_EQ(LostByKill(), "");

    Change(1014, 1);  // a change that was taken back, as it would look
    EXPECT_THAT(Diary().Lost(Diary::EKnownBy::DEVICE), testing::HasSubstr("goods: 0 stars"));
}
