/*
 * Shows what a player meets from the title to the first stage, the developers' scenes, and the
 * alerts and notices that open over the map. The developers' scenes are mostly reached through
 * OpenScene, which puts away the running game and loads another scene in its place. Several views
 * go on from the scene that the entry before them opened, so the order of the title's list is part
 * of how it works. The alerts are a list of their own, since they belong to the map.
 */
#include "app/PopupExitApp.h"
#include "app/PopupNotice.h"
#include "app/PopupWebView.h"
#include "app/StartOptions.h"
#include "app/loading/LoadingScene.h"
#include "assets/download/PopupDownloadAgree.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/messages/Notice.h"
#include "device/PopupAppReview.h"
#include "device/push/PopupPushOnOff.h"
#include "engine/files/Files.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "gallery/Exhibit.h"
#include "server/PopupNetworkUnavailable.h"
#include "stage/InGameStarter.h"
#include "tools/journey/Sight.h"
#include "tools/maptool/TiledValidation.h"
#include "ui/popup/SimplePopup.h"

namespace {

void AwaitGauge() {
    // Both halves are needed: the label may not be there yet, and once there it may still be
    // empty. The check for null comes first, so the text is read only from a label that exists.
    const auto isLoading = [] {
        const auto status = GameObject::Find("Status");
        return status && !status->GetComponent<Label>()->GetText().empty();
    };
    EXPECT_TRUE(Visitor::WaitUntil(isLoading));
}

void AwaitIntro() { Visitor::AwaitScene("Intro"); }

void BeginFirstStage() {
    Visitor::Press("BTN_skip");
    // A hint is the sign that the first stage waits for the player. If none comes, the failure
    // carries Sight's description of the screen.
    EXPECT_TRUE(Visitor::WaitUntil([] { return bool(Sight::Hint()); })) << Sight::Describe();
}

// A start of the program with another scene.
void OpenScene(const char* name) {
    // The order counts: the stage is ended and the saving finished while the old state still
    // stands, then the engine is reset, and only then is the new scene loaded.
    InGameStarter::EndRunningStage();
    ServerModel::FinishSaving();
    Engine::Reset();
    Scene::Load(name);
}

void OpenTester() { OpenScene("InGameTester"); }

void OpenTesterWithoutServer() {
    // exchange() swaps the option and hands back the old value in one step. The short wait gives
    // the tester time to start with the changed option; after it the old server is put back for
    // the exhibits that follow.
    const std::string server = std::exchange(StartOptions::Given().server, "");
    OpenTester();
    Visitor::Wait(0.2);
    StartOptions::Given().server = server;
}

void OpenTesterOffline() {
    OpenTester();
    // The connection goes only after the scene has been loaded, so the tester meets the loss while
    // it is open.
    Device::SetNetworkStatus("NOT_CONNECTED");
}

// Goes through the LoadingScene and not through OpenScene, as the veil over the change of scenes
// is what is to be seen.
void DrawVeil() { LoadingScene::LoadScene("InGameTester"); }

// The developers' tools are in no other room, since nothing is left of the game behind them.
void OpenBundles() {
    OpenScene("BundleUploader");
    // The fields can be filled only once the scene has made them, and the bucket's field stands
    // for them all.
    Visitor::WaitUntil([] { return bool(GameObject::Find("DevBucket")); });
    // The first pair is spelled out so that the type of the list can be deduced; the others are
    // converted to it. Each pair is the name of an input field and the text that goes into it.
    for (const auto& [field, text] : {std::pair("localPath", "build/content/cdn"),
                                      {"platform", "bundles"},
                                      {"DevRegion", "here"},
                                      {"DevKeyId", "me"},
                                      {"DevSecret", "mine"},
                                      {"DevBucket", "gallery"},
                                      {"DevPath", "game"}})
        GameObject::Find(field)->GetComponent<InputField>()->SetText(text);
    Visitor::Press("BTN_check");
}

void CheckMap() {
    OpenScene("MapTool");
    Visitor::WaitUntil([] { return bool(GameObject::FindComponent<TiledValidation>()); });
    // Validate() takes a path, so the map has to be a file first. It is 4 by 4 tiles of 70 by 35,
    // with two object layers that hold no objects.
    const std::string map = Files::TemporaryFolder() + "/map.json";
    Files::Write(map, R"({"width": 4, "height": 4, "tilewidth": 70, "tileheight": 35, "layers": [
        {"type": "objectgroup", "name": "building"}, {"type": "objectgroup", "name": "building size"}]})");
    GameObject::FindComponent<TiledValidation>()->Validate(map);
}

