#pragma once

#include "core/QORBehaviour.h"

// A banner beside the world map.
// Not built: the banners
class UIBannerBase : public QORBehaviour {
public:
    virtual void OnClickButton() {}
};
