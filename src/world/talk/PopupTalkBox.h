#pragma once

#include <functional>
#include <string>

#include "core/Handlers.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/OrderedMap.h"
#include "ui/popup/QorPopup.h"

// Characters talk, line by line.
// Not built: the talk box
class PopupTalkBox : public QorPopup {
public:
    enum class EParam { C_OPENED_CALLBACK, C_CLOSED_CALLBACK, B_SHOW_BLACK_BG, TALK_BUBBLE_SIZE, S_SORTING_LAYER };
    enum class EDirection { LEFT, RIGHT };
    using OpenedCallback = std::function<void(PopupTalkBox&)>;

    struct CharacterInfo {
        std::string CharacterName, AnimationName;
        bool Focusing = false;
        int PoistionIndex = 0;
    };
    struct CharacterBGInfo {};

    void PlayScript(const OrderedMap<std::string, CharacterInfo>& /*characters*/,
                    const OrderedMap<EDirection, CharacterBGInfo>& /*backgrounds*/, const std::string& /*speaker*/,
                    const std::string& /*subtitle*/, const std::string& /*textKey*/, const std::string& /*sound*/,
                    float /*delay*/, float /*speed*/) {
        Invoke(0, [this] { OnEndDialogue.Raise(); });
    }
    Ref<Transform> GetCharacterIndexPos(int /*index*/) const { return transform; }

    Handlers<> OnEndDialogue;

protected:
    void PostOpen() override {
        QorPopup::PostOpen();
        if (const auto onOpened = GetParam<OpenedCallback>(EParam::C_OPENED_CALLBACK)) onOpened(*this);
    }
};

inline const bool knowsPopupTalkBox = ComponentClasses::Add<PopupTalkBox>("PopupTalkBox");
