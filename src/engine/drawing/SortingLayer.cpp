#include "engine/drawing/SortingLayer.h"

#include <algorithm>
#include <array>

namespace {

constexpr std::array<std::string_view, 8> LAYER_NAMES{"Default", "UI",         "Effect",       "System",
                                                      "Popup",   "UpperPopup", "LoadingLayer", "Light"};

}

int SortingLayer::IndexOf(std::string_view name) {
    auto found = std::find(LAYER_NAMES.begin(), LAYER_NAMES.end(), name);
    return found == LAYER_NAMES.end() ? 0 : int(found - LAYER_NAMES.begin());
}

std::string_view SortingLayer::NameOf(int index) {
    return index >= 0 && index < int(LAYER_NAMES.size()) ? LAYER_NAMES[size_t(index)] : LAYER_NAMES[0];
}
