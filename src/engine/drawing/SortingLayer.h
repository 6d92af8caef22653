#pragma once

#include <string_view>

// The drawing layers from back to front: Default, UI, Effect, System, Popup, UpperPopup, LoadingLayer. An
// unknown name counts as Default. One more, Light, is seen only by cameras that ask for it.
namespace SortingLayer {

int IndexOf(std::string_view name);
std::string_view NameOf(int index);

}  // namespace SortingLayer
