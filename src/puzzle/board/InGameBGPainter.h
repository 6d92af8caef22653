#pragma once

#include "core/QORBehaviour.h"
#include "engine/ComponentClasses.h"
#include "engine/Math.h"

// Paints what lies behind the blocks: the background of the stage's world, and the board with its edges.
class InGameBGPainter : public QORBehaviour {
public:
    // Which background the stage has.
    static int GetBgEpisodeId() { return 1; }
    static Color GetBackgroundColor() { return {0.61f, 0.76f, 0.41f, 1}; }

    void Init() { _lastBgId = GetBgEpisodeId(); }
    int GetLastBgId() const { return _lastBgId; }            // the one that was painted last

    void LoadBgSprites() {}
    void DrawSpecialBgImage() {}
    void DrawBaseTiles() {}
    void DrawEdgeTiles() {}

private:
    int _lastBgId = -1;
};

inline const bool knowsInGameBGPainter = ComponentClasses::Add<InGameBGPainter>("InGameBGPainter");
