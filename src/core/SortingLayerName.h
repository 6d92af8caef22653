#pragma once

// The layers that renderers and popups are put on; SortingLayer.h has their order.
namespace SortingLayerName {

inline constexpr const char* DEFAULT = "Default";
inline constexpr const char* UI = "UI";
inline constexpr const char* EFFECT = "Effect";
inline constexpr const char* SYSTEM = "System";
inline constexpr const char* POPUP = "Popup";
inline constexpr const char* UPPER_POPUP = "UpperPopup";  // above all other popups

}  // namespace SortingLayerName
