#include "events/quillon/UIBookmarkQuillon.h"

#include <algorithm>

#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/Unasked.h"
#include "core/routines/WaitForSignal.h"
#include "data/TimeLeft.h"
#include "data/model/ServerModel.h"
#include "data/model/records/events/QuestInfo.h"
#include "data/model/records/events/QuillonInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/events/EventGifts.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/events/QuillonQuest.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"
#include "events/high_level/HighLevel.h"
#include "events/pizza/Pizza.h"
#include "events/quillon/PopupQuillon.h"
#include "events/quillon/PopupQuillonQuestRefresh.h"
#include "events/quillon/QuestDisplay.h"
#include "events/quillon/Quillon.h"
#include "events/quillon/QuillonQuestManager.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/shared/RoundRequest.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "sound/SoundManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/BalancedLines.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

using EventHelper::Quillon;
using ProjectExtensions::Locale;

COMPONENT(UIBookmarkQuillon);

namespace {

void PlaySound(const char* name) {
    SoundManager::Instance().PlaySFX(Text::Format("UI_Nooklingsquillon_Questpannel_{0}", name));
}

const std::shared_ptr<ServerDatas::QuestInfo>& Record() { return ServerModel::Instance().quest_info; }
int TierOfQuest() { return Record() ? ExtensionMethod::IntValue(Record()->tier) : 1; }
bool IsRewardDue() { return Record() && Record()->point >= Record()->goal && !Record()->quest_reward; }

// Lives in a routine, and ends with it, however that ends.
struct Processing {
    explicit Processing(bool& flag) : flag(flag) { flag = true; }
    Processing(const Processing&) = delete;
    ~Processing() { flag = false; }
    bool& flag;
};

}  // namespace

void UIBookmarkQuillon::Describe(Fields& field) {
    UIBookmarkBase::Describe(field);
    FIELDS(field, IMG_questBackground, IMG_questIcon, IMG_questOptionIcon, IMG_questGauge, IMG_batteryGauge,
           IMG_gaugeLine1, IMG_gaugeLine2, IMG_gaugeLine3, IMG_gaugeLine4, IMG_glow, IMG_glow2, BTN_refresh, BTN_info);
    FIELDS(field, TXT_questTitle, TXT_questCount, TXT_questTime, TXT_readyTitle, TXT_readyTime, RT_quest,
           RT_questGaugeBg, RT_rewardBattery, RT_rewardBonus, RT_helpBalloon, RT_ready);
    FIELDS(field, batteryLionSpine, ready3NooklingsSpine, batteryIconSpine, batteryLionCanvas, helpCanvasGroup);
}

// Setting up

void UIBookmarkQuillon::StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) {
    UIBookmarkBase::StartBookmark(popup, column);
    e = nullptr;
    remainTime = -1;
    const auto round = Quillon::It().RoundToShow();
    if (!round) return;
    // What the stage brings while only the server is silent counts all the same, and goes there later.
    Quillon::It().SetOfflineMode(Device::NetworkStatus() == "NOT_CONNECTED");
    if (!NetworkHelper::IsOnline()) return;
    e = round;
    UpdateBookmarkInfo();
    if (std::exchange(isInit, true)) return;
    _Setup();
    OnEnable();
}

// Also when it has waited for a place in the column, or for its popup to show.
void UIBookmarkQuillon::OnEnable() {
    if (isInit && gameObject->IsActive()) StartRoutine(Co_Setup());
}

void UIBookmarkQuillon::_Setup() {
    maskPosition1 = RT_quest->transform;
    maskPosition2 = BTN_refresh->transform;
    stepSize = BATTERY_WIDTH / float(Quillon::MaxBattery());
    IMG_questIcon->gameObject->SetActive(false);
    SetUiMode(CurrentStatus());
    _SetupBattery();
    TXT_readyTitle->SetText("");
    TXT_questTitle->SetText("");
    batteryLionSpine->Play("idle1", true);
    RT_helpBalloon->gameObject->SetActive(false);
    Quillon::It().BatteryDestPosition = batteryLionSpine->transform;
}

