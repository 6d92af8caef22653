#include "team/chat/TeamChatMacroPageButton.h"

#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "team/TeamSystemHelper.h"

COMPONENT(TeamChatMacroPageButton);

void TeamChatMacroPageButton::Describe(Fields& field) { FIELDS(field, IMG_IconOff, IMG_IconOn, RT_Off, RT_On, button); }

void TeamChatMacroPageButton::Init(int pageKey, std::function<void()> action) {
    _pageKey = pageKey;
    button->onClick = [this, action = std::move(action)] {
        action();
        Activate();
    };
}

void TeamChatMacroPageButton::Activate() {
    for (const auto& page : gameObject->Parent()->GetComponentsInChildren<TeamChatMacroPageButton>())
        page->SetStatus(page == this);
}

void TeamChatMacroPageButton::SetStatus(bool isActive) {
    RT_Off->SetActive(!isActive);
    RT_On->SetActive(isActive);
    for (const auto& [icon, name] :
         {std::pair(IMG_IconOn, "img_chat_page_{0}_on"), {IMG_IconOff, "img_chat_page_{0}_off"}}) {
        TeamSystemHelper::ShowSprite(icon, Text::Format(name, _pageKey));
        icon->SetNativeSize();
    }
}
