#include <gmock/gmock.h>

#include "app/PopupNotice.h"
#include "app/PopupWebView.h"
#include "assets/UrlImageLoader.h"
#include "assets/pictures/AlphaMask.h"
#include "data/Tables.h"
#include "data/statics/messages/Notice.h"
#include "engine/Application.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/network/LocalServer.h"
#include "engine/platform/Device.h"
#include "engine/platform/WebView.h"
#include "server/Screens.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Pages : public WithScreens<Tables> {
protected:
    Pages() {
        Device::SetNetworkStatus("WIFI");
        Device::SetBrowser([this](const std::string& address) { browsed.push_back(address); });
    }

    static bool Opens() {
        return WaitUntil([] { return Top() && Top()->IsOpened() && !Top()->IsAnimating(); }, 2);
    }
    static bool Closes() {
        return WaitUntil([] { return !Top(); }, 2);
    }
    static void Touch(const std::string& name) { Tap(WindowPoint(Control(name)->transform->Position())); }

    std::vector<std::string> browsed;
};

class NoticePopup : public Pages {
protected:
    void Show(const std::string& columns) {
        Table("notice", R"([{"id": 7, "enabled": 1, "type": 1, "start": "2000-01-01 00:00:00",
                             "end": "2099-01-01 00:00:00", )" +
                            columns + "}]");
        PopupManager::Instance().Show<PopupNotice>({{"event_id", 7}});
        ASSERT_TRUE(Opens());
    }
};

TEST_F(NoticePopup, ShowsThePictureOfItsGroupAndCanBePutAwayForToday) {
    const std::string png = AlphaMask::TextureOf(*Resources::Load<Sprite>("icon_gift"))->EncodePng();
    LocalServer server([&png](const std::string&) { return "HTTP/1.1 200 OK\r\n\r\n" + png; });
    UrlImageLoader::Instance().Init("", nullptr, nullptr, 1000, 1000, 0, 10);
    Table("web_image_url",
          R"([{"id": 1, "group": "fair", "language": "all", "url": ")" + server.Address("/fair") + "\"}]");
    Show(R"("web_img_url": "WEB_IMAGE:fair", "btn_sub": "BT_OK", "bt_link": "https://example.com/fair")");
    EXPECT_TRUE(Control("IMG_notice")->GetComponent<Image>()->sprite);
    Picture("notice");

    Touch("BTN_update");
    EXPECT_THAT(browsed, ElementsAre("https://example.com/fair"));
    const auto notice = Statics::Instance().notice.Get(7);
    EXPECT_TRUE(notice->CheckEvent(ServerStatics::Notice::E_NOTICE_TYPE::worldmap));
    Touch("BTN_dontToday");
    EXPECT_TRUE(Closes());
    EXPECT_FALSE(notice->CheckEvent(ServerStatics::Notice::E_NOTICE_TYPE::worldmap));
}

TEST_F(NoticePopup, OpensNothingButWebPagesAndClosesWithoutAPicture) {
    Show(R"("btn_sub": "BT_OK", "bt_link": "file:///http")");
    Touch("BTN_update");
    EXPECT_THAT(browsed, IsEmpty());
    Touch("BTN_close");
    ASSERT_TRUE(Closes());

    UseTexts("ko");
    Show(R"("btn_sub": "None")");
    EXPECT_FALSE(Control("BTN_update"));
    Picture("notice_ko");
    Touch("BTN_ok");
    EXPECT_TRUE(Closes());
}

struct ScriptedWebView : NativeWebView {
    void ClearCache() override {}
    void SetOptions(bool, bool) override {}
    void SetFrame(Rect pixels) override { frame = pixels; }
    void Load(const std::string& address, Ref<WebView> asker) override { shown = address, listener = asker; }
    std::string ShownAddress() const override { return shown; }
    void AddJavaScript(const std::string& script) override { scripts.push_back("add " + script); }
    void EvaluateJavaScript(const std::string& script) override { scripts.push_back("run " + script); }
    void Hide(float) override { shown.clear(); }

    Rect frame;
    std::string shown;
    Ref<WebView> listener;
    std::vector<std::string> scripts;
};

class WebPopup : public Pages {
protected:
    WebPopup() { WebView::SetNativeView(view); }
    const std::shared_ptr<ScriptedWebView> view = std::make_shared<ScriptedWebView>();
};

TEST_F(WebPopup, OnlyPagesOfTheSiteThatWasAskedForGetThePlayersData) {
    using enum PopupWebView::EParam;
    PopupManager::Instance().Show<PopupWebView>(
        {{S_URL, "https://help.example/form"}, {S_JAVASCRIPT, "data"}, {S_JAVASCRIPT_FUNCTION, "fill()"}});
    ASSERT_TRUE(Opens());
    Frames(3);
    Picture("web");
    EXPECT_EQ(view->shown, "https://help.example/form");
    EXPECT_NEAR(view->frame.x + view->frame.width / 2, 568, 1);

    for (const char* foreign : {"http://help.example/form", "https://help.example.evil.example/", "about:blank",
                                "https://help.example@evil.example/", "https://evil.example/https://help.example/"}) {
        view->shown = foreign;
        view->listener->onPageFinished(200);
    }
    EXPECT_THAT(view->scripts, IsEmpty());
    view->shown = "https://HELP.example?page=2";
    view->listener->onPageFinished(500);
    EXPECT_THAT(view->scripts, ElementsAre("add data", "run fill()"));
    EXPECT_FALSE(Control("TXT_loading"));

    view->listener->onPageError(-2, "No such host");
    EXPECT_EQ(Control("TXT_loading")->GetComponent<Label>()->GetText(), "No such host");
}

TEST_F(WebPopup, EveryWayOutHidesThePageAndTellsTheCallerOnce) {
    const std::function<void()> waysOut[] = {
        [] { Touch("BTN_right"); },
        [this] { view->listener->onShouldClose(); },
        [] { PopupManager::Instance().OnAndroidBackButton(); },
        [] { Application::SetPaused(true), Application::SetPaused(false); },
    };
    for (const auto& leave : waysOut) {
        int closed = 0;
        PopupWebView::OpenPopup("https://example.com/terms", false, [&closed] { ++closed; });
        ASSERT_TRUE(Opens());
        leave();
        EXPECT_EQ(view->shown, "");
        ASSERT_TRUE(Closes());
        EXPECT_EQ(closed, 1);
    }
}

TEST_F(WebPopup, WithoutAnAddressItSaysSoAndWithoutAViewTheBrowserOpens) {
    int closed = 0;
    PopupWebView::OpenPopup("None", true, [&closed] { ++closed; });
    ASSERT_TRUE(WaitUntil([&closed] { return closed == 1; }, 2));
    EXPECT_EQ(Shown(), "URL is null");

    WebView::SetNativeView(nullptr);
    for (const char* address : {"https://example.com/terms", "javascript:http://"})
        PopupWebView::OpenPopup(address, false, [&closed] { ++closed; });
    EXPECT_THAT(browsed, ElementsAre("https://example.com/terms"));
    EXPECT_EQ(closed, 3);
}

}  // namespace
