#pragma once

#include <array>
#include <string_view>

#include "core/QORBehaviour.h"

class SpriteRenderer;

// The parts that a baby is drawn from. Those with a 1 are of the calm baby, those with a 2 of the glad one.
class BabyBlockEffectHelper : public QORBehaviour {
public:
    void Draw(int look);
    void ChangeSortingLayer(std::string_view name);  // of the basket too

    void Describe(Fields& field) override;

private:
    struct Part {
        const char* field;
        const char* sprite;
    };
    static constexpr Part PARTS[] = {{"armR2", "arm2"},          {"armL2", "arm2"},  {"nose2", "nose2"},
                                     {"mouth2", "mouth2"},       {"eye2", "eye2"},   {"armR1", "arm1"},
                                     {"armL1", "arm1"},          {"nose1", "nose1"}, {"mouth1", "mouth1"},
                                     {"eye1blink", "eye1blink"}, {"eye1", "eye1"},   {"body1", "body1"}};

    std::array<Ref<SpriteRenderer>, std::size(PARTS)> _renderers;
};
