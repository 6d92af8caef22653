// What the player of a lost stage stands to lose in the live events.
#include <algorithm>

#include "core/GameConfig.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/Toggle.h"
#include "engine/motion/Animator.h"
#include "engine/values/Text.h"
#include "events/pizza/Pizza.h"
#include "events/punch/PanelPunchSmall.h"
#include "events/punch/Punch.h"
#include "events/taco_racing/TacoRacing.h"
#include "locale/ProjectExtensions.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/records/InGameDataManager.h"
#include "storage/LocalDataManager.h"

using EventHelper::Pizza;
using EventHelper::Punch;
using EventHelper::TacoRacing;
using ProjectExtensions::Locale;

static bool IsTacoRaceOn() { return !TacoRacing::It().Get(true, false).empty(); }
static int TacosOfThisStage() { return IsTacoRaceOn() ? InGameDataManager::it().GetCreatedTacoCount(true) : 0; }

// The player's rank when the tacos of this stage would take them past the one ahead, else -1.
static int GetOvertakingLevel() {
    const auto racers = TacoRacing::It().GetSortedUsers();
    const int rank = EventHelper::RankOfPlayer(racers);
    if (rank <= 1) return -1;
    const int mine = racers.at(size_t(rank - 1))->Points(), ahead = racers.at(size_t(rank - 2))->Points();
    return mine + TacosOfThisStage() > ahead ? rank : -1;
}

bool PopupInGameFail::IsWarnedOf(int eventId) const { return std::ranges::count(_eventsOnReOpen, eventId) > 0; }

void PopupInGameFail::SetEventContents() {
    if (GameConfig::INGAME_TESTER) return;
    if (IsReOpened()) return SetEventReOpenContents();
    if (const int tacos = TacosOfThisStage(); tacos >= 1) {
        OBJ_event_balloon->SetActive(true);
        IMG_ballon_taco->gameObject->SetActive(true);
        TXT_event->SetText(Locale("COMMON_EVENT"));
        TXT_ballonCollectCount->SetText(std::to_string(tacos));
    }
    if (Punch::It().PowerNow() >= 1) {
        panelPunch = PanelBase::Create<PanelPunchSmall>(*this);
        panelPunch->Setup(Punch::It().Get(true, false).front()->subevent_id);
        panelPunch->SetState(PanelBase::AnimationState::Show);
    }
}

void PopupInGameFail::SetEventReOpenContents() {
    TXT_toggleText->SetText(Locale("POPUP_INGAME_STAGE_FAIL_TOGGLE_TEXT"));
    if (Pizza::It().IsDroneAtStake() && IsWarnedOf(Pizza::EVENT_ID)) {
        OBJ_EventPizza->SetActive(true);
        TXT_content->SetText(Locale("POPUP_INGAME_STAGE_FAIL_PIZZA_DRON"));
        IMG_pizzaDron->sprite = Pizza::DronePicture(Pizza::It().GetLevel());
    } else if (!Punch::It().Get(true, false).empty() && IsWarnedOf(Punch::EVENT_ID)) {
        OBJ_EventSmashHands->SetActive(true);
        TXT_content->SetText(Locale("POPUP_INGAME_STAGE_FAIL_DESC_ON_SMASH_HAND_EVENT"));
        SetSmashHandsGaugeLevel();
        _toggleReOpen->SetOn(false);
    } else if (IsTacoRaceOn()) {
        SetTacoWarning();
        _toggleReOpen->SetOn(false);
    } else {
        return;
    }
    TXT_toggleText->gameObject->SetActive(true);
}

void PopupInGameFail::SetTacoWarning() {
    OBJ_EventCollect->SetActive(true);
    TXT_collectedCount->SetText(Text::Format("+{0}", TacosOfThisStage()));
    if (!IsWarnedOf(TacoRacing::EVENT_ID)) return;
    IMG_reopen_event_taco->gameObject->SetActive(true);
    const int rank = GetOvertakingLevel();
    TXT_content->SetText(rank >= 1 ? Locale("POPUP_INGAME_STAGE_FAIL_DESC_ON_EVENT_COLLECT_TACO_OVERTAKE", rank)
                                   : Locale("POPUP_INGAME_STAGE_FAIL_DESC_ON_EVENT_COLLECT_TACO"));
}

void PopupInGameFail::SetSmashHandsGaugeLevel() {
    const int power = Punch::It().PowerNow();
    IMG_smashHandLevel1->gameObject->SetActive(true);
    IMG_smashHandLevel2->gameObject->SetActive(power > 1);
    IMG_smashHandLevel3->gameObject->SetActive(power > 2);
    _smashHandReOpenAnimator->Rebind();
    _smashHandReOpenAnimator->Play(Text::Format("PopupInGameFailSmashHands_idle{0}", power));
}

void PopupInGameFail::SetLocalData() {
    if (!IsReOpened() || !_toggleReOpen->IsOn()) return;
    if (OBJ_EventCollect->IsActiveSelf()) {
        if (IsWarnedOf(TacoRacing::EVENT_ID)) SetReOpenLocalData(TacoRacing::It());
    } else if (OBJ_EventSmashHands->IsActiveSelf()) {
        SetReOpenLocalData(Punch::It());
    } else if (OBJ_EventPizza->IsActiveSelf()) {
        SetReOpenLocalData(Pizza::It());
    }
}

std::string PopupInGameFail::KeyOfChecked(int run) {
    return Text::Format("PopupStageFail_checked_on_induce_to_continue_{0}", run);
}

void PopupInGameFail::SetReOpenLocalData(const EventHelper::EventBase& event) {
    if (const auto runs = event.Get(true, false); !runs.empty())
        LocalDataManager::Instance().SetUserData<bool>(KeyOfChecked(runs.front()->subevent_id), true, true);
}
