#include "puzzle/obstacles/cleaner/RobotCleanerFactory.h"

#include <utility>

#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/obstacles/cleaner/RobotCleaner.h"

Ref<RobotCleaner> RobotCleanerFactory::GetObject() {
    auto& pool = Single<RobotCleanerFactory>()._pool;
    std::erase(pool, nullptr);
    if (pool.empty()) return Template::Load(TEMPLATE_PATH)->Instantiate<RobotCleaner>();
    const Ref<RobotCleaner> runner = pool.back();
    pool.pop_back();
    return runner;
}

void RobotCleanerFactory::ReturnToPool(Ref<RobotCleaner> target) {
    if (!target) return Log::Warning("Error - ReturnPool Block is NULL!!");
    target->Clear();
    if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(target->gameObject);
    target->transform->SetParent(nullptr);
    target->transform->SetPosition(BlockFactory::HIDE_POS);
    Single<RobotCleanerFactory>()._pool.push_back(target);
}

void RobotCleanerFactory::ReleasePool() {
    for (const Ref<RobotCleaner>& runner : std::exchange(Single<RobotCleanerFactory>()._pool, {}))
        if (runner) GameObject::Destroy(runner->gameObject);
}
