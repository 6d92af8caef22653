#pragma once

#include <string>

#include "core/QORBehaviour.h"

class Image;
class PopupSelectLanguage;

// One language in the grid of PopupSelectLanguage. Its cell is its parent.
class LanguageSelectItem : public QORBehaviour {
public:
    std::string GetLanguage() const;  // "Korean"
    void OnTouchItem();

    void Describe(Fields& field) override;
    void OnButtonEvent(Button&) override { OnTouchItem(); }

    Ref<Image> imgSelected;               // enabled while it is the chosen one
    int language = 0, extraLanguage = 0;  // as GameConfig numbers them
    Ref<PopupSelectLanguage> popupSelectLanguage;
};
