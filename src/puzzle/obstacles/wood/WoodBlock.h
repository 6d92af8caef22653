#pragma once

#include "puzzle/blocks/Block.h"

// A wooden crate of one to five levels. It stays in its cell and loses a level with each hit.
class WoodBlock : public Block {
public:
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;

    void GetAttacked(const RemovalRecord& source) override;
    void Remove(const RemovalRecord& source) override;

    Ref<SpriteRenderer> GetMainRenderer() const override { return _mainRenderer; }

    void Describe(Fields& field) override;

private:
    static constexpr float SECONDS_TO_REDRAW = 0.5f;  // the effect of a hit shows the crate so long
    static constexpr float SECONDS_TO_POOL = 2;
    static constexpr const char* SOUND = "Block_Crate_Remove";

    void Show();
    Routine Co_Redraw();

    Ref<SpriteRenderer> _mainRenderer;
    RoutineHandle _redraw;
};
