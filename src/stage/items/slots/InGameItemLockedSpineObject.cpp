/*
 * Plays the opening of a padlock once, then hides it and tells the caller.
 */
#include "stage/items/slots/InGameItemLockedSpineObject.h"

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"

COMPONENT(InGameItemLockedSpineObject);

void InGameItemLockedSpineObject::Describe(Fields& field) { FIELDS(field, _lockedSpineImage); }

// The picture is hidden before onOpened runs, so the caller can redraw the slot without it. An
// empty callback is allowed.
void InGameItemLockedSpineObject::Unlock(std::function<void()> onOpened) {
    _lockedSpineImage->Play(UNLOCK_ITEM_SPINE_LABEL, false, [this, onOpened](const std::string&) {
        _lockedSpineImage->gameObject->SetActive(false);
        if (onOpened) onOpened();
    });
}
