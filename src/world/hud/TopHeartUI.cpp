#include "world/hud/TopHeartUI.h"

#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/clocks/InfinityHeartChecker.h"
#include "device/AnalyticsManager.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "shop/PopupHeartShop.h"
#include "social/PopupHeartBox.h"
#include "ui/QORBitmapFont.h"
#include "ui/popup/PopupManager.h"

COMPONENT(TopHeartUI);

void TopHeartUI::Describe(Fields& field) {
    TopCounterUI::Describe(field);
    FIELDS(field, _textHeartCount, _textLeftTime, _heartIcons, _fullSign, _eventText);
}

void TopHeartUI::Awake() {
    TopCounterUI::Awake();
    MessageBroker::Subscribe<ShowEventBanner>(*this, [this](const auto& message) { SetEventBubble(message); });
}

void TopHeartUI::Start() {
    SetTimer(NO_TIMER);
    const ServerModel& player = ServerModel::Instance();
    if (!player.heartSimulator || !player.infinityHeartChecker) return;  // nobody has signed in
    _heartInterval = HEART_TIME();

    const HeartSimulator& hearts = *player.heartSimulator;
    hearts.heartCountObserable().Subscribe(*this, [this](int count) { ResetHeart(count); });
    hearts.nextHeartRemainSecondsObserable().Subscribe(*this, [this](int seconds) { SetNextHeartTime(seconds); });
    ResetHeart(hearts.HeartCount());
    MessageBroker::Subscribe<MessageUpdateCount>(*this, [this](const auto& message) { SetHeartCount(message); });

    // An event may have begun before there was a map.
    InfinityHeartChecker& endless = *player.infinityHeartChecker;
    endless.Callback.Add(*this, [this](InfinityHeartChecker&) { OnInfinityHeartCheckerCallback(); });
    OnInfinityHeartCheckerCallback();
    if (endless.IsEventPlaying()) SetEventBubble({true, endless.EventName(), "start"});
}

void TopHeartUI::ResetHeart(int inCount) {
    _textHeartCount->SetText(Text::From(inCount));
    _isFull = inCount >= ServerModel::Instance().heartSimulator->maxHeartByTime();
    ShowWhetherFull();
}

void TopHeartUI::SetHeartCount(const MessageUpdateCount& message) {
    HeartSimulator& hearts = *ServerModel::Instance().heartSimulator;
    hearts.SetFakeValue(message.fakeValue);
    ResetHeart(message.Count);
    if (message.Count >= hearts.maxHeartByTime()) SetNextHeartTime(0);
    if (message.isPlayAnim) PlayArrival();
}

void TopHeartUI::SetEventBubble(const ShowEventBanner& message) {
    using namespace ProjectExtensions;
    if (_eventText && message.eventStart == "start")
        _eventText->SetText(HasLocale(message.msg) ? Locale(message.msg) : message.msg);
    TopCounterUI::SetEventBubble(message.bShow, message.eventStart);
}

// The timer

void TopHeartUI::SetTimer(const std::string& text, float scale) {
    _textLeftTime->SetText(text);
    _textLeftTime->transform->SetLocalScale({scale, scale, 1});
    ShowWhetherFull();
}

// A wrong clock stops the timer too, while hearts are missing.
void TopHeartUI::ShowWhetherFull() {
    const bool showsSign = _isFull && _textLeftTime->text() == NO_TIMER;
    _fullSign->SetActive(showsSign);
    _textLeftTime->gameObject->SetActive(!showsSign);
}

void TopHeartUI::SetNextHeartTime(int seconds) {
    if (_infinityTicker.IsRunning()) return;
    if (seconds <= 0 || float(seconds) > LONGEST_WAIT * _heartInterval) SetTimer(NO_TIMER);
    else SetTimer(Text::Format("{0:00}d{1:00}", seconds / 60, seconds % 60));
}

void TopHeartUI::OnInfinityHeartCheckerCallback() {
    _infinityTicker.Start("EndlessHearts", [this] { ShowInfinityHearts(); });
    ShowInfinityHearts();
}

void TopHeartUI::ShowInfinityHearts() {
    const ServerModel& player = ServerModel::Instance();
    const bool isEndless = player.AreHeartsEndless();
    SetInfinityHeartIconEnable(isEndless);
    if (isEndless) return SetInfinityHeartLeftTime(player.infinityHeartChecker->GetLeftTime());
    _infinityTicker.Stop();
    if (player.heartSimulator) SetNextHeartTime(player.heartSimulator->nextHeartRemainSecondsObserable().Value());
}

void TopHeartUI::SetInfinityHeartIconEnable(bool isHeartInfinite) {
    if (_heartIcons.size() < 2) return;
    _heartIcons[0]->SetActive(!isHeartInfinite);
    _heartIcons[1]->SetActive(isHeartInfinite);
}

void TopHeartUI::SetInfinityHeartLeftTime(TimeSpan left) {
    const int hours = int(left.TotalHours());
    if (hours < 1) SetTimer(Text::Format("{0:00}d{1:00}", left.Minutes(), left.Seconds()));
    else SetTimer(Text::Format("{0:00}d{1:00}d{2:00}", hours, left.Minutes(), left.Seconds()), SCALE_WITH_HOURS);
}

// The shop

void TopHeartUI::OnClick() {
    if (!MayOpenShop()) return;
    AnalyticsManager::HeartShop(AnalyticsManager::Path::UI);
    PopupManager& popups = PopupManager::Instance();
    const auto heartBox = Cast<PopupHeartBox>(popups.topPopup());
    if (!heartBox) return popups.Show<PopupHeartShop>();
    heartBox->Close();
    popups.Reserve<PopupHeartShop>();
}
