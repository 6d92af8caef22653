/*
 * Gives the skeleton its data and skin on waking, then plays startAnim; each completion afterwards
 * draws the next animation from loopingAnim.
 */
#include "assets/loaders/SpineStructure.h"

#include "assets/loaders/BundleAsset.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"

COMPONENT(SpineStructure);

void SpineStructure::Describe(Fields& field) {
    FIELDS(field, spine, bundleName, skeletonDataName, skinName, startAnim, loopingAnim);
}

void SpineStructure::Awake() {
    const auto data = BundleAsset<SkeletonData>(bundleName, skeletonDataName);
    if (!data) return Log::Error("No Spine Structure Data! " + bundleName + "/" + skeletonDataName);
    spine->SetData(data);
    spine->SetSkin(skinName);
    spine->Reinitialize();
    // Attached only when the list has entries, so AnimationState_Complete never draws from an
    // empty one.
    if (!loopingAnim.empty()) spine->OnComplete(*this, [this](const std::string&) { AnimationState_Complete(); });
    spine->Play(startAnim, loopingAnim.empty());
}

void SpineStructure::AnimationState_Complete() {
    // Each draw is independent, so an animation may follow itself.
    spine->Play(loopingAnim[size_t(Random::Int(0, int(loopingAnim.size())))]);
}
