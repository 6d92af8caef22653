#pragma once

#include <string>

#include "engine/Single.h"

// Knows the player's age, and from which age on the law of his country lets him use everything.
// Not built: the age gate
class AgeGateManager {
public:
    enum class ERegulation { None, KR, GDPR, COPPA, ETC };
    enum class EScreenStyle { Portrait, Landscape };

    static AgeGateManager& Instance() { return Single<AgeGateManager>(); }

    bool Init(EScreenStyle /*screenStyle*/, int /*appId*/, const std::string& /*userId*/) { return false; }
    void SetRegulation(ERegulation /*regulation*/) {}
    int BasisAge() const { return 16; }

    bool IsShownPopup() const { return false; }
    void HidePopup() {}
};
