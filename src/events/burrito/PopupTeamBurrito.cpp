#include "events/burrito/PopupTeamBurrito.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/TimeLeft.h"
#include "data/model/ServerModel.h"
#include "data/model/records/team/TeamInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/burrito/Burrito.h"
#include "events/burrito/PopupTeamBurritoInfo.h"
#include "events/burrito/PopupTeamBurritoTable.h"
#include "events/rewards/PopupAngelReward.h"
#include "locale/ProjectExtensions.h"
#include "server/UnseenRewards.h"
#include "sound/SoundManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "team/TeamSystemHelper.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

POPUP(PopupTeamBurrito, "Event/TeamBurrito");

using EventHelper::Burrito;
using ProjectExtensions::Locale;

static constexpr double GAUGE_SECONDS = 0.5;

void PopupTeamBurrito::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_emblem, IMG_gauge, TXT_teamName, TXT_gaugeCurrent, TXT_gaugeTotal, TXT_remainTime, BTN_info,
           BTN_close, _table, _skeletonMainCharacter, _skeletonCompleteBadge);
}

void PopupTeamBurrito::PrevOpen() {
    QorPopup::PrevOpen();
    _skeletonCompleteBadge->gameObject->SetActive(false);
    _event = Burrito::It().RoundToShow();
    if (!_event) return;
    _reward = GetParam<std::string>(PARAM_KEY::HAS_REWARD);
    if (ExtensionMethod::IsNullOrEmpty(_reward)) _reward.clear();

    ShowTeam();
    const int lastPoint = GetParam<int>(PARAM_KEY::LAST_POINT);
    SetGauge(lastPoint);
    const bool isAtRest = lastPoint == Burrito::Total() && Burrito::IsDone() && _reward.empty();
    _skeletonMainCharacter->Play(isAtRest ? "hug1" : "idle1", true);
    StartRoutine(Co_RemainTime());
    SoundManager::Instance().PlayThemaBGM("BGM_Popup_burrito");
}

void PopupTeamBurrito::ShowTeam() {
    if (const auto team = ServerModel::Instance().my_team_info) {
        TeamSystemHelper::ShowSprite(IMG_emblem, TeamSystemHelper::EMBLUM_PREFIX_SMALL + team->emblem);
        TXT_teamName->SetText(Label::Plain(team->name));
    }
    _table->Init();
}

void PopupTeamBurrito::PostOpen() {
    QorPopup::PostOpen();
    if (!_event) return;
    StartRoutine(Co_Update());
    Burrito::It().UpdateUserFlagData();  // the next visit begins where this one ends
    Burrito::It().HasUpdatedFirstPoint = false;
}

// Whoever leaves early has the reward all the same, and sees it now.
void PopupTeamBurrito::PostClose() {
    if (!_event) return;
    SoundManager::Instance().StopThemaBGM();
    ShowReward();
}

void PopupTeamBurrito::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Exit();
    if (BTN_info == &button) PopupManager::Instance().Show<PopupTeamBurritoInfo>();
}

Routine PopupTeamBurrito::Co_RemainTime() {
    for (TimeSpan left = _event->GetLeftTime(); left >= TimeSpan(); left = _event->GetLeftTime()) {
        TXT_remainTime->SetText(TimeLeft::Of(left) + " " + Locale("TIME_LEFT"));
        co_await Seconds(1);
    }
    TXT_remainTime->SetText(Locale("EVENT_DONE"));
}

// What has happened since the last visit

Routine PopupTeamBurrito::Co_Update() {
    constexpr double GREETING = 2, BADGE = 0.5;
    const auto isGreeted = ELOCAL_DATA_KEY::BURRITO_LAST_EVENT_RACE_ID.In(_event->subevent_id);
    if (!isGreeted.Get()) {
        Play("start1");
        isGreeted.Set(true);
        co_await Seconds(GREETING);
    }
    const int lastPoint = GetParam<int>(PARAM_KEY::LAST_POINT), total = Burrito::Total();
    if (lastPoint != total) co_await Co_Eat(lastPoint, total);
    if (!Burrito::IsDone()) co_return;
    ShowBadge(!_reward.empty());
    if (_reward.empty()) co_return;
    co_await Seconds(BADGE);
    ShowReward();
}

Routine PopupTeamBurrito::Co_Eat(int from, int to) {
    Play("eat1");
    StartRoutine(Co_EatingSounds());
    const int goal = TeamSystemHelper::TeamBurritoEventGoalPoint(), shown = std::min(to, goal);
    RectTransform& bar = IMG_gauge->GetRect();
    Tween::Size(bar, {BAR.WidthAt(to, goal), bar.Size().y}, GAUGE_SECONDS);
    if (from >= shown) ShowCount(shown);
    else Tween::Value(*this, float(from), float(shown), GAUGE_SECONDS, [this](float count) { ShowCount(int(count)); });
    co_await Seconds(GAUGE_SECONDS);
}

Routine PopupTeamBurrito::Co_EatingSounds() {
    constexpr double FIRST_BITE = 0.3, LAST_BITE = 2.2;
    co_await Seconds(FIRST_BITE);
    SoundManager::Instance().PlaySFX("Char_Tobble_Yam-yam");
    co_await Seconds(LAST_BITE);
    SoundManager::Instance().PlaySFX("Block_Switch");
}

void PopupTeamBurrito::ShowReward() {
    if (_reward.empty()) return;
    const auto reward = UnseenRewards::Part(Burrito::REWARD, std::exchange(_reward, ""));
    PopupAngelReward::Show({}, false, {PopupAngelReward::Paid(reward)});
}

// The gauge

void PopupTeamBurrito::SetGauge(int points) {
    const int goal = TeamSystemHelper::TeamBurritoEventGoalPoint();
    RectTransform& bar = IMG_gauge->GetRect();
    bar.SetSize({BAR.WidthAt(points, goal), bar.Size().y});
    ShowCount(std::min(points, goal));
    TXT_gaugeTotal->SetText(Text::Format("/{0}", goal));
    if (points >= goal && Burrito::It().HasUserGotReward() && _reward.empty()) ShowBadge(false);
}

void PopupTeamBurrito::ShowCount(int points) { TXT_gaugeCurrent->SetText(Text::From(points)); }

// The figures

void PopupTeamBurrito::Play(const char* animation) {
    _skeletonMainCharacter->Play(animation, false, [this](const std::string&) { Rest(); });
}

void PopupTeamBurrito::Rest() { _skeletonMainCharacter->Play(Burrito::IsDone() ? "hug1" : "idle1", true); }

void PopupTeamBurrito::ShowBadge(bool isNew) {
    _skeletonCompleteBadge->gameObject->SetActive(true);
    if (!isNew) return _skeletonCompleteBadge->Play("idle", true);
    SoundManager::Instance().PlaySFX("Char_Tobble_Hmmm");
    _skeletonCompleteBadge->Play("start");
    _skeletonCompleteBadge->Queue("idle", true);
}
