#include "puzzle/blocks/Block.h"

#include "engine/Animator.h"
#include "engine/SpriteRenderer.h"
#include "engine/Tween.h"

Block::Block() = default;
Block::~Block() = default;

bool Block::IsSliding() const { return false; }

bool Block::IsStable() const {
    return _index >= 0 && !_isRemoving && !_isGettingAttack && !_isCreatingSpecial && !_isAttacking && !IsSliding();
}

void Block::Init(int index, int type) { InitData(index, type); }

void Block::InitData(int index, int type) {
    _index = index;
    _type = type;
}

void Block::Clear() {
    _index = _oldIndex = -1;
    _isRemoving = _isGettingAttack = _isCreatingSpecial = _isAttacking = false;
    Tween::Kill(*transform);
    transform->SetLocalScale(1);
    StopAllRoutines();
}

void Block::RemoveAfterMove(Vector3 destination) { MoveTo(destination, 0.15f); }
void Block::FlyToMissionUI() {}
void Block::OnArrivedAtUI() {}
void Block::ShowNotSwappable(int /*source*/, int /*destination*/) {}
Ref<SpriteRenderer> Block::GetMainRenderer() const { return nullptr; }

void Block::MoveTo(Vector3 position, float seconds, std::function<void()> onMoved) {
    Tween::MoveLocal(*transform, position, seconds).OnComplete(std::move(onMoved));
}

void Block::Sink(float seconds, std::function<void()> onSinked) {
    Tween::Scale(*transform, {}, seconds).Ease(EEase::IN_BACK).OnComplete(std::move(onSinked));
}

void Block::Rise(float seconds, std::function<void()> onRised) {
    Tween::Scale(*transform, {1, 1, 1}, seconds).Ease(EEase::LINEAR).OnComplete(std::move(onRised));
}

void Block::Describe(Fields& /*field*/) {}
