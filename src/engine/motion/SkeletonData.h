#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/Asset.h"

// Bones, pictures on them, skins and animations of a figure. A file of the content (".skeleton"):
//
//   bone body 0,60                            # its place on the bone above it, then degrees
//       bone arm -40,50 20
//   slot arm arm character_arm 0,-20          # name, bone, sprite and its place there; from back to front
//   slot body body character_body
//   skin festive                              # shows other sprites
//       character_body character_body_red
//   animation wave 1                          # seconds; below it lines of ClipReader.h
//       arm rotation 0:0 0.5:90 out_back 1:0  # bones move from where they rest
//       body sprite 0:character_body 0.5:character_laughs
//       at 0.5 hello                          # an event
//
// A file that begins with "like characters/pibbo" starts as a copy of that built-in one. A bone, slot or animation of a
// name that is there already takes its place; a bone without a place only takes on the bones below it.
class SkeletonData : public Asset {
public:
    struct Figure;

    static Ref<SkeletonData> Load(std::string_view path);
    static Owned<SkeletonData> FromText(std::string name, std::string_view text);

    std::vector<std::string> AnimationNames() const;
    std::vector<std::string> SkinNames() const;
    double LengthOf(std::string_view animation) const;  // 0 for an unknown one
    const std::shared_ptr<Figure>& GetFigure() const { return _figure; }

private:
    std::shared_ptr<Figure> _figure;
};
