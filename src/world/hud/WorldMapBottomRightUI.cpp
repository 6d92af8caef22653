/*
 * Passes what concerns the next stage on to StartInGameButtons, and runs both ranking buttons
 * through one shared Check. Check sets whether a button is seen and, when it gets an event's row,
 * starts a coroutine that counts down to the event's end, waits out the hours for the rewards and
 * then hides the button. Init hides both again.
 */
#include "world/hud/WorldMapBottomRightUI.h"

#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/EventHelper.h"
#include "events/tube/TubeResult.h"
#include "locale/ProjectExtensions.h"
#include "world/hud/StartInGameButtons.h"

COMPONENT(WorldMapBottomRightUI);

void WorldMapBottomRightUI::Describe(Fields& field) {
    FIELDS(field, _startInGameButtons);
    // This ranking binds no sign, so its sign stays null and the countdown skips it.
    field("BTN_highLevel", _highLevel.button);
    field("spine_highLevel", _highLevel.picture);
    field("TXT_remainHighLevelTime", _highLevel.time);
    field("BTN_everyone", _everyone.button);
    field("spine_everyone", _everyone.picture);
    field("TXT_remainTime_tube", _everyone.time);
    field("OBJ_tubeResult", _everyone.sign);
}

void WorldMapBottomRightUI::Init() {
    _highLevel.button->gameObject->SetActive(false);
    _everyone.button->gameObject->SetActive(false);
}

void WorldMapBottomRightUI::UpdateStartStageButton() { _startInGameButtons->UpdateButtons(); }

void WorldMapBottomRightUI::UpdateNewStageIcon(int inEpId, bool inVisible) {
    _startInGameButtons->UpdateNewIcon(inEpId, inVisible);
}

void WorldMapBottomRightUI::ChangeGameStartSkin(WorldMapUI::E_START_BT_SKIN skin) {
    _startInGameButtons->ChangeGameStartSkin(skin);
}

WorldMapUI::E_START_BT_SKIN WorldMapBottomRightUI::GetStartBtSkinName() const {
    return _startInGameButtons->GetStartBtSkinName();
}

// The rankings

void WorldMapBottomRightUI::CheckHighLevel(bool bShow, const ServerStatics::PermanentEvent* e) {
    Check(_highLevel, bShow, e, PermanentEventExtension::HIGH_LEVEL);
}

void WorldMapBottomRightUI::CheckEveryoneTube(bool bShow, const ServerStatics::PermanentEvent* e) {
    Check(_everyone, bShow, e, PermanentEventExtension::EVERYONE_TUBE_EVENT);
}

// The arguments are taken by value, the event too: the routine runs on long after Check has
// returned and must not lean on the caller's row.
static Routine Co_RemainTime(Ref<Button> button, Ref<Label> time, Ref<GameObject> sign,
                             ServerStatics::PermanentEvent event, int rewardHours) {
    if (sign) sign->SetActive(false);
    using ProjectExtensions::Locale;
    // An event that is over already skips this loop and goes straight to the closing text.
    for (TimeSpan left; (left = event.GetLeftTime()) > TimeSpan();) {
        time->SetText(TimeLeft::OnBanner(left));
        co_await Seconds(1);
    }
    time->SetText(Locale("COMMON_SEASON_END"));
    // After the end the time left has to run on below zero for this to finish: with 24 reward
    // hours, 3 hours past the end gives -3 + 24 = 21, so the button stays; at -24 it goes.
    while (event.GetLeftTime() + TimeSpan::FromHours(rewardHours) > TimeSpan()) {
        // Asked anew every second, so the sign follows the state of the result.
        if (sign) sign->SetActive(TubeResult::IsWaiting(event.subevent_id));
        co_await Seconds(1);
    }
    button->gameObject->SetActive(false);
}

void WorldMapBottomRightUI::Check(RankingButton& ranking, bool bShow, const ServerStatics::PermanentEvent* e,
                                  int eventId) {
    ranking.button->gameObject->SetActive(bShow);
    if (bShow) StartInGameButtons::Idle(*ranking.picture);
    // Looked up even when the button is hidden or has no event, so the id must have an entry.
    const int rewardHours = EventHelper::GetEventBaseByEventId(eventId)->RewardTime();
    if (e) ranking.timer.Start(*this, Co_RemainTime(ranking.button, ranking.time, ranking.sign, *e, rewardHours));
}
