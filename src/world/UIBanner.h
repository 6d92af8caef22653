#pragma once

#include "core/QORBehaviour.h"

// The column of banners beside the world map.
// Not built: the world map
class UIBanner : public QORBehaviour {
public:
    void Hide(bool /*immediately*/) {}
};
