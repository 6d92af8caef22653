#pragma once

#include <string>

#include "engine/objects/Component.h"

// Gives the skeleton on its object a figure from a bundle, when the object is made:
//
//   Skeleton  loops=false
//   SpineLoaderFromAssetbundle  assetBundleKey=pizza  spineName=chef  startingAnimation=idle1
class SpineLoaderFromAssetbundle : public Component {
public:
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    std::string _assetBundleKey;  // the bundle's id
    std::string _spineName;
    std::string _startingAnimation;
};
