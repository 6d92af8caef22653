#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Skeleton;

// A building with a figure from a bundle. It plays startAnim, and then one of loopingAnim after the other by chance;
// without those it repeats startAnim.
//
//   SpineStructure  spine=Sails  bundleName=world1  skeletonDataName=mill  startAnim=start  loopingAnim=[slow fast]
class SpineStructure : public Component {
public:
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    void AnimationState_Complete();

    Ref<Skeleton> spine;
    std::string bundleName;  // the bundle's id
    std::string skeletonDataName;
    std::string skinName = "default";
    std::string startAnim;
    std::vector<std::string> loopingAnim;
};
