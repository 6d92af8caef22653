#pragma once

#include "core/QORBehaviour.h"

// Announces what a row of wins in the ranking event brings.
// Not built: high_level
class InGameVivErediWinBonusEffect : public QORBehaviour {
public:
    static Ref<InGameVivErediWinBonusEffect> Create() { return nullptr; }  // null without its template
    void Show() {}
};
