#pragma once

#include <string_view>
#include <vector>

#include "engine/AnimationClip.h"
#include "engine/Animator.h"
#include "engine/AudioClip.h"
#include "engine/Font.h"
#include "engine/SkeletonData.h"
#include "engine/Sprite.h"
#include "engine/Template.h"
#include "engine/Texture.h"

// The built-in content: assets by path, without ending and without regard to letter case. A missing one reads
// as none and logs one line.
class Resources {
public:
    template <class T> static Ref<T> Load(std::string_view path);
    // All of a folder or a sprite sheet, in order.
    template <class T> static std::vector<Ref<T>> LoadAll(std::string_view path);
    static bool Has(std::string_view path);
    static std::string Text(std::string_view path);      // a text file; "" when missing

    // A sprite that is not drawn yet: a flat picture with its name on it.
    static Ref<Sprite> StandIn(std::string_view name);

    static void Unload(Ref<Asset> asset);
    static void UnloadUnused();                           // spares what live objects show

private:
    static Ref<Asset> LoadKind(std::string_view path, const std::type_info& kind);
    static std::vector<Ref<Asset>> LoadAllKind(std::string_view path, const std::type_info& kind);
};

template <class T>
Ref<T> Resources::Load(std::string_view path) { return Cast<T>(LoadKind(path, typeid(T))); }

template <class T>
std::vector<Ref<T>> Resources::LoadAll(std::string_view path) {
    std::vector<Ref<T>> all;
    for (auto& asset : LoadAllKind(path, typeid(T)))
        if (auto match = Cast<T>(asset)) all.push_back(match);
    return all;
}
