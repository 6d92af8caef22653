#pragma once

#include <string>

#include "engine/Math.h"
#include "engine/objects/Object.h"

class Label;

// Writes into the scene's "AlertLabel" and lets it fade.
class AlertLabelManager {
public:
    static AlertLabelManager& it();

    void ShowAlert(const std::string& text);

private:
    static constexpr double SECONDS = 2;

    Ref<Label> _labelText;
    Color _textColor;
};