// Opens no scene of its own: the button is in the MapTool that CheckMap() has opened, so it has to
// come after that.
void PickMap() { Visitor::Press("load"); }

void ChooseTemplates() {
    OpenScene("PrefabReplacer");
    Visitor::Press("BTN_folder");
}

void ChooseServer() { OpenScene("BriefLoader"); }

void StartQuickly() {
    // Pressed in the BriefLoader that ChooseServer() has opened. The button of the cash shop is
    // awaited as the sign that the game is there.
    Visitor::Press("BTN_DEV");
    EXPECT_TRUE(Visitor::WaitUntil([] { return bool(GameObject::Find("BTN_cashShop")); }));
}

void TryPlatform() {
    OpenScene("SdkBench");
    Visitor::WaitUntil([] { return bool(GameObject::Find("Parlo")); });
    Visitor::Press("Parlo");
    Visitor::Press("LOGIN_GUEST");
}

void AskToDownload() {
    using enum PopupDownloadAgree::EParam;
    Visitor::Show<PopupDownloadAgree>({{F_DOWNLOAD_SIZE, 23.4f}, {B_GOTO_INGAME, false}});
}

void ShowNotice(const std::string& picture) {
    const auto notice = std::make_shared<ServerStatics::Notice>();
    notice->id = 7;
    notice->web_img_url = picture;
    notice->btn_sub = "BT_OK";
    // The popup is given only an id, so the notice has to be in the statics before it opens. Both
    // notice exhibits use id 7 and differ in their picture alone.
    Statics::Instance().notice.Set(notice->id, notice);
    Visitor::Show<PopupNotice>({{"event_id", notice->id}});
}

void ShowPage() { Visitor::Show<PopupWebView>({{PopupWebView::EParam::S_URL, "https://example.com/terms"}}); }

// Keep "BriefLoader" behind "BriefLoader_servers" and "MapTool_pick" behind "MapTool": the later
// one of each pair presses a button in the scene of the earlier one.
const bool hasTitle =
    Exhibit::Add(ERoom::TITLE, {
                                   Exhibit::View("Title_logo", [] {}).After(0.6),
                                   Exhibit::View("Title", AwaitGauge).After(0.4),
                                   Exhibit::View("Intro", AwaitIntro).After(4),
                                   Exhibit::View("GameMain_tutorial", BeginFirstStage),
                                   Exhibit::View("BriefLoader_servers", ChooseServer).WithIds(),
                                   Exhibit::View("BriefLoader", StartQuickly).WithIds(),
                                   Exhibit::View("SdkBench", TryPlatform).After(0.5).WithIds(),
                                   Exhibit::View("InGameTester_servers", OpenTesterWithoutServer).WithIds(),
                                   Exhibit::View("InGameTester", OpenTester).After(3).WithIds(),
                                   Exhibit::View("InGameTester_offline", OpenTesterOffline).After(5).WithIds(),
                                   Exhibit::View("Loading_veil", DrawVeil).After(0.6).WithIds(),
                                   Exhibit::View("BundleUploader", OpenBundles).After(3).WithIds(),
                                   Exhibit::View("MapTool", CheckMap).WithIds(),
                                   Exhibit::View("MapTool_pick", PickMap).WithIds(),
                                   Exhibit::View("PrefabReplacer", ChooseTemplates).WithIds(),
                               });

// SimplePopup is the helper that is called, while PopupSimple is the type that the exhibit is
// registered for.
const bool hasAlerts = Exhibit::Add(
    ERoom::MAP, {
                    Exhibit::Popup<PopupSimple>("alert", [] { SimplePopup::Alert("NOT_READY_FOR_MOVE_SEASON2"); }),
                    Exhibit::Popup<PopupSimple>("question", [] { SimplePopup::Alert_YesNo("E_FORCE_UPDATE", {}, {}); }),
                    Exhibit::Popup<PopupExitApp>(),
                    Exhibit::Popup<PopupNetworkUnavailable>(),
                    Exhibit::Popup<PopupDownloadAgree>(AskToDownload),
                    Exhibit::Popup<PopupNotice>([] { ShowNotice(""); }),
                    Exhibit::Popup<PopupNotice>("recipe", [] { ShowNotice("WEB_IMAGE:weekend_recipe"); }).After(2),
                    Exhibit::Popup<PopupWebView>(ShowPage),
                    Exhibit::Popup<PopupAppReview>(),
                    Exhibit::Popup<PopupPushOnOff>([] {
                        Visitor::Show<PopupPushOnOff>({{"isDisabled", true}});
                    }),
                });

}  // namespace
