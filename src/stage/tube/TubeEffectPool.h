#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/objects/Component.h"
#include "engine/templates/Template.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"

// The effects of one kind: those that are shown, and those that wait off the screen for the next time. All of them
// belong to the pool; whatever an effect does by itself ends when the pool destroys it.
template <class Effect> class TubeEffectPool {
public:
    ~TubeEffectPool() { DestroyAll(); }

    void Preload(int count) {
        while (int(_waiting.size()) < count) Park(Create());
    }

    // In front of the board, from its left lower corner.
    Ref<Effect> Take(Vector2 place) {
        const Ref<Effect> effect = _waiting.empty() ? Create() : _waiting.back();
        if (!_waiting.empty()) _waiting.pop_back();
        effect->transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
        effect->transform->SetLocalPosition({place.x, place.y, DEPTH});
        _shown.push_back(effect);
        return effect;
    }

    void Return(Ref<Effect> effect) {
        if (std::erase(_shown, effect) > 0) Park(effect);
    }

    void DestroyShown() { Destroy(_shown); }
    void DestroyAll() {
        Destroy(_waiting);
        Destroy(_shown);
    }

    const std::vector<Ref<Effect>>& Shown() const { return _shown; }

    static constexpr float DEPTH = -40;  // the nearer, the smaller

private:
    static Ref<Effect> Create() {
        return Template::LoadFor<Effect>(Effect::PREFAB_PATH)
            ->template Instantiate<Effect>(LayerManager::it().EffectLayer()->transform);
    }
    void Park(const Ref<Effect>& effect) {
        InGameObjectPoolManager::it().SetContainer(*effect->gameObject, InGameObjectPoolManager::EFFECTS);
        effect->transform->SetLocalPosition(BlockFactory::HIDE_POS);
        _waiting.push_back(effect);
    }
    static void Destroy(std::vector<Ref<Effect>>& effects) {
        for (const Ref<Effect>& effect : effects)
            if (effect) GameObject::Destroy(effect->gameObject);
        effects.clear();
    }

    std::vector<Ref<Effect>> _waiting, _shown;
};
