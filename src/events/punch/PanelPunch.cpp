/*
 * Adds a particle effect to the machine panel and sorts it with the popup that the panel belongs
 * to.
 */
#include "events/punch/PanelPunch.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/popup/QorPopup.h"

COMPONENT(PanelPunch);

void PanelPunch::Describe(Fields& field) {
    PunchMachinePanel::Describe(field);
    FIELDS(field, particle);
}

void PanelPunch::Setup(int raceId) {
    PunchMachinePanel::Setup(raceId);
    // ParentPopup has to be set by now, as the layer and the order are read from it once.
    particle->SetSortingLayer(ParentPopup->sortingLayerName());
    particle->sortingOrder = ParentPopup->sortingOrder() + 1;  // below the popups that it opens
}
