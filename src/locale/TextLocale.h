#pragma once

#include <string>

#include "core/QORBehaviour.h"

// Writes the text of a key on its Label, in the player's language, and again when that changes. A key without a text
// leaves what the template says.
class TextLocale : public QORBehaviour {
public:
    void Describe(Fields& field) override;

protected:
    void Awake() override { ShowText(); }  // for the frame in which the object appears, since Start comes a frame later
    void Start() override;

private:
    void ShowText();

    std::string _localeText;  // the key
};
