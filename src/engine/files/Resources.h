#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/drawing/Font.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/Texture.h"
#include "engine/motion/AnimationClip.h"
#include "engine/motion/Animator.h"
#include "engine/motion/SkeletonData.h"
#include "engine/sound/AudioClip.h"
#include "engine/templates/Template.h"

// The built-in content: assets by path, without ending and without regard to letter case. A missing one reads
// as none and logs one line.
class Resources {
public:
    // Sprites are found by their name over all sheets, or by "sheet/name".
    template <class T> static Ref<T> Load(std::string_view path);
    // All of a folder or a sprite sheet, in order.
    template <class T> static std::vector<Ref<T>> LoadAll(std::string_view path);
    static bool Has(std::string_view path);
    static std::string Text(std::string_view path);  // a text file; "" when missing

    // A sprite that is not drawn yet: a flat picture with its name on it.
    static Ref<Sprite> StandIn(std::string_view name);

    // Each kind of asset enters how it is read, in its own source file:
    //
    //   static const bool loads = Resources::AddLoader<AudioClip>("sound", {".ogg", ".wav"}, ReadSound);
    //
    // The kind is its name in bundles, the endings are those of its files in the built-in content. The loader gets
    // the path without ending and the file's bytes, and gives none for bytes that it can't read. What it loads
    // in its turn by Resources::Load comes from the same bundle where that has it.
    using Loader = Owned<Asset> (*)(std::string_view path, std::string bytes);
    template <class T>
    static bool AddLoader(std::string_view kind, std::initializer_list<std::string_view> endings, Loader loader) {
        EnterLoader(typeid(T), kind, endings, loader);
        return true;
    }

    // An asset made by the game lives until Unload. One that is unloaded reads as null, what shows it goes on
    // showing it, and the next Load reads it anew.
    template <class T> static Ref<T> Keep(Owned<T> asset) { return Cast<T>(KeepAny(std::move(asset))); }
    static void Unload(Ref<Asset> asset);
    static void UnloadUnused();  // frees memory, and changes nothing that anybody sees

    static void Reset();  // forgets everything, for tests

private:
    friend class TemplateReader;
    static Ref<Asset> KeepAny(Owned<Asset> asset);
    static void EnterLoader(const std::type_info& type, std::string_view kind,
                            std::initializer_list<std::string_view> endings, Loader loader);
    static Ref<Asset> LoadKind(std::string_view path, const std::type_info& kind);
    static std::vector<Ref<Asset>> LoadAllKind(std::string_view path, const std::type_info& kind);
};

template <class T> Ref<T> Resources::Load(std::string_view path) { return Cast<T>(LoadKind(path, typeid(T))); }

template <class T> std::vector<Ref<T>> Resources::LoadAll(std::string_view path) {
    std::vector<Ref<T>> all;
    for (auto& asset : LoadAllKind(path, typeid(T)))
        if (auto match = Cast<T>(asset)) all.push_back(match);
    return all;
}
