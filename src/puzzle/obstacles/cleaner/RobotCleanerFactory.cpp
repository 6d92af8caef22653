/*
 * Supplies runners for cleaner shots, from the pool if it has one and otherwise from the template.
 * A returned runner is cleared and then either destroyed or parked out of sight in the pool, which
 * ReleasePool empties.
 */
#include "puzzle/obstacles/cleaner/RobotCleanerFactory.h"

#include <utility>

#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/StagePool.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/obstacles/cleaner/RobotCleaner.h"

Ref<RobotCleaner> RobotCleanerFactory::GetObject() {
    const Ref<RobotCleaner> runner = TakeLiving(Single<RobotCleanerFactory>()._pool);
    return runner ? runner : Template::Load(TEMPLATE_PATH)->Instantiate<RobotCleaner>();
}

void RobotCleanerFactory::ReturnToPool(Ref<RobotCleaner> target) {
    if (!target) return Log::Warning("Error - ReturnPool Block is NULL!!");
    // Comes before the choice to destroy, so that the block and the trail which the runner still
    // holds go back to their own pools first.
    target->Clear();
    if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(target->gameObject);
    target->transform->SetParent(nullptr);
    target->transform->SetPosition(BlockFactory::HIDE_POS);
    Single<RobotCleanerFactory>()._pool.push_back(target);
}

void RobotCleanerFactory::ReleasePool() {
    // The pool is emptied before the first runner is destroyed.
    for (const Ref<RobotCleaner>& runner : std::exchange(Single<RobotCleanerFactory>()._pool, {}))
        if (runner) GameObject::Destroy(runner->gameObject);
}
