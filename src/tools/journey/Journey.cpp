#include "tools/journey/Journey.h"

#include <algorithm>
#include <iostream>
#include <utility>

#include "account/agegate/AgeGateManager.h"
#include "app/LoadingManager.h"
#include "app/StartOptions.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/world/Mission.h"
#include "engine/Application.h"
#include "engine/DrivenDate.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/drawing/Screen.h"
#include "engine/objects/Scene.h"
#include "engine/values/Text.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameStarter.h"
#include "tools/journey/EventTour.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/missions/TableViewNormalMissionListCell.h"

namespace {

// The buttons that a player who spends nothing presses, the first that is there. Those of events come before them
// (EventTour::waysOut); other popups take the last row.
constexpr std::pair<std::string_view, std::string_view> WAYS_THROUGH_POPUPS[] = {
    {"PopupAppReview", "BTN_later"},
    {"PopupExitApp", "BTN_no"},
    {"PopupHeartBox", "BTN_close"},
    {"PopupInGameExit", "BTN_close"},
    {"PopupInGameFail", "BTN_close"},
    {"PopupInGameStart", "BTN_adFerrowTuto BTN_start BTN_startObjFerrow BTN_confirm BTN_ok BTN_next BTN_close"},
    {"PopupPolicyAgree", "btnAgreeAll"},
    {"PopupPretendAdvert", "BTN_confirm"},  // once it is over
    {"PopupTimeMissionInfo", "BTN_complete BTN_close"},
    {"PretendSignIn", "Robin"},
    {"", "BTN_start BTN_play BTN_confirm BTN_ok BTN_yes BTN_retry BTN_get BTN_next BTN_close BTN_count_base"},
};

constexpr int LAST_STAGE = 61;  // after the last of the story there may be a ranking

std::string WayThrough(const std::string& popup) {
    const std::string ofEvents = EventTour::ButtonsIn(popup, &EventTour::waysOut);
    const auto way = std::ranges::find_if(WAYS_THROUGH_POPUPS,
                                          [&](const auto& row) { return row.first == popup || row.first.empty(); });
    if (!ofEvents.empty() && way->first.empty()) return ofEvents;
    return std::string(Text::Trim(ofEvents + " " + std::string(way->second)));
}

// A popup of an event that is played, and not just pressed.
const EventTour* PlayedIn(const std::string& popup) {
    const auto event = std::ranges::find(EventTour::All(), popup, &EventTour::playedPopup);
    return event == EventTour::All().end() ? nullptr : &*event;
}

Vector2 MiddleOfWindow() { return {float(Screen::Width()) / 2, float(Screen::Height()) / 2}; }

bool IsInScene(const char* name) { return Scene::Active().Name() == name && !LoadingManager::Instance().IsShowing(); }

// Without spending cash. From an event's world a ride leads there, which needs the server.
bool CanDo(const ServerStatics::Mission& mission) {
    if (GameConfig::IsEventWorld() && !NetworkHelper::IsOnline()) return false;
    const ServerModel& model = ServerModel::Instance();
    const auto begun = model.mission_stat_set.Get(mission.id);
    if (begun && begun->playingTimeMission()) return begun->complete_tm <= model.serverTime();
    return mission.star <= Standing::Now().stars;
}

// The first world has nothing left to mend, and the second one has. Without errands in an event's world the player
// goes home. A ride needs the server.
bool IsReadyToMoveOn(bool hasErrands) {
    using ServerDatas::MissionStat;
    if (!NetworkHelper::IsOnline()) return false;
    if (GameConfig::IsEventWorld()) return !hasErrands;
    return GameConfig::GetWorldInfo() == GameConfig::world_1 &&
           MissionStat::CheckMissionClearState("AREA02_FINISHED") &&
           !MissionStat::CheckMissionClearState("HILL_FINISHED");
}

}  // namespace

Journey& Journey::Begin(int untilStage, int days) {
    const auto object = GameObject::Create("Journey");
    object->KeepAcrossScenes();
    Journey& journey = *object->AddComponent<Journey>();
    journey._untilStage = untilStage;
    if (days > 0) journey._fortnight.emplace(days);
    journey._logListener = Log::Listen([&journey](const Log::Line& line) {
        const bool isError = line.level == ELog::ERROR || line.level == ELog::ASSERT;
        if (journey._firstError.empty() && (line.level == ELog::EXCEPTION || (isError && !journey.isRough)))
            journey._firstError = line.text;
    });
    return journey;
}

