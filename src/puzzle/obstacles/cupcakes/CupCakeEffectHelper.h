#pragma once

#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"

class SpriteRenderer;

// The pictures of a cupcake that fly in front of the goal panel.
class CupCakeEffectHelper : public QORBehaviour {
public:
    void ChangeSortingLayer(std::string_view layer);

    void Describe(Fields& field) override;

private:
    std::vector<Ref<SpriteRenderer>> _renderers;
};
