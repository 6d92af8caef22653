#include "share/GIFRecordUI.h"

#include <algorithm>
#include <cmath>

#include "account/QorVXP.h"
#include "account/agegate/PopupAgeGate.h"
#include "assets/download/ContentNetwork.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/OnceADay.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserFlag.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/CountryCode.h"
#include "data/statics/downloads/NativeShareData.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/DailyItemRewards.h"
#include "data/statics/service/OfflineAction.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/platform/Sharing.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "share/HvnGifManager.h"
#include "share/PopupGIFViewer.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/hud/MessageWorldMapUI.h"

COMPONENT(GIFRecordUI);

void GIFRecordUI::Describe(Fields& field) {
    FIELDS(field, _btnRecord, _btnStop, _btnExit, _edgeON, _edgeOFF, _recAnimator, _controls, _time, _length);
}

void GIFRecordUI::Awake() {
    MessageBroker::Subscribe<std::string>(*this, [this](const std::string& text) {
        if (text == EXIT_KEY) OnClickExit();
    });
    // The controls aren't on the picture. The mark is on it, and only on it.
    MessageBroker::Subscribe<MessageWorldMapUI::MessageRecordBI>(
        *this, [this](const auto& message) { _controls->alpha = message.Enabled ? 0 : 1; });
}

void GIFRecordUI::OnButtonEvent(Button& button) {
    if (_btnRecord == &button) OnClickRecord();
    else if (_btnStop == &button) OnClickStop();
    else if (_btnExit == &button) OnClickExit();
}

// Opening and closing

std::shared_ptr<ServerStatics::NativeShareData> GIFRecordUI::FindShareService() {
    static constexpr int OTHER_COUNTRIES = 3;
    const Statics& statics = Statics::Instance();
    const auto country = statics.country_code.Get(Text::ToUpper(QorVXP::CDN_COUNTRY_ISO()));
    const int network = country ? country->cdn_id : OTHER_COUNTRIES;
    const std::string deploy = QorBuildSettings::REFINED_DEPLOY_LEVEL();
    return RowFilter::First(statics.native_share_data, [&](const ServerStatics::NativeShareData& row) {
        return Text::ToUpper(row.deploy) == deploy && row.cdn_id == network;
    });
}

void GIFRecordUI::Show() {
    if (!CheckUsable()) return IndicatorUI::Show(IndicatorText::INDICATOR_SNS_SHARING_EXCESS);
    const auto onChecked = WhileThere(*this, [this](bool mayGoOn) {
        if (mayGoOn) Open();
    });
    PopupAgeGate::CheckProcess(PopupAgeGate::EReason::SHARING, onChecked);
}

void GIFRecordUI::Open() {
    _nativeShareData = FindShareService();
    if (_nativeShareData) gameObject->SetActive(true);
    else Log::Warning("No share service takes pictures from here");
}

void GIFRecordUI::OnEnable() {
    _recorder = &HvnGifManager::Instance();
    Enable();
    MessageBroker::Publish(MessageWorldMapUI::MessageSetAllUIActive{false});
    MessageBroker::Publish(MessageWorldMapUI::MessageUILock{true});
}

void GIFRecordUI::OnDisable() {
    if (_recorder) _recorder->Cancel();
    MessageBroker::Publish(MessageWorldMapUI::MessageUILock{false});
    MessageBroker::Publish(MessageWorldMapUI::MessageSetAllUIActive{true});
}

void GIFRecordUI::OnClickExit() { gameObject->SetActive(false); }

void GIFRecordUI::UpdateUI(bool inBegan) {
    _btnRecord->gameObject->SetActive(!inBegan);
    _btnStop->gameObject->SetActive(inBegan);
    _edgeOFF->SetActive(!inBegan);
    _edgeON->SetActive(inBegan);
    _recAnimator->Play(inBegan ? "Play" : "Ready");
}

void GIFRecordUI::Update() {
    const float done = _recorder->IsCapturing() ? _recorder->Progress() : 0;
    _length->fill = done;
    _time->SetText(Text::Format("0:{0:00}", int(std::ceil(Length() * (1 - done)))));
}

// Recording

static constexpr Setting GIF_RECORD_TIME{"gif_record_time", 5.f};  // seconds of a recording

float GIFRecordUI::Length() { return GIF_RECORD_TIME(); }

static constexpr Setting GIF_HTML_TEMPLATE{"gif_html_template", ""};  // the web page that shows a shared picture

// The web page on which the share service shows the picture.
std::string GIFRecordUI::SharePage() {
    std::string page = GIF_HTML_TEMPLATE();
    for (const std::string key : {"HVN_HTML_SITE_NAME", "HVN_HTML_TITLE", "HVN_HTML_DESCRIPTION"})
        page = Text::Replace(page, "[" + key + "]", ProjectExtensions::Locale(key));
    page = Text::Replace(page, "[HVN_LANGUAGE]", GameConfig::GetUserLanguageString());
    return Text::Replace(page, "[STORE_LINK]", QORCommon::marketUrl());
}

