#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/SkeletonFigure.h"

class DrawList;

// Where the bones of one figure are at a moment, and which pictures hang on them.
class SkeletonPose {
public:
    void Show(std::shared_ptr<SkeletonData::Figure> figure, std::string_view skin);  // sets the rest pose

    void Rest();
    // Poses it, starting from the rest pose.
    void Move(const SkeletonData::Figure::Animation& animation, float moment);
    void PlaceBones();

    const Matrix* Bone(std::string_view name) const;  // in the figure's space; null for an unknown one
    void Draw(DrawList& list, const Matrix& toWorld, Color color) const;

private:
    struct Shown {
        const std::string* sprite;
        Color color;
    };

    std::shared_ptr<SkeletonData::Figure> _figure;
    const SkeletonData::Figure::Skin* _skin = nullptr;
    std::vector<SkeletonData::Figure::Place> _places;  // by bone
    std::vector<Matrix> _bones;
    std::vector<Shown> _slots;
};
