#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// A live event's tag beside the popup before a stage.
// Not built: the bookmarks
class UIBookmarkBase : public QORBehaviour {};

inline const bool knowsUIBookmarkBase = ComponentClasses::Add<UIBookmarkBase>("UIBookmarkBase");