void Journey::OnDestroy() { Log::StopListening(_logListener); }

void Journey::Update() {
    hand.Step();
    _sinceAction += Time::delta;
    _sinceProgress += Time::delta;
    if (_sinceProgress > LONGEST_STANDSTILL) {
        std::cout << "Stuck: " << Sight::Describe() << std::endl;
        return End(STUCK);
    }
    if (outage && outage->HasBegun()) _sinceOutage += Time::delta;
    if (outage && outage->IsAtReward() && outage->HasBegun() && _sinceOutage >= outage->SecondsToQuit()) return Quit();
    if (hand.IsBusy() || _sinceAction < SECONDS_TO_THINK) return;
    _sinceAction = 0;
    if (outage && SufferOutage()) return;
    TakeNotes();
    if (_fortnight && _hasStarted) _fortnight->Look();
    if (_hasStarted) _attention.Look();
    const bool isThere = _standing.stage >= _untilStage || (_fortnight && _fortnight->IsOver());
    const bool isAtTitle = Scene::Active().Name() == ResourceName::SCENE_TITLE;
    if (isAtTitle) _isEnding = false;  // on the way there nobody answers any more
    if (_hasStarted && isThere && !_isEnding && !InGame::IsGamePlaying && !LoadingManager::Instance().IsShowing() &&
        !isAtTitle)
        CompareWithServer();
    if (!_isEnding || Sight::TopPopup() == "PopupSimple") Act();
}

void Journey::TakeNotes() {
    if (LoadingManager::Instance().IsShowing() || Scene::Active().Name() == ResourceName::SCENE_TITLE) return;
    Standing now = Standing::Now();
    if (now.player.empty()) return;  // on the way to the title
    const Standing before = std::exchange(_standing, std::move(now));
    if (!std::exchange(_hasStarted, true)) {
        std::cout << "Start: " << _standing.ToText() << std::endl;
        if (const std::string lost = _diary.emplace().Lost(Diary::EKnownBy::DEVICE); !lost.empty()) {
            std::cout << "Lost: " << lost << std::endl;
            End(LOST);
        }
        return;
    }
    // Only a refused upload may do that, which an outage can order.
    if (const std::string lost = outage ? "" : _standing.LostSince(before); !lost.empty()) {
        std::cout << "Lost on the way: " << lost << std::endl;
        return End(LOST);
    }
    _diary->Note();
    const auto note = [this](const std::string& line) {
        std::cout << line << std::endl;
        _sinceProgress = 0;
    };
    const std::string today = DrivenDate::Now().value_or(DateTime::UtcNow()).ToText("yyyy-MM-dd");
    if (std::exchange(_day, today) != today) std::cout << today << std::endl;
    if (_standing.stage > before.stage) note(ResourceName::GetStageID(before.stage) + " cleared");
    for (const std::string& mission : _standing.missions)
        if (!std::ranges::binary_search(before.missions, mission)) note(mission + " done");

    using enum EInGameFlowState;
    const auto flow = InGame::isInitialized ? InGameController::Instance().Flow() : nullptr;
    const EInGameFlowState state = flow ? flow->CurrentStatus() : NORMAL;
    const bool isOver = state != NORMAL && state != EQUIP_PASSIVE_ITEM;
    if (std::exchange(_wasOver, isOver) || !isOver) return;
    _sinceProgress = 0;                   // also after a stage that isn't the story's
    if (InGameStarter::IsTube()) return;  // an errand; whoever pays to ride on fails again
    if (state == FAIL) note(ResourceName::GetStageID(_standing.stage) + " lost");
    if (_fortnight) _fortnight->NoteStage();
}

// Playing

void Journey::Act() {
    const auto top = PopupManager::Instance().topPopup();
    if (top && !top->HasBeenThereFor(FinalButton::SECONDS_TO_READ)) return;
    const std::string popup = Sight::TopPopup();
    const bool isAskedForAge = AgeGateManager::Instance().IsShownPopup();
    if (_fortnight && (isAskedForAge || !popup.empty()) && Errands::FillIn(hand)) return;
    if (isAskedForAge && Press(Sight::Buttons(), "IV_BTN_Ok IV_BTN_X CFV_BTN_Cancel FADV_BTN_Ok")) return;
    if (std::exchange(_popup, popup) != popup) _triesInPopup = 0;
    if (const auto move = popup.empty() ? Sight::Hint() : std::nullopt; move && !Press(Sight::Buttons(), "BTN_skip")) {
        hand.Play(move->from, move->to);
    } else if (!popup.empty()) {
        ActInPopup(popup, Sight::Buttons());
    } else if (IsInScene(ResourceName::SCENE_WORLDMAP)) {
        ActOnMap(Sight::Buttons());
    } else if (!hand.IsBusy()) {
        Press(Sight::Buttons(), "BTN_skip BTN_DisConnect BTN_confirm BTN_next btnTouch");
    }
}

