#pragma once

// The events that skins name in their rows.
namespace EEventIds {

enum class ID { none = 0, halloween = 20, christmas = 26, valentine = 31, spring = 34, wedding = 36, donate = 999 };

}  // namespace EEventIds
