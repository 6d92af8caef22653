#pragma once

#include <string_view>

#include "core/QORBehaviour.h"
#include "puzzle/obstacles/trams/ETramType.h"

class Block;
class TramRailInfo;

// Shows the parts of a car that fit its role and the direction of the rails under it.
class TramBlockPainter : public QORBehaviour {
public:
    void Draw(const TramRailInfo& rail, int cell, int nextCell, int tileType, ETramType role);
    void Clear();

    int Type() const { return _type; }         // ETramBlockSpriteType, as drawn last
    std::string_view AnimationPrefix() const;  // of the states that fit this picture; empty when none does

    static int GetSpriteTypeHorizonVertical(int cell, int nextCell, int tileType);
    static int GetSpriteTypeHeadTail(const TramRailInfo& rail, int cell, ETramType role);

    void Describe(Fields& field) override;

private:
    void DrawVertical();
    void DrawHorizontal(int cell, int nextCell);

    Ref<Block> _block;
    Ref<GameObject> _vertical, _verticalSign;
    Ref<GameObject> _verticalTop, _verticalTopHead, _verticalTopTail;  // the end of the train points up
    // The end of the train points at the player.
    Ref<GameObject> _verticalBottom, _verticalBottomHead, _verticalBottomTail;
    Ref<GameObject> _horizon, _horizonHead, _horizonTail, _horizonSign, _horizonSign2;
    Ref<GameObject> _horizonLeftConnector, _horizonRightConnector;
    int _type = ETramBlockSpriteType::V_TOP_HEAD;
};
