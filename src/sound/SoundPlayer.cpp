/*
 * Turns button events and animation calls into sounds by handing their "clip@group" text to the
 * shared SoundManager, which is looked up anew for each sound.
 */
#include "sound/SoundPlayer.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"

COMPONENT(SoundPlayer);

void SoundPlayer::Play(std::string_view clipAtGroup) { SoundManager::Instance().PlayWithClipAtGroup(clipAtGroup); }

void SoundPlayer::OnButtonEvent(Button& button) {
    // Without a click sound the button stays silent, but the base class still gets the event.
    if (!_clickSound.empty()) Play(_clickSound);
    QORBehaviour::OnButtonEvent(button);
}

bool SoundPlayer::OnAnimationCall(std::string_view operation, const std::string& text) {
    if (operation != "Play") return false;
    Play(text);
    return true;
}

void SoundPlayer::Describe(Fields& field) { FIELDS(field, _clickSound); }