void UIBookmarkQuillon::_SetupBattery() {
    int number = 0;
    for (const auto& line : {IMG_gaugeLine1, IMG_gaugeLine2, IMG_gaugeLine3, IMG_gaugeLine4}) {
        line->gameObject->SetActive(Quillon::MaxBattery() > ++number);
        line->GetRect().SetAnchoredPosition({stepSize * float(number), 0});
    }
}

// First what the device knows, then what the server says. Whoever only wants to play doesn't wait for that.
Routine UIBookmarkQuillon::Co_Setup() {
    const Unasked setup;
    co_await NextFrame();
    mayAskForQuest = !Quillon::It().HasOldRecords();  // else the server comes first: it has yet to begin the round
    co_await Co_RefreshInfo(true);
    co_await Co_RefreshInfo(false);
    isUpToDate = true;
}

UIBookmarkQuillon::Status UIBookmarkQuillon::CurrentStatus() {
    return Quillon::It().IsBatteryFull() ? Status::Ready : Status::Quest;
}

void UIBookmarkQuillon::SetUiMode(Status status) {
    RT_ready->gameObject->SetActive(status == Status::Ready);
    for (GameObject* part : {RT_quest->gameObject, BTN_refresh->gameObject}) part->SetActive(status == Status::Quest);
}

void UIBookmarkQuillon::UpdateBookmarkInfo() {
    if (!e || !gameObject->IsActiveSelf()) return;
    const TimeSpan left = e->GetLeftTime();
    remainTime = TimeLeft::WholeSeconds(left);
    if (remainTime < 0) return;
    for (const auto& label : {TXT_questTime, TXT_readyTime}) label->SetText(TimeLeft::OnBanner(left));
}

// Refreshing

Routine UIBookmarkQuillon::Co_RefreshInfo(bool skipCheckServer) {
    co_await Until([this] { return !isProcessing; });
    const Processing processing(isProcessing);
    if (!skipCheckServer) co_await Co_CheckServer();
    const Status status = CurrentStatus();
    SetUiMode(status);
    if (status == Status::Quest && !Quillon::It().CurrentQuest()) ShowGlows();
    co_await Co_SetBattery(true);
    co_await Co_TransiteUI(status, true);
}

// Sends what has waited for a network.
Routine UIBookmarkQuillon::Co_CheckServer() {
    Quillon& quillon = Quillon::It();
    Server& server = Server::Instance();
    const auto round = e;  // the bookmark may start again during a wait, and find none
    if (!round) co_return;
    const int race = round->subevent_id;
    const int waiting = NetworkHelper::IsOnline() ? quillon.GetProgressData(race) : 0;  // or it would be noted twice
    if (NetworkHelper::IsOnline() && quillon.GetBackupData(race) > 0) quillon.ClaimBattery(race, {});
    Json calls = Json::Array();
    calls.Add(server.quillon({}, round->IsLocalTimeBase(), race, true));
    calls.Add(server.advertise({}, true));
    calls.Add(server.userAttr({}, true));  // what the quest has cost, when that answer was lost
    if (waiting != 0) {
        quillon.ResetProgressData(race, false);
        QuillonQuestManager::It().UpdatePoint_Directly(*round, waiting, calls);
    }

    const RoundRequest request(calls);
    co_await request.Wait();
    if (!request.HasSucceeded()) co_return;
    quillon.OnQuestKnown();
    mayAskForQuest = true;
    if (UnseenRewards::Of(Quillon::REWARDS)) co_await Co_ShowRewards("", "");
}

