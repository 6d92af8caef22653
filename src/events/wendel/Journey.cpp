#include "data/PermanentEventExtension.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Pointer.h"
#include "events/wendel/WendelPuzzle.h"
#include "events/wendel/WendelSpineBomb.h"
#include "tools/journey/EventTour.h"

// A bomb goes from its tray to a biscuit.
static std::optional<Sight::Move> NextBomb() {
    constexpr int BISCUITS[] = {WendelPuzzle::TUTO_INDEX_FINGER, 11, 51};
    const auto boards = GameObject::FindComponents<WendelPuzzle>();
    if (boards.empty() || !boards[0]->IsLaidOut()) return std::nullopt;
    const int biscuit = BISCUITS[size_t(boards[0]->GetUsedBombCount()) % std::size(BISCUITS)];
    for (const auto& bomb : GameObject::FindComponents<WendelSpineBomb>()) {
        const auto canvas = bomb->gameObject->GetComponentInParent<Canvas>();
        const Vector2 from = canvas->WorldToScreen(bomb->transform->Position());
        const auto hit = Pointers::ControlAt(from);
        if (hit && hit->GetComponentInParent<WendelSpineBomb>() == bomb.Get())
            return Sight::Move{from, canvas->WorldToScreen(boards[0]->PlaceOf(biscuit))};
    }
    return std::nullopt;
}

[[maybe_unused]] static const bool isToured = EventTour::Enter({.event = PermanentEventExtension::FIND_WENDEL,
                                                                .name = "Find Wendel",
                                                                .classes = "Wendel",
                                                                .otherRewards = "action/1016",
                                                                .playedPopup = "PopupWendel",
                                                                .nextDrag = NextBomb,
                                                                .welcome = "WendelReward"});
