#include "world/script/FastForwardButton.h"

#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "ui/Fading.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/talk/MessageFastForward.h"

COMPONENT(FastForwardButton);

void FastForwardButton::Describe(Fields& field) { FIELDS(field, _playSprite, _fastSprite); }

void FastForwardButton::Offer(bool isOffered) {
    _isOffered = isOffered;
    if (isOffered) UpdateText();  // one that is still fading from the last story isn't enabled anew
    Fading::Set(*gameObject, _isOffered && !_isHidden);
}

void FastForwardButton::MakeRoom(bool isHidden) {
    _isHidden = isHidden;
    Fading::Set(*gameObject, _isOffered && !_isHidden);
}

void FastForwardButton::OnClick() {
    auto& story = MissionScriptEventManager::Instance();
    story.SetFastFoward(!story.IsFastForward());
    MessageBroker::Publish(MessageFastForward{story.IsFastForward()});
    UpdateText();
}

void FastForwardButton::UpdateText() {
    GetComponent<Image>()->sprite = MissionScriptEventManager::Instance().IsFastForward() ? _playSprite : _fastSprite;
}
