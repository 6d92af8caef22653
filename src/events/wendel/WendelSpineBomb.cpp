/*
 * Carries a bomb from its tray to the board through the drag events. While the finger moves, the
 * puzzle is asked which cell lies under it and shows what the bomb would open there. The release
 * works with another cell, the one given through DropAt, so DropAt has to come before OnEndDrag. A
 * drop that opens something plays the explosion and destroys the object at its end; otherwise the
 * bomb glides back to the parent noted in Init.
 */
#include "events/wendel/WendelSpineBomb.h"

#include <algorithm>
#include <set>
#include <utility>

#include "engine/Log.h"
#include "engine/interface/TouchArea.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/wendel/PopupWendel.h"
#include "events/wendel/WendelPuzzle.h"
#include "sound/SoundManager.h"

COMPONENT(WendelSpineBomb);

void WendelSpineBomb::Describe(Fields& field) { FIELDS(field, _touch, _spine); }

// In the order of the animations: "idle1" is the first one's.
static constexpr PTEnums::EItemType KINDS[] = {PTEnums::INGAME_MATCHING_H_4, PTEnums::INGAME_MATCHING_V_4,
                                               PTEnums::INGAME_MATCHING_5, PTEnums::INGAME_MATCHING_2_2,
                                               PTEnums::INGAME_ZUDAVU};

// The number is the place in KINDS plus one: INGAME_MATCHING_5 stands at index 2, so "idle"
// becomes "idle3". A kind outside the list would give 6, which is why SetItemType plays nothing
// for it.
std::string WendelSpineBomb::Animation(const std::string& motion) const {
    return motion + std::to_string(std::ranges::find(KINDS, _itemType) - KINDS + 1);
}

void WendelSpineBomb::Init(PopupWendel& popup, WendelPuzzle& puzzle, Transform& moveLayer) {
    _popupWendel = &popup;
    _puzzle = &puzzle;
    _moveLayer = &moveLayer;
    // Read once, so Init has to run while the bomb still lies in its tray.
    _startParent = transform->Parent();
}

void WendelSpineBomb::SetItemType(PTEnums::EItemType inItemType) {
    _itemType = inItemType;
    if (std::ranges::find(KINDS, _itemType) == std::end(KINDS)) Log::Error("[wendel_level_hvn] Invalid Bomb");
    else _spine->Play(Animation("idle"), true);
}

void WendelSpineBomb::SetTouchable(bool isTouchable) { _touch->takesTouches = isTouchable; }

void WendelSpineBomb::OnPointerDown(const PointerEvent&) { SoundManager::Instance().PlaySFX("Block_Select"); }

// The board has to feel the finger through it.
void WendelSpineBomb::OnBeginDrag(const PointerEvent&) {
    // A glide back to the tray may still be running and would pull against the finger.
    Tween::Kill(*gameObject);
    transform->SetParent(_moveLayer.Get());
    SetTouchable(false);
    _popupWendel->OnBombDragged(true);
}

void WendelSpineBomb::OnDrag(const PointerEvent& event) {
    transform->SetPosition(event.world);
    const auto cell = _puzzle->CellAt(event.world);
    // Without this the puzzle would work out the same targets again at each small move.
    if (cell == _aimed) return;
    // The animation changes only on entering or leaving the board; from one cell to the next,
    // "drag" runs on without a restart.
    if (cell.has_value() != _aimed.has_value()) _spine->Play(Animation(cell ? "drag" : "idle"), true);
    _aimed = cell;
    if (cell) _puzzle->UpdateTargetCoverTiles(_puzzle->GetBombTargetIndeces(*cell, _itemType));
    else _puzzle->ResetUpperBg();
}

void WendelSpineBomb::OnEndDrag(const PointerEvent&) {
    _puzzle->ResetUpperBg();
    _aimed.reset();
    // Empties _dropped as it reads it, so a later drag that ends without DropAt can't use this
    // cell again.
    const auto cell = std::exchange(_dropped, std::nullopt);
    std::set<int> target;
    if (cell && !_popupWendel->IsClosed() && _puzzle->IsClickablePoint(*cell))
        target = _puzzle->GetBombTargetIndeces(*cell, _itemType);
    // One test for four cases: no cell, a closed popup, a cell that can't be clicked, and a bomb
    // that would open nothing there.
    if (target.empty()) return ReturnToTray();
    transform->SetPosition(_puzzle->PlaceOf(*cell));
    // Touches stay off from OnBeginDrag on, so the bomb can't be picked up while it explodes.
    Explode();
    _puzzle->OpenUpperCovers(std::move(target));
    _popupWendel->OnBombExploded();
}

void WendelSpineBomb::ReturnToTray() {
    transform->SetParent(_startParent.Get());
    // The target is zero relative to the tray, so the parent has to be set back first.
    Tween::MoveAnchored(*GetComponent<RectTransform>(), {}, 0.15).Ease(EEase::OUT_QUAD);
    _spine->Play(Animation("idle"), true);
    SetTouchable(true);
    _popupWendel->OnBombDragged(false);
}

void WendelSpineBomb::Explode() {
    SoundManager::Instance().PlaySFX("SpecialBlock2by2_Hit");
    _spine->Play(Animation("explode"), false, [this](const std::string&) { GameObject::Destroy(gameObject); });
}
