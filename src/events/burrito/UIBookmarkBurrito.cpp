#include "events/burrito/UIBookmarkBurrito.h"

#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/burrito/Burrito.h"
#include "events/burrito/PopupTeamBurrito.h"
#include "events/shared/RoundRequest.h"
#include "locale/ProjectExtensions.h"
#include "team/TeamSystemHelper.h"
#include "ui/IndicatorUI.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(UIBookmarkBurrito);

using EventHelper::Burrito;

EventHelper::EventBase& UIBookmarkBurrito::Event() const { return Burrito::It(); }

void UIBookmarkBurrito::Describe(Fields& field) {
    RoundBookmark::Describe(field);
    FIELDS(field, IMG_gauge, m_spine);
}

// The player is a member, and the server knows their share.
static bool HasShare() { return TeamSystemHelper::IsValidMember() && ServerModel::Instance().burrito_user_info; }

bool UIBookmarkBurrito::Draw() {
    Burrito& burrito = Burrito::It();
    burrito.IsOfflineMode = !NetworkHelper::IsOnline();
    _joinTeamRequired = !TeamSystemHelper::IsValidMember();
    if (burrito.IsOfflineMode || !burrito.BookmarkRequired() || (!_joinTeamRequired && !HasShare())) return false;

    const int points = _joinTeamRequired ? 0 : Burrito::Total(), goal = TeamSystemHelper::TeamBurritoEventGoalPoint();
    RectTransform& bar = IMG_gauge->GetRect();
    bar.SetSize({BAR.WidthAt(points, goal), bar.Size().y});
    const bool isDone = !_joinTeamRequired && burrito.HasAllCollectedPoint();
    m_spine->Play(isDone ? "bookmark_hug" : "bookmark_eat", true);
    return true;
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
    Burrito& burrito = Burrito::It();
    const int race = e->subevent_id;  // the bookmark may start again meanwhile, and find none
    const RoundRequest refresh([&](const ServerCallback& answered) { burrito.UpdateTeamBurritoInfo(answered); });
    co_await refresh.Wait();
    if (!refresh.HasSucceeded() || !HasShare()) {
        remainTime = -1;
        IndicatorUI::Show(IndicatorText::INDICATOR_BURRITO_INVALID_TEAM, {}, 0.75f);
        co_return;
    }
    if (burrito.TeamRewardRequired()) co_await burrito.Co_ClaimReward(race);
    PopupManager::Instance().Show<PopupTeamBurrito>(burrito.ForPopup());
}
