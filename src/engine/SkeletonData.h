#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Asset.h"

// Bones, pictures on them, skins and animations of a figure, read from the content.
class SkeletonData : public Asset {
public:
    struct Figure;

    static Ref<SkeletonData> Load(std::string_view path);

    std::vector<std::string> AnimationNames() const;
    std::vector<std::string> SkinNames() const;
    double LengthOf(std::string_view animation) const;       // 0 for an unknown one
    const std::shared_ptr<Figure>& GetFigure() const { return _figure; }

private:
    std::shared_ptr<Figure> _figure;
};
