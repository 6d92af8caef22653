#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// Darkens the board, but for the cells at which a booster can aim.
// Not built: the darkened board
class InGameDimmedLayer : public QORBehaviour {
public:
    void Init() {}
    void ShowClickPangDimmedLayer() {}
    void Close() {}
};

inline const bool knowsInGameDimmedLayer = ComponentClasses::Add<InGameDimmedLayer>("InGameDimmedLayer");
