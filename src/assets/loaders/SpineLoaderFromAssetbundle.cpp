/*
 * When the object wakes, finds the skeleton data in the bundle, gives it to the object's Skeleton
 * and starts the first animation. Missing data is logged and leaves the object as it is, while a
 * missing Skeleton switches the object off.
 */
#include "assets/loaders/SpineLoaderFromAssetbundle.h"

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(SpineLoaderFromAssetbundle);

void SpineLoaderFromAssetbundle::Describe(Fields& field) {
    FIELDS(field, _assetBundleKey, _spineName, _startingAnimation);
}

void SpineLoaderFromAssetbundle::Awake() {
    const auto data = BundleAsset<SkeletonData>(_assetBundleKey, _spineName);
    if (!data)
        return Log::Error(Text::Format("[{0}] 에셋 번들에 [{1}] 스파인이 없습니다.", _assetBundleKey, _spineName));
    const auto skeleton = GetComponent<Skeleton>();
    if (!skeleton) return gameObject->SetActive(false);

    skeleton->SetData(data);
    skeleton->SetSkin("default");
    skeleton->Reinitialize();
    // Without a name no animation is started; with one, the skeleton's own setting decides whether
    // it loops.
    if (!ExtensionMethod::IsNullOrEmpty(_startingAnimation))
        skeleton->Play(_startingAnimation, skeleton->StartsLooping());
}
