#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Animator;
class Sprite;
class SpriteRenderer;

// One of Quenby's drones. It flies in, drops its block onto a cell and leaves upwards.
class PizzaDrone : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Effects/InGame/MissionObjects/PizzaDron/PizzaDrone";
    static Ref<PizzaDrone> Create();  // none without its template

    void SetItem(int cell, int blockType);                  // it looks like the player's present level
    void Display(Vector2 from, Vector2 to, float seconds);  // on the stage

    void Describe(Fields& field) override;
    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    std::vector<std::string> RequiredCalls(std::string_view state) const override;

private:
    static constexpr const char *ANIM_DROP = "drop", *ANIM_MOVE_1 = "move1";
    static constexpr float DRONE_ITEM_SIZE = 35;  // the longer side of what it carries, in board units

    void MoveComplete();
    void OnChangeBlock();
    void OnDropAnimationDone();

    Ref<Animator> _animator;
    Ref<SpriteRenderer> _dropItemRenderer, _body, _shadow;
    std::vector<Ref<Sprite>> spr_body, spr_shadow;  // by level
    int _blockType = -1, _index = -1;
    bool _isChanged = false;  // its block is on the board
};
