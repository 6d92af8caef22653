#include "events/burrito/UIBookmarkBurrito.h"

#include <algorithm>
#include <cmath>

#include "core/NetworkHelper.h"
#include "data/TimeLeft.h"
#include "data/model/ServerModel.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/messages/Reward.h"
#include "data/model/records/team/Burrito.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/team/Team.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/burrito/Burrito.h"
#include "events/burrito/PopupTeamBurrito.h"
#include "events/shared/RoundRequest.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "team/TeamSystemHelper.h"
#include "ui/IndicatorUI.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(UIBookmarkBurrito);

using EventHelper::Burrito;

void UIBookmarkBurrito::Describe(Fields& field) {
    UIBookmarkBase::Describe(field);
    FIELDS(field, TXT_RemainTime, IMG_gauge, m_spine);
}

void UIBookmarkBurrito::StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) {
    constexpr int USUAL_LEVEL = 40;
    UIBookmarkBase::StartBookmark(popup, column);
    const auto rounds = Burrito::It().Get(true, false);
    const bool isOnline = NetworkHelper::IsOnline();
    if (!rounds.empty()) Burrito::It().IsOfflineMode = !isOnline;
    if (rounds.empty() || !isOnline) {
        remainTime = -1;
        return;
    }
    e = std::make_shared<ServerStatics::PermanentEvent>(*rounds.front());

    const ServerModel& model = ServerModel::Instance();
    _joinTeamRequired = !TeamSystemHelper::IsValidMember();
    _validUser = _joinTeamRequired
                     ? model.stage_info->GetTotalStage() >=
                           TeamSystemHelper::Get(Statics::Instance().team,
                                                 TeamSystemHelper::EVENT_BURRITO_BOOKMARK_ACTIVE_LV, USUAL_LEVEL)
                     : bool(model.burrito_user_info);
    if (!_validUser) return;
    DisplayGauge();
    DisplayBookmarkAnimation();
    UpdateBookmarkInfo();
}

void UIBookmarkBurrito::UpdateBookmarkInfo() {
    if (!e || !gameObject->IsActive()) return;
    const TimeSpan left = e->GetLeftTime();
    remainTime = int(std::floor(left.TotalSeconds()));
    if (remainTime >= 0) TXT_RemainTime->SetText(TimeLeft::OnBanner(left));
}

float UIBookmarkBurrito::GaugeWidth(int points, int goal) {
    constexpr float SMALLEST = 10, NOT_YET_FULL = 100;
    if (points >= goal) return GAUGE_WIDTH;
    const float width = float(points) / float(goal) * GAUGE_WIDTH;
    return width <= 0 ? 0 : std::clamp(width, SMALLEST, NOT_YET_FULL);
}

void UIBookmarkBurrito::DisplayGauge() {
    const auto team = ServerModel::Instance().burrito_team_info;
    const float width =
        _joinTeamRequired || !team ? 0 : GaugeWidth(team->total, TeamSystemHelper::TeamBurritoEventGoalPoint());
    const auto bar = IMG_gauge->GetComponent<RectTransform>();
    bar->SetSize({width, bar->Size().y});
}

void UIBookmarkBurrito::DisplayBookmarkAnimation() {
    const bool isDone = !_joinTeamRequired && Burrito::It().HasAllCollectedPoint();
    m_spine->Play(isDone ? "bookmark_hug" : "bookmark_eat", true);
}

void UIBookmarkBurrito::OnClickButton() {
    AnimateClick();
    if (TouchUtil::IsTouching() || _opening) return;
    if (_joinTeamRequired)
        SimplePopup::Alert(ProjectExtensions::Locale("TEAM_BURRITO_BOOK_MARK_ERROR_INVALID_TEAM"), {}, {}, true,
                           PopupSimple::ESoundType::fail);
    else if (TeamSystemHelper::IsValidMember()) _opening = StartRoutine(Co_OpenPopup());
}

Routine UIBookmarkBurrito::Co_OpenPopup() {
    Server& server = Server::Instance();
    const int round = e->subevent_id;
    Json calls = Json::Array();
    calls.Add(server.burrito({}, TeamSystemHelper::TeamID(), round, true).PublishToJsonClass());
    calls.Add(server.burrito_user({}, round, true).PublishToJsonClass());
    const RoundRequest standing(calls);
    co_await standing.Wait();
    if (!standing.HasSucceeded() || !TeamSystemHelper::IsValidMember() || !ServerModel::Instance().burrito_user_info) {
        _validUser = false;
        IndicatorUI::Show(IndicatorText::INDICATOR_BURRITO_INVALID_TEAM, {}, 0.75f);
        co_return;
    }

    std::string reward;
    if (Burrito::It().TeamRewardRequired()) {
        Json claims = Json::Array();
        claims.Add(server.burrito_reward({}, round, true).PublishToJsonClass());
        const RoundRequest claim(claims);
        co_await claim.Wait();
        // After a refusal the list still holds the rewards of another call.
        const auto& rewards = ServerModel::Instance().reward_list;
        if (claim.HasSucceeded() && !rewards.empty()) reward = rewards.front()->item_ids;
    }
    using enum PopupTeamBurrito::PARAM_KEY;
    PopupManager::Instance().Show<PopupTeamBurrito>(
        {{LAST_POINT, Burrito::It().GetLastPointByUserFlag()}, {HAS_REWARD, reward}});
}