void Journey::Quit() {
    DeviceBook::Note("quits", Sight::Describe());
    SetEnabled(false);
    Application::Quit(0);
}

// Answers the question about the network. At the title there may be no choice but to try again.
bool Journey::SufferOutage() {
    if (!_book) _book.emplace(*outage);
    _book->Look();
    const bool isAsked = Sight::TopPopup() == "PopupNetworkUnavailable";
    if (outage->Answer() == Outage::EAnswer::QUIT && outage->HasBegun() &&
        (isAsked || _sinceOutage > outage->SecondsToQuit())) {
        Quit();
        return true;
    }
    if (!isAsked) return false;
    const auto buttons = Sight::Buttons();
    const bool isGivenUp = outage->Answer() == Outage::EAnswer::CLOSE && Press(buttons, "BTN_close");
    if (isGivenUp || Press(buttons, "BTN_confirm")) DeviceBook::Note("answers", isGivenUp ? "close" : "retry");
    return true;
}

// A popup without a known button wants a tap anywhere, like the talk box. One that stays all the same gets the back
// key.
void Journey::ActInPopup(const std::string& popup, const std::vector<Sight::Control>& buttons) {
    constexpr int TRIES_BEFORE_BACK_KEY = 240, FIRST_STAGE_AFTER_MAP = 4;
    if (++_triesInPopup % TRIES_BEFORE_BACK_KEY == 0) return Input::PressKey(EKey::BACK);
    if (popup == "PopupInGameStart" && _standing.stage >= FIRST_STAGE_AFTER_MAP &&
        (CanDoAMission() || IsReadyToMoveOn(_fortnight.has_value())) && Press(buttons, "BTN_close"))
        return;
    if (popup == "PopupSeasonMove" && !NetworkHelper::IsOnline()) return void(Press(buttons, "BTN_no"));
    if (_fortnight && _fortnight->errands.Run(popup, buttons, hand)) return;
    const bool hasPlayedEnough = _fortnight && (_fortnight->HasPlayedEnough() || _standing.hearts == 0);
    if (popup == "PopupInGameStart" && hasPlayedEnough && Press(buttons, "BTN_close")) return;
    if (popup == "PopupInGameStart" && _standing.hearts == 0) return WaitForAHeart();
    const EventTour* played = PlayedIn(popup);
    if (const auto drag = played ? played->nextDrag() : std::nullopt) return hand.Drag(drag->from, drag->to);
    if (popup == "PopupSeasonMove")
        return void(Press(buttons, IsReadyToMoveOn(_fortnight.has_value()) ? "BTN_yes" : "BTN_no"));
    if (popup == "PopupNormalMissionList") return ActInMissionList(buttons);
    // An account for each, or two devices would take it from each other. A tap in the middle would choose Sam's.
    if (popup == "PretendSignIn")
        return void(Press(buttons, StartOptions::Given().player) || Press(buttons, WayThrough(popup)));
    if (!played && Press(buttons, WayThrough(popup))) return;
    const bool endsByItself = popup == "PopupPretendAdvert" || played;
    if (endsByItself && _triesInPopup < TRIES_BEFORE_BACK_KEY / 2) return;
    // A tutorial leaves only one open. A counter that is lifted above the popup is not its button.
    const bool isOnlyWay = buttons.size() == 1 && buttons[0].object->GetComponentInParent<QorPopup>();
    hand.Tap(isOnlyWay ? buttons[0].point : MiddleOfWindow());
}

// No button answers while the rows move.
void Journey::ActInMissionList(std::vector<Sight::Control> buttons) {
    const bool canLeave = bool(Sight::Find(buttons, "BTN_close"));  // else a mission too dear leads on to the stage
    std::erase_if(buttons, [canLeave](const Sight::Control& button) {
        const auto row = button.object->GetComponentInParent<TableViewNormalMissionListCell>();
        return canLeave && row && !CanDo(row->mission());
    });
    if (IsReadyToMoveOn(_fortnight.has_value()) && Press(buttons, "BTN_MoveSeason")) return;
    Press(buttons, "BTN_complete BTN_getReward BTN_missionStart BTN_close");
}

