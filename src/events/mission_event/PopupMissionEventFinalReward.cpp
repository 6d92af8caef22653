/*
 * Fills one image from the popup's parameters before it opens, and closes again on a button press.
 * Both registered popups run this same code and differ in their registered path alone.
 */
#include "events/mission_event/PopupMissionEventFinalReward.h"

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupMissionEventFinalReward, "Event/MissionEvent", PopupAttribute::TOP_BAR);
POPUP(PopupHalloween19FinalReward, "Event/Halloween19", PopupAttribute::TOP_BAR);

void PopupMissionEventFinalReward::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_picture, BTN_close);
}

void PopupMissionEventFinalReward::PrevOpen() {
    QorPopup::PrevOpen();
    const std::string bundle = GetParam<std::string>(EParam::bundle);
    // An empty bundle parameter falls back to "pictures"; the sprite name has no such fallback.
    IMG_picture->sprite = BundleAsset<Sprite>(ExtensionMethod::IsNullOrEmpty(bundle) ? "pictures" : bundle,
                                              GetParam<std::string>(EParam::sprite_name));
}

void PopupMissionEventFinalReward::OnButtonEvent(Button& inButton) {
    QorPopup::OnButtonEvent(inButton);
    Close();
}
