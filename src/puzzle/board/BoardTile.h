#pragma once

#include "core/QORBehaviour.h"

class SpriteRenderer;

// The picture of a cell whose floor has one: ice, bread, paint, rails. Kinds with a behaviour of their own derive from
// it. BoardTileFactory makes and keeps tiles.
class BoardTile : public QORBehaviour {
public:
    int Index() const { return _index; }
    void SetIndex(int cell) { _index = cell; }
    int Type() const { return _type; }  // EBoardTileType; -1 while it waits in its pool
    void SetType(int type) { _type = type; }
    Ref<SpriteRenderer> Renderer() const { return _renderer; }

    // A new tile, and one that comes from the pool.
    virtual void Init(int cell, int type) { InitData(cell, type); }
    virtual void ReInit(int cell, int type) { InitData(cell, type); }
    virtual void InitData(int cell, int type);
    virtual void Clear();

    virtual void Draw();         // the picture of its type
    virtual void GetAttacked();  // a hit that leaves it a level less
    virtual void Remove();       // the hit that takes its last level

    // A collected tile on its way to the goal panel.
    virtual void FlyToMissionUI() {}
    virtual void OnArrivedAtUI();
    virtual void OnSettledOnMissionUI();
    void AdjustBlockZPosition();  // later fliers pass over earlier ones

    void Describe(Fields& field) override;

protected:
    int _index = -1;
    int _type = -1;
    Ref<SpriteRenderer> _renderer;
};