Routine UIBookmarkQuillon::Co_TransiteUI(Status status, bool skipAnimation) {
    if (status == Status::Ready) {
        co_await Co_ReadyProcess(skipAnimation);
        co_return;
    }
    Quillon& quillon = Quillon::It();
    if (quillon.NeedQuest() && std::exchange(mayAskForQuest, false)) {
        bool isAnswered = false;  // what came of it is seen below
        co_await quillon.Co_AskForQuest(quillon.IsTutorial() ? Quillon::METHOD_TUTO1 : Quillon::METHOD_NONE,
                                        &isAnswered);
    }
    if (quillon.CurrentQuest()) co_await Co_QuestProcess();
    else ShowGlows();
}

// The quest

Routine UIBookmarkQuillon::Co_QuestProcess() {
    co_await Co_ReportStreaks();
    const auto current = Quillon::It().CurrentQuest();
    if (!current) co_return;
    co_await Co_ShowQuest(*current);
    if (!IsRewardDue()) co_return;
    bool isPaid = false;
    co_await Co_QuestRewardProcess(&isPaid);
    if (!isPaid) co_return;
    mayAskForQuest = true;
    co_await Co_SetBattery(false);
    co_await Co_TransiteUI(CurrentStatus(), false);
}

// A new one is written before the player's eyes; then the gauge rises from what they saw last.
Routine UIBookmarkQuillon::Co_ShowQuest(ServerStatics::QuillonQuest quest) {
    SetUiMode(Status::Quest);
    const int goal = std::max(1, Record()->goal), point = std::clamp(Record()->point, 0, goal);
    const bool hasBonus = Record()->HasBonusReward();
    IMG_questBackground->sprite = WorldMapAssetBundleManager::GetObject<Sprite>(
        Quillon::It().AssetBundlePath(), Text::Format("bg_mission_{0}", TierOfQuest()));
    QuestDisplay::ShowIcons(quest, *IMG_questIcon, *IMG_questOptionIcon, ICON_Y);
    const std::string title = QuestDisplay::TitleOf(quest);
    if (ELOCAL_DATA_KEY::QUILLON_PREV_QUEST_ID.Get() == quest.id) {
        StartRoutine(Co_Glow(0));
        SetBalancedText(*TXT_questTitle, title);
        StopRoutine("Co_HelpBalloon");
        StartRoutine(Co_HelpBalloon(), "Co_HelpBalloon");
    } else {
        StartRoutine(Co_Glow(FADE));
        co_await Seconds(0.5);
        SetBalancedText(*TXT_questTitle, title);
        const std::string lines = TXT_questTitle->GetText();  // so that no word jumps to the next as it is written
        TXT_questTitle->SetText("");
        Tween::Write(*TXT_questTitle, lines, TYPING_DURATION);
        ELOCAL_DATA_KEY::QUILLON_PREV_QUEST_ID.Set(quest.id);
        ELOCAL_DATA_KEY::QUILLON_PREV_NOCHANGE_COUNT.Set(0);
        ELOCAL_DATA_KEY::QUILLON_PREV_QUEST_POINT.Set(0);
    }
    RT_rewardBonus->gameObject->SetActive(hasBonus);
    RT_rewardBattery->gameObject->SetActive(!hasBonus);
    batteryIconSpine->Play(Text::Format("idle{0}", TierOfQuest()), true);

    const int shown = std::min(ELOCAL_DATA_KEY::QUILLON_PREV_QUEST_POINT.Get(), goal);
    co_await Co_SetProgress(shown, goal, hasBonus);
    if (point != shown) co_await Co_SetProgress(point, goal, hasBonus);
}

Routine UIBookmarkQuillon::Co_ReportStreaks() {
    Json calls = Json::Array();
    for (const EventHelper::EventBase* event :
         std::initializer_list<const EventHelper::EventBase*>{&EventHelper::Pizza::It(), &EventHelper::HighLevel::It()})
        QuillonQuestManager::It().EventQuestProcess(event->EVENT_KEY(),
                                                    QuillonQuestManager::Const::Action::WinningStreak, calls);
    if (calls.Count() == 0) co_return;
    const RoundRequest request(calls);
    co_await request.Wait();
}

