/*
 * Fades the parts of a house while visitors are inside and brings them back when the last one
 * leaves. The first contact gathers the tagged parts and the door and starts the entering routine;
 * the exit routine undoes it from the alphas kept in _faded. Either one stops the other first,
 * since both work on _parts, _faded and the same tweens.
 */
#include "world/objects/InteractableStructure.h"

#include <algorithm>

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "world/WorldMapManager.h"
#include "world/objects/StructureDoor.h"
#include "world/objects/WorldObjectManager.h"

COMPONENT(InteractableStructure);
COMPONENT(StructureDoor);

void InteractableStructure::Describe(Fields& field) { FIELDS(field, tagName); }

void InteractableStructure::OnContactEnter(Collider& other) {
    if (other.gameObject->tag != VISITOR_TAG || !IsActiveAndEnabled()) return;
    _visitors.push_back(&other);
    // A second visitor is counted but starts nothing.
    if (_isIn) return;
    _isIn = true;
    CollectParts();
    StopAllRoutines();
    StartRoutine(Co_EnterStructure());
}

void InteractableStructure::OnContactExit(Collider& other) {
    // Visitors that no longer exist are dropped too, or the house would never count as empty.
    std::erase_if(_visitors, [&other](const Ref<Collider>& visitor) { return !visitor || visitor == &other; });
    if (!_isIn || !_visitors.empty() || !IsActiveAndEnabled()) return;
    _isIn = false;
    StopAllRoutines();
    StartRoutine(Co_ExitStructure());
}

// The house is whole while the map sleeps; whoever is still inside enters it anew afterwards.
void InteractableStructure::OnDisable() {
    for (const Faded& each : _faded) {
        if (!each.sprite) continue;
        // A tween left alive would overwrite the restored alpha.
        Tween::Kill(*each.sprite);
        each.sprite->SetAlpha(each.originalAlpha);
    }
    _faded.clear();
    _visitors.clear();
    _isIn = false;
    // This needs the _parts of the last entry, so that list is kept.
    SetEntered(false);
}

void InteractableStructure::CollectParts() {
    _parts.clear();
    _door = nullptr;
    for (const Ref<WorldObject>& part : WorldMapManager::Instance()->ObjectManager()->GetTagged(tagName)) {
        const auto animator = part->Building()->GetComponent<Animator>();
        const std::string state = animator ? animator->StateName() : "";
        // The in and out states count as well, because a visitor may return while the door is
        // still in one of them.
        const bool canOpen = state == WorldObject::ANIM_IDLE || state == ANIM_IN || state == ANIM_OUT;
        if (canOpen && part->Building()->GetComponent<StructureDoor>()) _door = animator;
        else _parts.push_back(part);
    }
}

Routine InteractableStructure::Co_EnterStructure() {
    if (_door) {
        _door->Play(ANIM_IN);
        co_await NextFrame();
    }
    SetEntered(true);
    for (const Ref<WorldObject>& part : _parts)
        if (part) FadeAway(*part->Building());
}

// The particles come back with the building's next state.
void InteractableStructure::FadeAway(const GameObject& building) {
    for (const auto& particles : building.GetComponentsInChildren<ParticleSystem>(false))
        particles->gameObject->SetActive(false);
    for (const auto& sprite : building.GetComponentsInChildren<SpriteRenderer>(false)) {
        if (!sprite->IsEnabled()) continue;
        Tween::Kill(*sprite);
        // The alpha is noted only once. A sprite of alpha 1 that is entered again at 0.5 on its
        // way back keeps its 1 and is later restored to that.
        if (std::ranges::count(_faded, sprite, &Faded::sprite) == 0) _faded.push_back({sprite, sprite->color.a});
        Tween::Fade(*sprite, 0, FADE_SECONDS);
    }
}

Routine InteractableStructure::Co_ExitStructure() {
    for (const Faded& each : _faded) {
        if (!each.sprite) continue;
        Tween::Kill(*each.sprite);
        Tween::Fade(*each.sprite, each.originalAlpha, FADE_SECONDS);
    }
    if (_door) _door->Play(ANIM_OUT);  // off the screen it waits until it is seen
    // The list must outlast the fade, for a visitor who returns meanwhile needs its alphas.
    co_await Seconds(FADE_SECONDS);
    _faded.clear();
    SetEntered(false);
}

// Taps go through a faded part, and its animator rests.
void InteractableStructure::SetEntered(bool isEntered) {
    for (const Ref<WorldObject>& part : _parts) {
        if (!part) continue;
        part->isInside = isEntered;
        if (const auto animator = part->Building()->GetComponent<Animator>()) animator->SetEnabled(!isEntered);
        if (const auto tapTarget = part->GetComponent<Collider>()) tapTarget->SetEnabled(!isEntered);
    }
}
