#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// Lets the player choose the language of the game.
// Not built: the choice of a language
class PopupSelectLanguage : public QorPopup {};

inline const bool isPopupSelectLanguageUnbuilt = UnbuiltPopup::Add(typeid(PopupSelectLanguage));
