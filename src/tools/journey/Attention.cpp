/*
 * Watches what opens by itself when the player comes to the map. Look compares the present state
 * with that of its last call: coming to the map opens an arrival, and leaving it, or the popup
 * that starts a level, closes it. In between, Note gathers each asker once. EndArrival judges the
 * gathered names, keeps a complaint if they were too many, and clears them for the next arrival,
 * while Report prints the sums.
 */
#include "tools/journey/Attention.h"

#include <algorithm>
#include <iostream>
#include <utility>

#include "app/LoadingManager.h"
#include "core/ResourceName.h"
#include "data/model/ServerModel.h"
#include "engine/DrivenDate.h"
#include "engine/objects/Scene.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "storage/LocalDataManager.h"
#include "tools/journey/EventTour.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/entry/WorldMapTutorial.h"

namespace {

constexpr const char *OFFER = "offer", *TEAM = "team";

// Popups that lead to one another count as one. The first row with a part of the class's name holds. Those of events
// say so themselves (EventTour::asks).
constexpr std::pair<const char*, const char*> ASKERS[] = {
    {OFFER, "HeartShop CashShop"},
    {TEAM, "TeamIntro TeamHome TeamSearch TeamInfo TeamUserProfile PolicyAgree"},
    {"letter", "Letter"},
};

// The story, what the player has won, and what they have asked for, such as an advert's reward.
constexpr std::string_view WELCOME =
    "TalkBox CutScene NormalMissionList TimeMissionInfo SeasonMove AllClear PopupInGameStart PopupSimple "
    "PopupNetworkUnavailable AngelReward GetReward CommonReward PopupAdvertise";

bool HasPartOf(std::string_view className, std::string_view names) {
    return std::ranges::any_of(Text::Split(names, ' '),
                               [&](const std::string& name) { return Text::Contains(className, name); });
}

// An empty result means that the popup doesn't count. The order matters: events and ASKERS come
// before the welcome lists, and a popup that fits nowhere counts under its own class name.
std::string AskerOf(const std::string& popup) {
    if (const EventTour* event = EventTour::Of(popup, &EventTour::asks)) return event->asker;
    for (const auto& [asker, classes] : ASKERS)
        if (HasPartOf(popup, classes)) return asker;
    if (const EventTour* event = EventTour::Of(popup, &EventTour::welcome))
        return event->isNew && event->isNew() ? event->asker : "";
    return HasPartOf(popup, WELCOME) ? "" : popup;
}

std::string Today() { return DrivenDate::Now().value_or(DateTime::UtcNow()).ToText("yyyy-MM-dd"); }

}  // namespace

// An event's popup that opens with a reward is one that the player has won.
std::string Attention::RewardsShown() {
    // The text is only compared with an earlier one, to see whether some event's reward has been
    // shown since.
    std::string shown;
    if (LocalDataManager::Instance().GetUserId().empty()) return shown;
    for (const auto& event : EventHelper::EventInstances())
        shown += EventHelper::EventBase::SHOWN_REWARD.Of(event->EventId()).Get() + " ";
    return shown;
}

void Attention::Look() {
    // The exchange returns the answer of the previous call, which is how an arrival is told from
    // staying on the map.
    const bool wasOnMap = std::exchange(
        _isOnMap, Scene::Active().Name() == ResourceName::SCENE_WORLDMAP && !LoadingManager::Instance().IsShowing());
    if (!_isOnMap) return EndArrival();
    if (!wasOnMap) {
        _isArriving = true;
        for (const EventTour& event : EventTour::All())
            if (event.wasPlayed && event.wasPlayed()) Note(event.asker);
        _rewardsBefore = RewardsShown();
    }
    if (!_isArriving) return;

    if (const auto overlay = GameObject::FindComponent<WorldMapTutorial>()) {
        if (overlay->KeyForClose() == TEAM) Note(TEAM);
        if (const EventTour* event = EventTour::Of(overlay->KeyForClose(), &EventTour::asks)) Note(event->asker);
    }
    const Ref<QorPopup> popup = PopupManager::Instance().topPopup();
    // A popup is judged once per arrival, also when it comes to the top again after another has
    // closed.
    if (!popup || std::ranges::count(_popups, popup) > 0) return;
    _popups.push_back(popup);
    // It has been added to the list before this, so it isn't counted later either, when it may be
    // the only one left.
    if (PopupManager::Instance().displayedPopupCount() > 1) return;  // the player has opened it from another
    if (Sight::TopPopup() == "PopupInGameStart") return EndArrival();
    // The new text is stored in the same step, so a reward excuses one popup and not those that
    // follow.
    if (const std::string rewards = RewardsShown(); std::exchange(_rewardsBefore, rewards) != rewards) return;
    const std::string name = Sight::TopPopup(), asker = AskerOf(name);
    // A second popup of the same class gets a name of its own, such as "letter again", so that the
    // two count as two askers.
    if (!asker.empty()) Note(_classes.insert(name).second ? asker : asker + " again");
}

void Attention::Note(const std::string& asker) {
    if (std::ranges::count(_askers, asker) == 0) _askers.push_back(asker);
}

void Attention::EndArrival() {
    // This runs at each look away from the map, but only the first one after an arrival has
    // something to close.
    if (!std::exchange(_isArriving, false)) return;
    ++_arrivals;
    if (_askers.empty()) ++_calm;
    const int stage = ServerModel::Instance().currentStage();
    // The day is entered only if there was an offer. The first arrival with one on a day inserts
    // it, and the next one that day finds it there.
    const bool isSecondOffer = std::ranges::count(_askers, OFFER) > 0 && !_offerDays.insert(Today()).second;
    // One asker at stage 7 is fine unless it is a second offer; the same one at stage 4 is a
    // complaint, and so are two at any stage.
    if (_askers.size() > 1 || isSecondOffer || (stage < FIRST_STAGE && !_askers.empty()))
        _complaints.push_back(Text::Format("{0}, stage {1}: {2}", Today(), stage, Text::Join(_askers, ", ")));
    _askers.clear();
    _popups.clear();
    _classes.clear();
}

// An arrival that is still open isn't part of these sums.
bool Attention::Report() const {
    std::cout << Text::Format("Arrivals: {0}, with nothing that asked for attention: {1}, days with an offer: {2}",
                              _arrivals, _calm, int(_offerDays.size()))
              << std::endl;
    for (const std::string& complaint : _complaints) std::cout << "ASKED TOO MUCH on " << complaint << std::endl;
    return _complaints.empty();
}
