#pragma once

#include "engine/interface/InputField.h"

// For codes: groups what is written in fours, "ABCD-EFGH-".
class TokenInputField : public InputField {
public:
    void OnValudChanged(const std::string& text);

protected:
    void Awake() override;

private:
    static constexpr char16_t TOKEN = '-';
    static constexpr int GROUP = 4;

    std::string _lastString;  // after the last change
};
