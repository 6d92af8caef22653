#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/drawing/Picture.h"
#include "engine/motion/AnimationClip.h"
#include "engine/motion/SkeletonData.h"
#include "engine/values/OrderedMap.h"

// What a skeleton's file says. Shared by all that show it, also after the asset is gone.
struct SkeletonData::Figure {
    struct Place {
        Vector2 position;
        float degrees = 0;
        Vector2 scale{1, 1};

        Matrix ToOuter() const;
    };
    struct Bone {
        std::string name;
        int parent;  // the index of the parent bone, which comes earlier in the list; -1 for none
        Place rest;
    };
    struct Slot {
        std::string name;
        int bone;
        std::string sprite;
        Place place;
    };
    struct Skin {
        std::string name;
        OrderedMap<std::string, std::string> sprites;  // replacement sprites, by the name of the replaced one
    };
    // What a track of the clip moves.
    struct Moved {
        enum EWhat { NOTHING, X, Y, ROTATION, SCALE_X, SCALE_Y, SPRITE, RED, GREEN, BLUE, ALPHA } what;
        int index;  // of the bone or slot
    };
    struct Animation {
        Owned<AnimationClip> clip;
        std::vector<Moved> moved;  // by track
    };

    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Skin> skins;
    std::vector<Animation> animations;
    OrderedMap<std::string, Picture> pictures;  // all that its sprites look like, by name
    std::vector<std::string> reported;          // animations that were asked for and are missing

    int FindBone(std::string_view name) const;  // -1 when there is none
    int FindSlot(std::string_view name) const;
    const Skin* FindSkin(std::string_view name) const;
    const Animation* FindAnimation(std::string_view name) const;
};