void GIFRecordUI::OnClickRecord() {
    UpdateUI(true);
    const auto onRecorded =
        WhileThere(*this, [this, page = SharePage()](const std::string& gifPath, const std::string& pngPath) {
            OnRecorded(gifPath, pngPath, page);
        });
    _recorder->Capture(Length(), onRecorded);
}

void GIFRecordUI::OnClickStop() {
    if (_recorder->Progress() * Length() < LEAST) return;
    UpdateUI(false);
    _recorder->Stop();
}

void GIFRecordUI::OnClickCancel() {
    UpdateUI(false);
    _recorder->Cancel();
}

void GIFRecordUI::OnRecorded(const std::string& gifPath, const std::string& pngPath, const std::string& page) {
    using enum PopupGIFViewer::EParam;
    if (gifPath.empty() || pngPath.empty()) return UpdateUI(false);
    // Once the popup shows which one.
    const std::function<void()> tell = [] {
        IndicatorUI::Show(IndicatorText::INDICATOR_COPY_SNS_HASH_TAG, {}, TOAST_OF_HASH_TAG,
                          IndicatorUI::TO_LOWER_EDGE);
    };
    PopupManager::Instance().Show<PopupGIFViewer>(
        {{S_FILE_PATH, gifPath}, {S_HASH_TAG, ProjectExtensions::Locale("SNS_HASH_TAG")}, {ON_OPENED, tell}},
        WhileThere(*this, [=, this](const Parameters& answer) {
            if (answer.Get<bool>(B_UPLOAD)) Upload(gifPath, pngPath, page);
            UpdateUI(false);
        }));
}

// Sharing

void GIFRecordUI::Upload(const std::string& gifPath, const std::string& pngPath, const std::string& page) {
    const auto onUploaded = SimpleLoading::ShowUntil(
        WhileThere(*this, [this](const std::optional<std::string>& link) { OnUploaded(link); }));
    _recorder->Upload(onUploaded, gifPath, pngPath, page, ContentNetwork::AddressOf(_nativeShareData->domain));
}

void GIFRecordUI::OnUploaded(const std::optional<std::string>& link) {
    if (link) Log::Info(Text::Format("SNS_SHARE_URL: {0}", *link));
    UpdateUI(false);
    if (!link || link->empty()) return;
    Sharing::ShowSheet({.body = *link, .subject = "", .mimeType = "text/plain", .chooserTitle = "Select sharing app"});
    UpdateSharingCount();
}

namespace {

const OnceADay SHARED(UserFlagExtension::SNS_SHARING_DATA, OnceADay::OfThePlayer, OnceADay::EForm::COUNTED);
const OnceADay REWARDED(UserFlagExtension::SNS_SHARING_REWARD_DATE, OnceADay::OfThePlayer);

constexpr const char* REWARD = "share/picture";

void GrantReward(const std::string& itemIds) {
    const OfflineValidationDataManager::OneChange change;
    REWARDED.Note();
    UnseenRewards::Grant(REWARD, ServerStatics::OfflineAction::ID_GET_SNS_SHARING_REWARD, itemIds);
}

}  // namespace

bool GIFRecordUI::CheckUsable() { return SHARED.Count() < QORCommon::dailySNSSharingCount(); }

void GIFRecordUI::UpdateSharingCount() {
    if (CheckUsable()) SHARED.Note();
    OnClickExit();  // the reward flies to the bars, which must be there
    CheckReward();
}

void GIFRecordUI::CheckReward() {
    using enum PopupSubtitleMissionAllClear::EParam;
    const Statics& statics = Statics::Instance();
    const auto runs =
        PermanentEventExtension::GetEnableList(statics.permanent_event, PermanentEventExtension::SNS_SHARE);
    if (runs.empty()) return;
    const int id = runs.front()->subevent_id;
    const auto reward = statics.daily_item_rewards.Get(id);
    if (!reward) return Log::Error(Text::Format("업데이트 아이템 아이디가 존재하지 않습니다.(ID : {0})", id));
    if (REWARDED.HasCome()) return;

    GrantReward(reward->item_ids);
    const auto thanks = UnseenRewards::Of(REWARD);
    PopupManager::Instance().Show<PopupSubtitleMissionAllClear>({{S_REWARD_ITEM_IDS, thanks.items},
                                                                 {V_ITEM_APPEAR_POS, Vector3()},
                                                                 {B_UPDATE_FROM_SERVER_DATA, true},
                                                                 {S_TITLE, "POPUP_SHARING_REWARDS_TITLE"},
                                                                 {ON_OPENED, thanks.receipt}});
}
