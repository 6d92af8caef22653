#include "data/model/UserFlagExtension.h"
#include "events/EventRound.h"
#include "localserver/Refusal.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/popup/PopupSimple.h"

namespace {

class CutShortStart : public OnEventDays {
protected:
    static constexpr int ZUDAVU = 3001, FERROW = 3004;
    static constexpr const char* FERROW_FLAG = "EARNED_BY_ADVERT_5";

    struct Purse {
        int hearts, boosters;
        bool operator==(const Purse&) const = default;
        friend void PrintTo(const Purse& purse, std::ostream* out) {
            *out << purse.hearts << " hearts, " << purse.boosters << " boosters";
        }
    };
    // Ferrow, whom an advert has brought.
    static std::string Earned() { return UserFlagExtension::GetText(FERROW_FLAG); }
    static Purse Owned() { return {ServerDatas::UserAttr::GetHeart(), InGameItemManager::OwnedCount(ZUDAVU)}; }

    static void PressPlay() {
        PopupInGameStart::GoStage({}, {}, {}, true);
        ASSERT_TRUE(Meets<PopupInGameStart>());
        InGameItemManager::it().EquipPassiveItem(ZUDAVU, InGameItemManager::EEquippedBy::NORMAL);
        InGameItemManager::it().EquipPassiveItem(FERROW, InGameItemManager::EEquippedBy::AD);
        Press("BTN_start");
    }
    static bool IsPlayable() {
        return Scene::Active().Name() == "GameMain" && InGame::isInitialized && InGameController::IsRunning() &&
               InGameController::Instance().Touch()->IsTouchable();
    }
};

}  // namespace

TEST_F(CutShortStart, GivesBackWhatItCostUnlessItBecamePlayable) {
    Approach(18);
    ASSERT_TRUE(WaitUntil(IsLive));
    OfflineValidationDataManager::Instance().GrantAll(1004, "3:3001:3");
    Server::Instance().userflag_update({}, FERROW_FLAG, "1", false);
    OfflineValidationDataManager::Instance().SaveData(true);
    const Purse before = Owned();
    ASSERT_EQ(before, (Purse{5, 3}));

    Order("offline/hb/log", {Fault::ERROR, Local::Refusal::NOT_SIGNED_IN});  // signed in on another device
    PressPlay();
    EXPECT_EQ(Owned(), (Purse{4, 2}));
    ASSERT_TRUE(Meets<PopupSimple>());
    Wait(3);
    EXPECT_NE(Scene::Active().Name(), "GameMain") << "nothing starts behind that alert";
    Press("BTN_confirm");
    ASSERT_TRUE(Reaches("Title"));
    ASSERT_TRUE(WaitUntil(IsLive, 60));
    EXPECT_EQ(Owned(), before);
    EXPECT_EQ(Earned(), "1");

    PressPlay();
    Wait(0.5);
    StartGame();  // the player closes the game while the stage is loaded
    ASSERT_TRUE(WaitUntil(IsLive));
    EXPECT_EQ(Owned(), before);
    EXPECT_EQ(Earned(), "1");

    PressPlay();
    ASSERT_TRUE(WaitUntil(IsPlayable, 30));
    StartGame();
    ASSERT_TRUE(WaitUntil(IsLive));
    EXPECT_EQ(Owned(), (Purse{4, 2}));
    EXPECT_EQ(Earned(), "0");
}
