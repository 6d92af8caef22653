/*
 * Runs a cheese tub through losing its lid, breaking and sending out its balls. While an effect
 * plays in its place, the tub's own renderers are hidden. To break, it gives up its cell, has
 * CheeseBallController pick the targets, stops the falling of blocks and only then launches the
 * balls. It stays alive, hidden, until no ball is flying any more, because its own routine
 * restarts the falling. The stop and the restart must name the same reason, CHEESE_BALL_MACHINE.
 */
#include "puzzle/obstacles/cheese/CheeseBallMachine.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/cheese/CheeseBallBlock.h"
#include "puzzle/obstacles/cheese/CheeseBallController.h"
#include "puzzle/obstacles/cleaner/CleanerRemovalInfo.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"

COMPONENT(CheeseBallMachine);
static const bool loadsCheese =
    StageSheets::Add("cheese", EBlockType::CHEESE_BALL_MACHINE_LV_1, EBlockType::CHEESE_BALL);

void CheeseBallMachine::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _motions, _mainRenderer, _fxRenderer);
}

void CheeseBallMachine::InitData(int index, int type) {
    Block::InitData(index, type);
    _mainRenderer->transform->SetLocalPosition({});
    _mainRenderer->transform->SetLocalScale(1);
    Show();
}

// A lid that was just coming off is off.
void CheeseBallMachine::CloneData(Block& original) {
    // In the first 0.6 s of a hit the original is still of level 2, and its routine isn't carried
    // over, so the copy takes the lower level directly. Later the type has already changed and
    // nothing is left to do.
    const auto* machine = dynamic_cast<CheeseBallMachine*>(&original);
    if (!machine || !machine->_gettingAttackRoutine || Type() != EBlockType::CHEESE_BALL_MACHINE_LV_2) return;
    SetType(EBlockType::CHEESE_BALL_MACHINE_LV_1);
    Show();
}

void CheeseBallMachine::Show() {
    BlockPainter::Draw(_mainRenderer, Type());
    _fxRenderer->SetVisible(true);
    _motions->Play(Type() == EBlockType::CHEESE_BALL_MACHINE_LV_2 ? "FX1_CheeseBallMachine_0_idle2"
                                                                  : "FX1_CheeseBallMachine_0_idle1");
}

void CheeseBallMachine::Hide() {
    _mainRenderer->SetVisible(false);
    _fxRenderer->SetVisible(false);
}

// Hits on the closed one

void CheeseBallMachine::GetAttacked(const RemovalRecord& source) {
    // Co_GetAttacked lasts 0.6 + 0.4 = 1 s, and hits within that time are ignored.
    if (_gettingAttackRoutine || InGameController::Instance().Flow()->IsLastpang()) return;
    if (source && source->type == EBlockRemovalType::TRAM_ATTACK) GetRunOver();
    else _gettingAttackRoutine = StartRoutine(Co_GetAttacked());
}

Routine CheeseBallMachine::Co_GetAttacked() {
    SoundManager::Instance().PlaySFX("Cheeseballs_Hitted");
    Hide();
    LayerManager::it().BlockLayer()->Effector()->DisplayCheeseBallMachineGetAttacked(*transform);
    co_await Seconds(0.6);

    // The level drops after 0.6 s, not at the hit. The tub is shown again 0.4 s later, so Show
    // draws the new type.
    SetType(EBlockTypeUtil::GetNextTypeByAttack(Type()));
    BlockSlidingManager::it().SlideBlock(this, -1, 0);
    co_await Seconds(0.4);
    Show();
}

// No balls come out, and the tram takes the cell.
void CheeseBallMachine::GetRunOver() {
    // Unlike Remove, this doesn't stop the board or wait for anything: the cell is emptied at once
    // and the tub goes to the pool after 0.1 s. The level 1 explosion is used whatever the type.
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    SetRemoving(true);
    Hide();
    blocks.Effector()->DisplayCheeseBallMachineExplosion(*transform, EBlockType::CHEESE_BALL_MACHINE_LV_1);
    blocks.SetNullAt(Index(), this, false);
    InGameObjectPoolManager::it().PushBlock(this, 0.1f);
}

