/*
 * Checks that registered controllers hear of days, places and focus in the right order, and that
 * the popup for leaving ends the game by one button alone. The first test lets a controller keep a
 * diary, moves the clock and the focus, and compares the whole text at the end.
 */
#include "app/AppControllers.h"

#include "Online.h"
#include "app/AppManager.h"
#include "app/PopupExitApp.h"
#include "engine/Application.h"
#include "engine/interface/Button.h"
#include "ui/popup/PopupManager.h"

namespace {

class Diary : public BaseController, public IDailyUpdatable, public IGamePlay, public IFocusUpdatable {
public:
    // Each event adds one word, so a single comparison catches a missing, doubled or misplaced
    // call.
    std::string entries;

    void InitializeController() override { entries += "begun "; }
    void FinalizeController() override { entries += "ended "; }
    void OnEnterLobby() override { entries += "map "; }
    void OnLeaveLobby() override { entries += "left "; }
    void OnNewDay() override { entries += "day "; }
    void OnNewMonth() override { entries += "month "; }
    void OnStartGame() override { entries += "started "; }
    void OnFailedGame() override { entries += "failed "; }
    void OnClearedGame() override { entries += "cleared "; }
    void OnEnterFocus(float) override { entries += "back "; }
    void OnLeaveFocus() override { entries += "away "; }
};

using Shell = Online;

TEST_F(Shell, ControllersHearOfDaysPlacesAndFocus) {
    AppControllers& all = AppControllers::Instance();
    const auto diary = std::make_shared<Diary>(), twin = std::make_shared<Diary>();
    EXPECT_TRUE(all.Register(diary));
    // A second one of the same type is refused and must not even be begun, as its empty entries
    // show.
    EXPECT_FALSE(all.Register(twin));
    EXPECT_EQ(all.Get<Diary>(), diary);

    const int month = DateTime::Now().Month();
    std::string expected = "begun ";
    // A new month is told instead of a new day, not along with it: from 17 January there are 14
    // days and then one month.
    while (DateTime::Now().Month() == month) {
        Later(TimeSpan::FromDays(1));
        Wait(1.2);
        expected += DateTime::Now().Month() == month ? "day " : "month ";
    }
    all.StartRoutine(all.Co_LeftLobby());
    all.StartRoutine(all.Co_ClearGame());
    Application::SetFocused(false);
    Application::SetFocused(true);
    all.Clear();
    EXPECT_EQ(diary->entries, expected + "left cleared away back ended ");
    EXPECT_EQ(twin->entries, "");
}

TEST_F(Shell, OnlyTheOneButtonQuits) {
    for (const std::string way : {"", "BTN_close", "BTN_no", "BTN_yes"}) {
        AppManager::it().ShowExitAppPopup(true);
        // Asked for twice, the popup must still be there once.
        AppManager::it().ShowExitAppPopup(true);
        Wait(1);
        ASSERT_EQ(PopupManager::Instance().displayedPopupCount(), 1);
        if (way.empty()) PopupManager::Instance().OnAndroidBackButton();
        else GameObject::Find(way)->GetComponent<Button>()->Click();
        Wait(1);
        EXPECT_EQ(Application::IsQuitting(), way == "BTN_yes") << way;
    }
}

}  // namespace