float UIBookmarkQuillon::CalculateWidth(float maxWidth, int point, int goal) {
    const float width = (maxWidth - PROGRESS_WIDTH_GAP) * float(point) / float(goal);
    return width > 0 ? std::max(width, PROGRESS_WIDTH_MIN) : 0;
}

Routine UIBookmarkQuillon::Co_SetProgress(int point, int goal, bool hasBonus) {
    const int shown = std::min(ELOCAL_DATA_KEY::QUILLON_PREV_QUEST_POINT.Get(), goal);
    const double duration = shown < point ? PROGRESS_DURATION : 0;
    const float maxWidth = hasBonus ? PROGRESS_WIDTH_WITH_BONUS : PROGRESS_WIDTH;
    const Vector2 size{CalculateWidth(maxWidth, point, goal), PROGRESS_HEIGHT};
    const auto write = [label = TXT_questCount, goal](float count) {
        label->SetText(Text::Format("{0}/{1}", int(count), goal));
    };
    RT_questGaugeBg->SetSize({maxWidth, PROGRESS_HEIGHT});
    if (duration > 0) {
        Tween::Size(IMG_questGauge->GetRect(), size, duration);
        Tween::Value(*TXT_questCount, float(shown), float(point), duration, write);
        co_await Seconds(duration);
        PlaySound("Goalguagefill");
        if (point >= goal) {
            batteryIconSpine->Play(Text::Format("start{0}", TierOfQuest()));
            batteryIconSpine->Queue(Text::Format("idle{0}", TierOfQuest()), true);
        }
    }
    IMG_questGauge->GetRect().SetSize(size);
    write(float(point));
    ELOCAL_DATA_KEY::QUILLON_PREV_QUEST_POINT.Set(point);
}

// Its reward. Nothing is shown that the server hasn't paid.

Routine UIBookmarkQuillon::Co_QuestRewardProcess(bool* isPaid) {
    if (!e) co_return;
    const int tier = TierOfQuest();
    const RoundRequest request([this](const ServerCallback& answered) { Quillon::ClaimQuest(*e, answered); });
    co_await request.Wait();
    *isPaid = request.HasSucceeded() && Record() && Record()->quest_reward;
    if (!*isPaid) co_return;

    std::string batteries = Text::Format("gauge_{0}", tier), gift;
    const std::string extra = Record()->reward;
    if (Text::Contains(extra, "gauge_")) batteries += "," + extra;
    else if (Text::Contains(extra, "gift_")) gift = Text::Replace(extra, "gift_", "");
    co_await Co_ShowRewards(batteries, gift);
}

Routine UIBookmarkQuillon::Co_ShowRewards(std::string batteries, std::string gift) {
    using enum PopupAngelReward::EParam;
    constexpr int CARD_SIZE = 110;
    // Of two at a time, the second would be refused. The player may have opened something meanwhile, or go to the
    // stage.
    co_await Until([popup = parentPopup, isUnasked = Unasked::IsNow()] {
        const PopupManager& popups = PopupManager::Instance();
        const bool isFree = !isUnasked || (popups.topPopup() == popup && !popup->IsJoiningStage());
        return isFree && !popups.GetPopup<PopupAngelReward>();
    });
    const auto prizes = UnseenRewards::Of(Quillon::REWARDS);
    if (!prizes && batteries.empty() && gift.empty()) co_return;  // they were shown meanwhile
    std::vector<Parameters> pages;
    if (const auto prize = gift.empty() ? nullptr : ServerStatics::EventGifts::GetByCode(gift))
        pages.push_back({{B_UPDATE_FROM_SERVER_DATA, true},
                         {S_REWARD_CARD_WEB_IMAGE,
                          Text::Format("{0},{1},{2},{2}", prize->extra_info, Locale(prize->name), CARD_SIZE)}});
    WaitForSignal arrived;
    const std::function<void()> onArrived = arrived;
    Parameters page{{B_UPDATE_FROM_SERVER_DATA, true}, {C_DST_CALLBACK, onArrived}};
    if (!batteries.empty()) page.Set(S_REWARD_BATTERY, batteries);
    if (prizes) {
        page.Set(S_REWARD_ITEM_IDS, prizes.items);
        page.Set(ON_OPENED, prizes.receipt);
    }
    pages.push_back(page);

    PopupAngelReward::Show({}, false, pages);
    co_await arrived.Wait();
}

