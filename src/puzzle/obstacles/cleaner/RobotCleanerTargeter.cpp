/*
 * Draws the band that shows where a cleaner will go. Init chooses its picture, and with each new
 * aim RobotCleanerManager passes the cells to SetScaleEffect and then switches the drawing on or
 * off.
 */
#include "puzzle/obstacles/cleaner/RobotCleanerTargeter.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/Transform.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/obstacles/cleaner/RobotCleaner.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "stage/items/InGameItemManager.h"

COMPONENT(RobotCleanerTargeter);

void RobotCleanerTargeter::Describe(Fields& field) { FIELDS(field, _renderer, _particle1); }

void RobotCleanerTargeter::Init() {
    _renderer->sprite = InGameResourceManager::it().GetSprite(InGameItemManager::it().RedCleanerActive()
                                                                  ? "blocks_scavenger_ceanertargeter2"
                                                                  : "blocks_scavenger_ceanertargeter1");
}

void RobotCleanerTargeter::SetScaleEffect(int srcIndex, const std::vector<int>& removableIndice) {
    constexpr float STUB_SCALE = 0.1f;  // one cell long, where the cleaner can't move
    // 150 / 66 makes the red band about 2.27 times as wide as the plain one.
    constexpr float RED_WIDTH = RobotCleaner::RED_CLEANER_REMOVAL_RANGE / RobotCleaner::CLEANER_ORIGIN_REMOVAL_RANGE;
    const float distance =
        removableIndice.empty()
            ? 0
            : (Coordinate::ToBlockPosition(removableIndice.back()) - Coordinate::ToBlockPosition(srcIndex)).Length();
    // The band reaches from the cleaner's cell to the last one in the list. A distance of half
    // TARGET_WIDTH gives a length scale of 0.5 and a drift of 50. Without cells the stub is shown
    // and the drift is 0.
    transform->SetLocalScale({distance > 0 ? distance / TARGET_WIDTH : STUB_SCALE,
                              RobotCleanerManager::it().IsRedCleaner() ? RED_WIDTH : 1, transform->LocalScale().z});
    SetParticleVelocity(distance / TARGET_WIDTH * 100);
}

// Hides the drawing but leaves the object active, because RobotCleanerManager takes an inactive
// object as a sign that no aim is under way.
void RobotCleanerTargeter::SetVisible(bool isVisible) {
    _renderer->SetVisible(isVisible);
    _particle1->SetVisible(isVisible);
}

void RobotCleanerTargeter::SetParticleVelocity(float velocity) { _particle1->drift.x = velocity; }
