/*
 * Switches on each part whose index is below the ratio times their number: of 5 parts, 0.5 gives
 * 2.5 and lights three.
 */
#include "world/hud/WorldMapTouchProgressBar.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(WorldMapTouchProgressBar);

void WorldMapTouchProgressBar::Describe(Fields& field) { FIELDS(field, _parts); }

void WorldMapTouchProgressBar::SetRatio(float inRatio) {
    gameObject->SetActive(inRatio > 0);
    for (size_t i = 0; i < _parts.size(); ++i) _parts[i]->SetActive(float(i) < float(_parts.size()) * inRatio);
}