// It breaks

void CheeseBallMachine::Remove(const RemovalRecord& source) {
    // Left running, the hit routine would show the tub again, or change its type, in the middle of
    // the breaking.
    _gettingAttackRoutine.Stop();
    LayerManager::it().BlockLayer()->SetNullAt(Index(), this, false);
    CheeseBallController* controller = MissionBlockManager::it().CheeseBallController();
    // The cells are picked and reserved here, before the board has come to rest, so that another
    // tub breaking meanwhile draws different ones.
    const std::vector<int> targets =
        controller ? controller->GetTargetList(GetPossibleIndice(source)) : std::vector<int>();

    SoundManager::Instance().PlaySFX("Cheeseballs_Hitted2");
    BlockSlidingManager::it().StopAllBlock(BlockStopper::EStoppedBy::CHEESE_BALL_MACHINE,
                                           WhileThere(*this, [this, targets] { CreateCheeseBall(targets); }));
}

// Never returns an empty list. Without usable cells in the source it falls back on random ones,
// and an empty list of cells becomes the tub's own cell. A source with cells 10, 11 and 12 returns
// all three, of which GetTargetList takes two or three if they are valid. The controller must
// exist, which Remove checks first.
std::vector<int> CheeseBallMachine::GetPossibleIndice(const RemovalRecord& source) const {
    const std::vector<int>* cells = source ? &source->indice : nullptr;
    if (source && source->type == EBlockRemovalType::AROUND_ATTACK) {
        cells = source->aroundAttackRemovalInfo ? &source->aroundAttackRemovalInfo->indice : nullptr;
    } else if (source && source->type == EBlockRemovalType::REMOVE_BY_CLEANER) {
        const auto& way = source->cleanerRemovalInfo;
        cells = way && !way->allRemovingIndice.empty() ? &way->allRemovingIndice : nullptr;
    }
    if (!cells) return MissionBlockManager::it().CheeseBallController()->GetRandomList(Index());
    return cells->empty() ? std::vector{Index()} : *cells;
}

void CheeseBallMachine::CreateCheeseBall(const std::vector<int>& targets) {
    SlideOnThis(GameConfig::DELAY_SLIDING_BLOCK);
    // Marks the targets as unstable before the first ball leaves.
    if (CheeseBallController* controller = MissionBlockManager::it().CheeseBallController())
        controller->AddCreatingList(targets);
    Hide();
    LayerManager::it().BlockLayer()->Effector()->DisplayCheeseBallMachineExplosion(*transform, Type());

    std::vector<Ref<CheeseBallBlock>> balls;
    for (const int target : targets) {
        balls.push_back(
            Cast<CheeseBallBlock>(InGameObjectPoolManager::it().GetBlockAt(Index(), EBlockType::CHEESE_BALL)));
        // Move makes IsFlying true, and this has to happen before Co_WaitAndSlide looks, or the
        // ball would count as landed.
        balls.back()->Move(Index(), target);
    }
    StartRoutine(Co_WaitAndSlide(std::move(balls)));
}

Routine CheeseBallMachine::Co_WaitAndSlide(std::vector<Ref<CheeseBallBlock>> balls) {
    while (!balls.empty()) {
        co_await NextFrame();
        // A ball stops counting when it is gone, is being removed or has ended its jump. With no
        // targets the loop is skipped and the board is released straight away.
        std::erase_if(
            balls, [](const Ref<CheeseBallBlock>& ball) { return !ball || ball->IsRemoving() || !ball->IsFlying(); });
    }
    BlockSlidingManager::it().SlideAllStoppedBlock(BlockStopper::EStoppedBy::CHEESE_BALL_MACHINE);
    BlockStableJudgeManager::it().Look();
    // Comes last, as the tub must not be reused while this routine still waits for its balls.
    InGameObjectPoolManager::it().PushBlock(this, SECONDS_TO_POOL);
}
