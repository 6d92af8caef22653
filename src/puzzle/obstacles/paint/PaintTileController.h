#pragma once

#include <vector>

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class IStaticWayDrawable;
struct BlockRemovalInfo;

// The paint of a stage that has it as its goal. Each cell counts once, and paint never goes away. It spreads
//
//   - from a bucket that bursts,
//   - over a whole match of which one cell has paint,
//   - over all that a special block hits which stood on paint,
//   - and with any other blast from the paint that it passes, outwards.
class PaintTileController : public Object {
public:
    void Init();
    void Clear();
    bool IsInited() const { return _isInited; }  // the stage's own paint has been drawn

    // A cell that a blast is going to paint has paint already.
    bool HasPaintAt(int cell) const;
    bool HasPaintAt(const std::vector<int>& cells) const;  // any of them

    void Attack(const BlockRemovalInfo& info);
    void Attack(int cell) { DrawAt(cell); }
    void DrawByPaintBucket(int cell);

private:
    void DrawByMatch(const BlockRemovalInfo& info);
    void DrawPaint(const BlockRemovalInfo& info);
    void DrawPaintOnRemovedIndice(const BlockRemovalInfo& info);

    void DrawAt(int cell, float delay = 0);
    static Routine Co_DrawAt(Ref<PaintTileController> self, int cell, float delay);
    void Paint(int cell);

    std::vector<Ref<IStaticWayDrawable>> _paintTiles;  // by cell
    std::vector<int> _reservedToDraw;                  // cells that wait for their blast
    bool _isInited = false;
};
