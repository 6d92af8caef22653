#pragma once

#include "engine/files/Asset.h"

// A document that comes in a bundle, such as a season's colours and pictures.
class TextAsset : public Asset {
public:
    std::string text;
};