// The battery

Routine UIBookmarkQuillon::Co_SetBattery(bool skipAnimation) {
    constexpr int EATING_ORDER = 20;  // above its popup
    const int battery = std::min(Quillon::It().Gauge(), Quillon::MaxBattery()),
              before = std::exchange(prevBattery, battery);
    RectTransform& gauge = IMG_batteryGauge->GetRect();
    const auto widthOf = [this](int charges) { return Vector2(stepSize * float(charges), BATTERY_HEIGHT); };
    gauge.SetSize(widthOf(before));
    if (!skipAnimation && before < battery) {
        batteryLionSpine->Play("eat");
        batteryLionCanvas->overridesSorting = true;
        if (parentPopup) {
            batteryLionCanvas->SetSortingLayer(parentPopup->sortingLayerName());
            batteryLionCanvas->sortingOrder = parentPopup->sortingOrder() + EATING_ORDER;
        }
        co_await Seconds(0.6);
        PlaySound("Guagefill");
        for (int charges = before; charges <= battery; ++charges) {
            Tween::Size(gauge, widthOf(charges), BATTERY_STEP_DURATION).Ease(EEase::LINEAR);
            co_await Seconds(BATTERY_STEP_DURATION);
        }
        batteryLionCanvas->overridesSorting = false;
    }
    gauge.SetSize(widthOf(battery));

    const bool isFull = battery >= Quillon::MaxBattery();
    if (isFull && !skipAnimation && before != battery) {
        batteryLionSpine->Play("start1");
        batteryLionSpine->Queue("idle2", true);
        SoundManager::Instance().PlaySFX("Object_BatteryKeeper");
    } else {
        batteryLionSpine->Play(isFull ? "idle2" : "idle1", true);
    }
}

Routine UIBookmarkQuillon::Co_ReadyProcess(bool skipAnimation) {
    SetUiMode(Status::Ready);
    co_await Co_Glow(skipAnimation ? 0 : FADE);
    const std::string title = Locale("QUILLON_READY_TITLE");
    if (skipAnimation) {
        TXT_readyTitle->SetText(title);
        ready3NooklingsSpine->Play("idle1", true);
    } else {
        TXT_readyTitle->SetText("");
        Tween::Write(*TXT_readyTitle, title, TYPING_DURATION);
        ready3NooklingsSpine->Play("start1");
        ready3NooklingsSpine->Queue("idle1", true);
    }
}

// Glows and advice

static constexpr float SOFT = 0.25f;  // of the second glow, which lies over the quest

// In the place of a quest that has yet to come.
void UIBookmarkQuillon::ShowGlows() {
    RT_quest->gameObject->SetActive(false);
    for (const auto& [glow, alpha] : {std::pair(IMG_glow, 1.f), {IMG_glow2, SOFT}}) {
        Tween::Kill(*glow->gameObject);
        glow->SetAlpha(alpha);
        glow->gameObject->SetActive(true);
    }
}

Routine UIBookmarkQuillon::Co_Glow(double duration) {
    const auto fade = [this](float first, float second) {
        Tween::Fade(*IMG_glow, first, FADE);
        Tween::Fade(*IMG_glow2, second, FADE);
    };
    if (duration > 0) {
        PlaySound("Appear");
        AnimateClick();
        for (const auto& glow : {IMG_glow, IMG_glow2}) {
            if (!glow->gameObject->IsActiveSelf()) glow->SetAlpha(0);
            glow->gameObject->SetActive(true);
        }
        fade(1, SOFT);
        co_await Seconds(FADE + duration);
        fade(0, 0);
        co_await Seconds(FADE);
    }
    for (const auto& glow : {IMG_glow, IMG_glow2}) glow->gameObject->SetActive(false);
}

