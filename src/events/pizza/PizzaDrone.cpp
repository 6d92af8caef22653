/*
 * Flies a drone to its target, lets it drop a block into a cell, and sends it away. SetItem stores
 * the cell and type, Display moves the drone, and its arrival starts the drop animation. That
 * animation calls back by name to change the block and to finish, upon which the drone moves off
 * and is switched off. SetItem has to come before the drop, which uses what it stored.
 */
#include "events/pizza/PizzaDrone.h"

#include <algorithm>
#include <utility>

#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "events/pizza/Pizza.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"

COMPONENT(PizzaDrone);

void PizzaDrone::Describe(Fields& field) {
    FIELDS(field, _animator, _dropItemRenderer, _body, _shadow, spr_body, spr_shadow);
}

Ref<PizzaDrone> PizzaDrone::Create() {
    const Ref<Template> plan = Template::Load(PREFAB_PATH);
    return plan ? plan->Instantiate<PizzaDrone>(LayerManager::it().EffectLayer()->transform) : nullptr;
}

void PizzaDrone::SetItem(int cell, int blockType) {
    _index = cell;
    _blockType = blockType;
    const Ref<Sprite> load = BlockPainter::GetSprite(blockType);
    // Cell and type are already stored, so the block still changes when there is no picture to
    // show.
    if (!load) return;
    const Vector2 size = load->Size();
    // The longer side decides: 100 by 50 is scaled by DRONE_ITEM_SIZE / 100, which keeps the
    // shape.
    _dropItemRenderer->transform->SetLocalScale(DRONE_ITEM_SIZE / std::max(size.x, size.y));
    _dropItemRenderer->sprite = load;
    const auto level = size_t(EventHelper::Pizza::It().GetLevel());
    if (level < spr_body.size()) _body->sprite = spr_body[level];
    if (level < spr_shadow.size()) _shadow->sprite = spr_shadow[level];
}

void PizzaDrone::Display(Vector2 from, Vector2 to, float seconds) {
    transform->SetLocalPosition({from, 0});
    Tween::MoveLocal(*transform, {to, 0}, seconds).Ease(EEase::LINEAR).OnComplete([this] { MoveComplete(); });
    _animator->gameObject->SetActive(true);
    _animator->Rebind();
    _animator->Play(ANIM_MOVE_1);
}

void PizzaDrone::MoveComplete() { _animator->Play(ANIM_DROP); }

// The drop

std::vector<std::string> PizzaDrone::RequiredCalls(std::string_view state) const {
    if (state != ANIM_DROP) return {};
    return {"OnChangeBlock", "OnDropAnimationDone"};
}

bool PizzaDrone::OnAnimationCall(std::string_view operation, const std::string&) {
    if (operation == "OnChangeBlock") OnChangeBlock();
    else if (operation == "OnDropAnimationDone") OnDropAnimationDone();
    else return false;
    return true;
}

void PizzaDrone::OnChangeBlock() {
    // Both animation calls lead here, and the flag lets the block change just once.
    if (!std::exchange(_isChanged, true)) LayerManager::it().BlockLayer()->ChangeBlock(_index, _blockType);
}

void PizzaDrone::OnDropAnimationDone() {
    constexpr float ABOVE_THE_STAGE = 1200;
    // Makes up for a change call that did not come before the end of the drop.
    OnChangeBlock();
    Tween::MoveLocalY(*transform, ABOVE_THE_STAGE, 1).Ease(EEase::IN_QUAD).OnComplete([this] {
        gameObject->SetActive(false);
    });
}
