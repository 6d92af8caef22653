#include "app/PopupExitApp.h"
#include "app/PopupNotice.h"
#include "app/PopupWebView.h"
#include "app/loading/LoadingScene.h"
#include "assets/download/PopupDownloadAgree.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/messages/Notice.h"
#include "device/PopupAppReview.h"
#include "device/push/PopupPushOnOff.h"
#include "engine/interface/Label.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "gallery/Exhibit.h"
#include "server/PopupNetworkUnavailable.h"
#include "stage/InGameStarter.h"
#include "tools/journey/Sight.h"
#include "ui/popup/SimplePopup.h"

namespace {

void AwaitGauge() {
    const auto isLoading = [] {
        const auto status = GameObject::Find("Status");
        return status && !status->GetComponent<Label>()->GetText().empty();
    };
    EXPECT_TRUE(Visitor::WaitUntil(isLoading));
}

void AwaitIntro() { Visitor::AwaitScene("Intro"); }

void BeginFirstStage() {
    Visitor::Press("BTN_skip");
    EXPECT_TRUE(Visitor::WaitUntil([] { return bool(Sight::Hint()); })) << Sight::Describe();
}

// A start of the program with another scene.
void OpenTester() {
    InGameStarter::EndRunningStage();
    ServerModel::FinishSaving();
    Engine::Reset();
    Scene::Load("InGameTester");
}

void OpenTesterOffline() {
    OpenTester();
    Device::SetNetworkStatus("NOT_CONNECTED");
    Visitor::Press("BTN_DEV");
}

void DrawVeil() { LoadingScene::LoadScene("InGameTester"); }

void AskToDownload() {
    using enum PopupDownloadAgree::EParam;
    Visitor::Show<PopupDownloadAgree>({{F_DOWNLOAD_SIZE, 23.4f}, {B_GOTO_INGAME, false}});
}

// Its picture doesn't come.
void ShowNotice() {
    const auto notice = std::make_shared<ServerStatics::Notice>();
    notice->id = 7;
    notice->btn_sub = "BT_OK";
    Statics::Instance().notice.Set(notice->id, notice);
    Visitor::Show<PopupNotice>({{"event_id", notice->id}});
}

void ShowPage() { Visitor::Show<PopupWebView>({{PopupWebView::EParam::S_URL, "https://example.com/terms"}}); }

const bool hasTitle =
    Exhibit::Add(ERoom::TITLE, {
                                   Exhibit::View("Title_logo", [] {}).After(0.6),
                                   Exhibit::View("Title", AwaitGauge).After(0.4),
                                   Exhibit::View("Intro", AwaitIntro).After(4),
                                   Exhibit::View("GameMain_tutorial", BeginFirstStage),
                                   Exhibit::View("InGameTester_servers", OpenTester).WithIds(),
                                   Exhibit::View("InGameTester", [] { Visitor::Press("BTN_DEV"); }).After(3).WithIds(),
                                   Exhibit::View("InGameTester_offline", OpenTesterOffline).After(5).WithIds(),
                                   Exhibit::View("Loading_veil", DrawVeil).After(0.6).WithIds(),
                               });

const bool hasAlerts = Exhibit::Add(
    ERoom::MAP, {
                    Exhibit::Popup<PopupSimple>("alert", [] { SimplePopup::Alert("NOT_READY_FOR_MOVE_SEASON2"); }),
                    Exhibit::Popup<PopupSimple>("question", [] { SimplePopup::Alert_YesNo("E_FORCE_UPDATE", {}, {}); }),
                    Exhibit::Popup<PopupExitApp>(),
                    Exhibit::Popup<PopupNetworkUnavailable>(),
                    Exhibit::Popup<PopupDownloadAgree>(AskToDownload),
                    Exhibit::Popup<PopupNotice>(ShowNotice),
                    Exhibit::Popup<PopupWebView>(ShowPage),
                    Exhibit::Popup<PopupAppReview>(),
                    Exhibit::Popup<PopupPushOnOff>([] {
                        Visitor::Show<PopupPushOnOff>({{"isDisabled", true}});
                    }),
                });

}  // namespace