// Stages without progress after which Quillon offers another quest
static constexpr Setting QUILLON_HELP_CONDITION{"quillon_help_condition", 2};

// Whoever has played several stages without getting anywhere is told that they can have another quest.
Routine UIBookmarkQuillon::Co_HelpBalloon() {
    using namespace ELOCAL_DATA_KEY;
    if (!Quillon::It().CurrentQuest() || Record()->point >= 1 || Quillon::It().IsTutorialQuest()) co_return;
    const auto lastStart = INGAME_DATA_LATEST_START_TIME.Get();
    if (lastStart != QUILLON_PREV_START_TIME.Get()) {
        QUILLON_PREV_START_TIME.Set(lastStart);
        QUILLON_PREV_NOCHANGE_COUNT.Set(QUILLON_PREV_NOCHANGE_COUNT.Get() + 1);
    }
    if (QUILLON_PREV_NOCHANGE_COUNT.Get() < QUILLON_HELP_CONDITION()) co_return;

    helpCanvasGroup->alpha = 0;
    RT_helpBalloon->gameObject->SetActive(true);
    co_await Seconds(1);
    Tween::Fade(*helpCanvasGroup, 1, FADE);
    co_await Seconds(FADE + 3);
    Tween::Fade(*helpCanvasGroup, 0, FADE);
    co_await Seconds(FADE);
    RT_helpBalloon->gameObject->SetActive(false);
}

// Buttons

void UIBookmarkQuillon::OnButtonEvent(Button& button) {
    if (!e) return;
    if (BTN_info == &button) OpenInfo();
    else if (isProcessing) return;
    else if (BTN_refresh == &button) AskForOtherQuest();
    else UIBookmarkBase::OnButtonEvent(button);
}

static void OfferForCash() { PopupManager::Instance().Show<PopupQuillonQuestRefresh>(); }

static void WatchAdvertForQuest() {
    if (!Quillon::It().IsActive()) return;  // the errands have ended behind the question
    const auto onChecked = [](bool isAllowed) {
        if (!isAllowed) OfferForCash();
    };
    ADsWrapper::Instance().TryViewAdvertiseWithAgePolicy(ADsWrapper::AdsType::QuillonQuestRefresh, onChecked);
}

void UIBookmarkQuillon::AskForOtherQuest() {
    const Quillon& quillon = Quillon::It();
    const auto& info = ServerModel::Instance().quillon_info;
    if (!quillon.CurrentQuest() || IsRewardDue()) {  // what the server has refused is tried again, and costs nothing
        StartRoutine(Co_RefreshInfo(false));
    } else if (quillon.IsTutorialQuest()) {
        SimplePopup::Alert("QUILLON_TUTORIAL_WARNING_TITLE");
    } else if (info && info->free_change_ticket) {
        StartRoutine(Quillon::It().RefreshQuest(Quillon::METHOD_AD, {}));
    } else if (!ADsWrapper::Instance().IsAvailable(ADsWrapper::AdsType::QuillonQuestRefresh, false)) {
        OfferForCash();
    } else if (Record()->point < 1) {
        WatchAdvertForQuest();
    } else {
        SimplePopup::Confirm(
            {.text = "QUILLON_REFRESH_WARNING_TITLE", .yesButtonText = "BT_REFRESH", .noButtonText = "BT_CANCEL"},
            WatchAdvertForQuest);
    }
}

void UIBookmarkQuillon::OpenInfo() {
    AnimateClick();
    PopupManager::Instance().Show<PopupQuillon>({{PopupQuillon::HIDE_START_BUTTON, true}});
    ELOCAL_DATA_KEY::QUILLON_SEASON.In(e->subevent_id).Set(true);
}
