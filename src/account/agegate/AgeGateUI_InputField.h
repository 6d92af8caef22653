#pragma once

#include "engine/interface/InputField.h"

// A field that also tells when the player begins to write.
class AgeGateUI_InputField : public InputField {
public:
    std::function<void()> onStartEdit;

    void OnSelect() override;
};
