#include <algorithm>

#include "app/PopupNotice.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "ui/popup/PopupManager.h"
#include "world/OnTheMap.h"

namespace {

// The content's own notice, with its picture from the local server.
class WeekendNotice : public OnTheMap {
protected:
    static Ref<PopupNotice> Notice() { return PopupManager::Instance().GetPopup<PopupNotice>(); }

    template <class T> static Ref<T> Control(const std::string& name) {
        for (const auto& control : Notice()->gameObject->GetComponentsInChildren<T>())
            if (control->gameObject->name == name) return control;
        return nullptr;
    }

    static bool ShowsItsPicture() {
        return Notice() && Notice()->IsOpened() && !Notice()->IsAnimating() &&
               Control<Image>("IMG_notice")->IsEnabled();
    }

    long PicturesFetched(const std::string& name) const {
        return std::ranges::count_if(Paths(), [&](const std::string& path) { return path.find(name) != path.npos; });
    }
};

TEST_F(WeekendNotice, GreetsThePlayerInHisLanguageUntilHePutsItAway) {
    if (WantsPictures()) OpenWindow(1024, 768);
    UseDeviceLanguage("ko_KR");
    Later(TimeSpan::FromDays(5));  // Saturday
    Approach(16);
    ASSERT_TRUE(WaitUntil(ShowsItsPicture));
    Picture("notice");
    EXPECT_GT(PicturesFetched("weekend_recipe.ko"), 0);
    EXPECT_EQ(PicturesFetched("weekend_recipe.en"), 0);

    RestartServer();  // at another address, as with every start
    StartGame();
    ASSERT_TRUE(WaitUntil(ShowsItsPicture));
    EXPECT_EQ(PicturesFetched("weekend_recipe"), 0);
    Control<Button>("BTN_dontToday")->Click();
    ASSERT_TRUE(WaitUntil(IsLive));

    StartGame();
    EXPECT_TRUE(WaitUntil(IsLive));
    EXPECT_FALSE(Notice());
}

}  // namespace