void Journey::ActOnMap(const std::vector<Sight::Control>& buttons) {
    if (Press(buttons, "BTN_ok")) return;  // takes the skin that is offered
    const bool isFree = bool(Sight::Find(buttons, "BTN_setting"));
    if (isFree) _attention.EndArrival();
    if (_fortnight && isFree && _fortnight->errands.Run(Errands::MAP, buttons, hand)) return;
    if ((CanDoAMission() || IsReadyToMoveOn(_fortnight.has_value())) && Press(buttons, "BTN_mission")) return;
    if (_fortnight && isFree) {
        if (_fortnight->HasPlayedEnough() || _standing.hearts == 0) {
            _sinceProgress = 0;
            return _fortnight->RestUntilNextVisit();
        }
        if (Sight::Find(buttons, "BTN_stage") && _standing.stage >= LAST_STAGE) _fortnight->NoteStage();
    }
    if (Press(buttons, "BTN_ok BTN_confirm BTN_stage")) return;
    if (buttons.size() == 1 && Press(buttons, "BTN_changeWorld")) return;  // an invitation leaves only this one open
    // With the top bar in reach nothing covers the town: the lower bar is on its way, and a tap would hit a house.
    if (isFree) return;
    if (!Press(buttons, "BTN_teamBadge")) hand.Tap(MiddleOfWindow());  // a tutorial points at it
}

bool Journey::Press(const std::vector<Sight::Control>& buttons, std::string_view names) {
    const auto point = Sight::Find(buttons, names);
    if (point) hand.Tap(*point);
    return bool(point);
}

// Without a window the player puts the game away for a minute at a time.
void Journey::WaitForAHeart() {
    _sinceProgress = 0;
    _triesInPopup = 0;
    if (!DrivenDate::Now()) return;
    DrivenDate::Advance(TimeSpan::FromSeconds(60));
    Time::real += 60;
}

bool Journey::CanDoAMission() {
    using ServerStatics::Mission;
    return std::ranges::any_of(Mission::GetOpenMissions(ServerModel::Instance().currentEpisode(), Mission::NORMAL),
                               [](auto& mission) { return CanDo(*mission); });
}

// Ending

// What still waits may bring something, so it goes first.
void Journey::CompareWithServer() {
    _isEnding = true;
    KeptCalls::SendAgain(WhileThere(*this, [this](bool isNoneLeft) {
        if (isNoneLeft || KeptCalls::ArePutOff()) PullAndCompare();
        else _isEnding = false;
    }));
}

// The offline log goes ahead of the pull, which then replaces the player's state with the server's.
void Journey::PullAndCompare() {
    Server& server = Server::Instance();
    Json calls = Json::Array();
    for (const Server::Batch& call :
         {server.userAttr({}, true), server.item({}, true), server.stage_info({}, true), server.mission({}, true)})
        calls.Add(call);
    Diary::AddCalls(calls);
    const auto onAnswered = WhileThere(*this, [this, here = Standing::Now()](bool isAnswered) {
        _isEnding = isAnswered;
        if (!isAnswered) return;
        if (!here.AgreesWith(Standing::Now()))
            Log::Exception("The device has " + here.ToText() + ", the server " + Standing::Now().ToText());
        if (const std::string lost = _diary->Lost(Diary::EKnownBy::SERVER); !lost.empty())
            Log::Exception("The server has lost " + lost);
        Invoke(0.1, [this] { End(_firstError.empty() ? 0 : ERROR_LOGGED); });
    });
    server.batch(onAnswered, calls);
}

void Journey::End(int exitCode) {
    const bool isWhole = !_fortnight || _fortnight->Report(books);
    if (!isWhole && !isRough && exitCode == 0) exitCode = EVENT_MISSED;  // a monkey may well miss one
    if (!_firstError.empty()) std::cout << "First error: " << _firstError << std::endl;
    // What a monkey opens itself looks like an invitation.
    if (!isRough && !_attention.Report() && exitCode == 0) exitCode = EVENT_MISSED;
    std::cout << "End: " << Standing::Now().ToText() << std::endl;
    SetEnabled(false);
    Application::Quit(exitCode);
}
