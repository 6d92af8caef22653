#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/PTEnums.h"
#include "data/statics/events/WendelTypeHvn.h"

// One game of finding Wendel.
struct WendelLevelData {
    static constexpr int TUTORIAL = 1;

    ServerStatics::WendelTypeHvn::Shape wendelInfo;
    std::string wendelImg;  // a sprite of the bundle
    std::vector<PTEnums::EItemType> bombs;

    static std::optional<WendelLevelData> Generate(int level);  // none when a table lacks something
};
