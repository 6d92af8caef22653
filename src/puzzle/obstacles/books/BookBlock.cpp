/*
 * Takes a book from closed to open to gone. A hit starts a routine that claims the cell beside the
 * book, throws the papers and then changes the type to the open one. Each paper that comes back
 * lowers a count, and at zero the book is taken off the board together with its second cell. These
 * steps wait over several frames, so the cells they work on are marked busy meanwhile. A book that
 * starts open skips all this: PostInit gives it the second cell, and its papers add themselves to
 * the count.
 */
#include "puzzle/obstacles/books/BookBlock.h"

#include <algorithm>
#include <string>

#include "core/SortingLayerName.h"
#include "engine/Log.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLanding.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/ChildBlockManager.h"
#include "puzzle/blocks/EmptyChildBlock.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/removal/BlockRemovalInfoMaker.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/goals/MissionItem.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/books/BookPaperBlock.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"

COMPONENT(BookBlock);
// The initialiser matters for its call, which runs while the statics are set up. The value itself
// is not read here.
static const bool loadsBooks = StageSheets::Add("books", EBlockType::BOOK_LV_1, EBlockType::BOOK_PAPER);

void BookBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _skeleton);
}

// Its life

// An open book needs a paper on the board and a closed one a paper to throw, or it could never be collected.
static bool IsSoundBook(const BookData& record, int type) {
    if (type == EBlockType::BOOK_LV_2) return record.paperCount > 0;
    return std::ranges::any_of(record.childIndice, [](int cell) {
        return StageDataManager::it().stageData.GetBlockDataAt(cell) == EBlockType::BOOK_PAPER;
    });
}

void BookBlock::ReInit(int index, int type) { InitData(index, type); }

void BookBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    const bool isOpen = type == EBlockType::BOOK_LV_1;
    const BookData* record = StageDataManager::it().stageData.missionObjectData.GetBookDataAt(index);
    if (record && IsSoundBook(*record, type)) {
        // A negative colour becomes 0, because GetAttacked takes a negative _bookType for a book
        // without a sound record and ignores the hit.
        _bookType = std::max(0, record->bookType);
        // A book that starts open covers the cell to its left, whatever direction its record
        // names.
        _coverDirection = isOpen ? int(EDirection4::LEFT) : record->coverDirection;
        _childCount = record->paperCount;
        _childIndice = record->childIndice;
    } else {
        Log::Error("The book in cell " + std::to_string(index) + " has no papers");
    }

    // The animations open to the left or to the right. The latter are turned for the other two sides.
    const float degrees = _coverDirection == EDirection4::TOP ? 90 : _coverDirection == EDirection4::BOTTOM ? -90 : 0;
    // OnMovedToUI switches this object off and Clear does not switch it on again, so a reused book
    // would stay invisible without this.
    _skeleton->gameObject->SetActive(true);
    _skeleton->transform->SetLocalPosition({0, 0, float(EBlockTypeUtil::GetSkeletonBlockZPos(EBlockType::BOOK_LV_1))});
    _skeleton->transform->SetLocalRotation(degrees);
    _skeleton->SetSkin(ToBookTypeString(record ? record->bookType : 0));
    Play(isOpen ? "idle_1" : "idle_0", true);
}

void BookBlock::PostInit() {
    if (Type() != EBlockType::BOOK_LV_1) return;
    ChildBlockManager& children = ChildBlockManager::it();
    _childBlock = children.CreateChildBlock(Index(), CoverIndex(), EBlockType::BOOK_LV_1, EBlockType::EMPTY_BLOCK);
    if (!_childBlock) return;
    // Set only when the child exists, since Close takes an index of 0 or more as a second cell
    // that it has to empty.
    _childBlockIndex = CoverIndex();
    children.PlaceChild(*_childBlock);
}

void BookBlock::Clear() {
    Block::Clear();
    _bookType = _childCount = _childBlockIndex = -1;
    _coverDirection = EDirection4::LEFT;
    _childIndice.clear();
    _createPaperCount = _returningPaperCount = 0;
    _childBlock = nullptr;
    _skeleton->Clear();
    _skeleton->SetSortingLayer(SortingLayerName::DEFAULT);
}

const char* BookBlock::ToBookTypeString(int bookType) {
    static constexpr const char* SKINS[] = {"pink", "sky", "purple", "brown"};
    // The cast turns a negative number into a huge one, so one comparison covers both ends: -1 and
    // 4 both give pink.
    if (size_t(bookType) < std::size(SKINS)) return SKINS[bookType];
    Log::Error("Undefined book type. return pink");
    return SKINS[0];
}

int BookBlock::CoverIndex() const {
    return IndexUtil::GetIndexByDirection(Index(), EDirection4Util::ConvertEDirection4ToEDirection(_coverDirection));
}

Vector2 BookBlock::SpinePosition() const { return Coordinate::GetPositionBetween(Index(), CoverIndex()); }

// Opening

// Beyond the rim of the board there is no room either.
bool BookBlock::HasObstacleAt(int index) { return !IndexUtil::IsCell(index) || !ChildBlockManager::CanCover(index); }

void BookBlock::GetAttacked(const RemovalRecord& /*source*/) {
    // The handle keeps a second hit from starting another opening, which would throw the papers
    // twice.
    if (_bookType >= 0 && !_opening) _opening = StartRoutine(Co_GetAttacked());
}

Routine BookBlock::Co_GetAttacked() {
    ChildBlockManager& children = ChildBlockManager::it();
    const int cover = CoverIndex();
    while (children.WaitRequired(cover)) co_await NextFrame();
    // Tested only after the wait, when the cell can be judged. Nothing has been claimed so far, so
    // this exit has nothing to undo and the type stays as it is.
    if (HasObstacleAt(cover)) {
        Play("fail_0");
        SoundManager::Instance().PlaySFX("Object_Book_Fail_To_Attack");
        co_return;
    }

    // The cell stays busy until the end of this routine or until LeaveWithoutPapers. A new way out
    // in between has to release it too.
    BlockStableJudgeManager::it().SetAsBusy(cover, true, EBlockBusyBy::UPDATE_BOOK_COVER);
    _childBlock = children.CreateChildBlock(Index(), cover, EBlockType::BOOK_LV_1, EBlockType::EMPTY_BLOCK);
    co_await NextFrame();
    co_await NextFrame();

    // This also finds a block that is still on its way to the cell.
    if (LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(cover))
        BlockRemovalManager::it().RemoveAt(cover, EBlockRemovalType::REMOVED_BY_BLOCK_EMPTY_CHILD);
    while (BlockSlidingManager::it().IsAllStopped()) co_await NextFrame();
    if (!CreateBookPapers()) co_return LeaveWithoutPapers(cover);

    // From here on Close also empties the second cell.
    _childBlockIndex = cover;
    Play("open_0");
    SoundManager::Instance().PlaySFX("Object_Book_Attack");
    co_await Seconds(OPENING_TIME);

    children.PlaceChild(*_childBlock);
    // The type changes 0.5 s after the papers set off. Their jump takes 0.8 s, so the book is open
    // before the first of them lies on the board.
    SetType(EBlockTypeUtil::GetNextTypeByAttack(Type()));
    BlockStableJudgeManager::it().SetAsBusy(cover, false, EBlockBusyBy::UPDATE_BOOK_COVER);
    Play("idle_1", true);
}

bool BookBlock::CreateBookPapers() {
    const std::vector<int> targets = InGameController::Instance().PoppingBlockController()->GetTargetIndice(
        EBlockType::BOOK_PAPER, _childCount, _childIndice, {});
    if (targets.empty()) return false;

    for (const int target : targets) StartRoutine(Co_CreatePaperBlock(target));
    // The number of targets counts, not _childCount: if 4 papers are wanted and 3 targets are
    // found, the book waits for 3. With the larger number it would never close.
    _createPaperCount = int(targets.size());
    SoundManager::Instance().PlaySFX("Object_Book_Create_Paper");
    return true;
}

Routine BookBlock::Co_CreatePaperBlock(int target) {
    const auto setBusy = [](int cell, bool busy) {
        BlockStableJudgeManager::it().SetAsBusy(cell, busy, EBlockBusyBy::CREATE_BOOK_PAPER);
    };
    const auto paper = Cast<BookPaperBlock>(InGameObjectPoolManager::it().GetBlockAt(target, EBlockType::BOOK_PAPER));
    // The paper starts its jump at the book, although the pool was asked for it with the index of
    // its target.
    paper->transform->SetLocalPosition(transform->LocalPosition());
    LiftToEffectLayer(*paper);
    paper->SetBookData(*this, true);

    // An empty landing differs from any target, so the first jump is always made. Afterwards the
    // paper jumps on until the cell found is the one where it is. Say it flies to 12 and Find
    // names 15: 12 is released, 15 becomes busy and the paper jumps again; if Find then names 15,
    // the loop ends. While Find has no answer, it is asked again each frame.
    for (std::optional<int> landing; landing != target;) {
        if (landing) setBusy(std::exchange(target, *landing), false);
        if (target < 0) {  // nowhere to go: it counts as collected
            // Without this report the book would wait for a paper that never reached the board.
            InGameObjectPoolManager::it().PushBlock(paper, 0);
            co_return OnPaperCollected(0);
        }
        setBusy(target, true);
        co_await InGameController::Instance().PoppingBlockController()->Jump(paper, target, PAPER_JUMP_TIME);
        while (!(landing = BlockLanding::Find(target, EBlockType::BOOK_PAPER, _childIndice))) co_await NextFrame();
    }

    const Ref<BlockLayer> blocks = LayerManager::it().BlockLayer();
    // This is the last wait. The steps after it run in one go, so no frame passes between the
    // release of the cell and the paper taking its place in the layer.
    co_await blocks->RemoveBlockAtWithoutAnimation(target);
    setBusy(target, false);
    paper->SetIndex(target);
    paper->transform->SetParent(blocks->transform, Transform::EKeep::LOCAL);
    paper->transform->SetLocalPosition(Coordinate::ToBlockPosition(target));
    blocks->SetBlockAt(target, paper);
    BlockSlidingManager::it().SlideBlock(paper, -1, 0);
}

// It counts as collected. Only an open book can be removed.
void BookBlock::LeaveWithoutPapers(int cover) {
    Log::Warning("종이를 생성할 인덱스가 없습니다. 강제로 책 블록을 제거합니다.");
    // Undoes what the opening has done so far: the child cell, the child block and the busy mark.
    // _childBlockIndex has not been set yet, so Close will leave the neighbouring cell alone.
    ChildBlockManager::it().RemoveChildIndex(cover);
    InGameObjectPoolManager::it().PushBlock(std::exchange(_childBlock, nullptr), 0);
    BlockStableJudgeManager::it().SetAsBusy(cover, false, EBlockBusyBy::UPDATE_BOOK_COVER);
    SetType(EBlockType::BOOK_LV_1);
    BlockRemovalManager::it().RemoveAt(Index(), EBlockRemovalType::REMOVE_BOOK);
}

// It leaves from under whatever lies on it: with its last paper it has nothing more for the player to hit.
static void TakeOff(int cell, EBlockRemovalType type) {
    // Used for the book as well as for its second cell. Under a locking obstacle the block is
    // removed from its layer directly and not through BlockRemovalManager.
    if (!LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell))
        return BlockRemovalManager::it().RemoveAt(cell, type);
    LayerManager::it().BlockLayer()->RemoveBlockAt(cell, BlockRemovalInfoMaker::CreateRemovalInfo(type, cell));
    BlockStableJudgeManager::it().Look();
}

// The papers come back

void BookBlock::OnPaperCollected(float secondsToArrive) { StartRoutine(Co_OnPaperCollected(secondsToArrive)); }

bool BookBlock::IsStable() const { return Block::IsStable() && _returningPaperCount == 0; }

Routine BookBlock::Co_OnPaperCollected(float seconds) {
    // Raised before the wait, so that the book is unstable from the moment of the call. It is a
    // number and not a flag because several papers can be under way at once.
    ++_returningPaperCount;
    co_await Seconds(seconds);
    --_returningPaperCount;
    // The book may have begun to leave during the wait. The returning count is already lowered by
    // then, so it does not stay raised.
    if (IsRemoving()) co_return;

    // With 3 papers out, the first two to return leave 2 and 1 and play the animation; the third
    // leaves 0 and takes the book off.
    if (--_createPaperCount > 0) Play("create_0");
    else TakeOff(Index(), EBlockRemovalType::REMOVE_BOOK);
}

// Leaving

void BookBlock::Close() {
    SoundManager::Instance().PlaySFX("Object_Book_Remove");
    LiftToEffectLayer(*this);
    if (_childBlockIndex >= 0) {
        ChildBlockManager::it().RemoveChildIndex(_childBlockIndex);
        // Waits as long as SlideOnThis below, so that both cells of the book are freed at the same
        // time.
        StartRoutine(Co_RemoveChildBlock(_childBlockIndex));
    }
    SlideOnThis(DELAY_ABOVE_BLOCK_SLIDING);
    Play("close_0");
}

Routine BookBlock::Co_RemoveChildBlock(int cell) {
    co_await Seconds(DELAY_ABOVE_BLOCK_SLIDING);
    TakeOff(cell, EBlockRemovalType::REMOVE_BOOK_COVER);
}

void BookBlock::Remove(const RemovalRecord& /*source*/) {
    Close();
    // Shrinking starts after 0.5 s and takes 0.8 - 0.5 = 0.3 s, so it ends just when the book goes
    // back to the pool.
    Tween::Scale(*transform, {0, 0, 1}, REMOVE_TIME - DELAY_ABOVE_BLOCK_SLIDING)
        .Delay(DELAY_ABOVE_BLOCK_SLIDING)
        .Ease(EEase::IN_BACK);
    InGameObjectPoolManager::it().PushBlock(this, REMOVE_TIME);
}

void BookBlock::FlyToMissionUI() {
    Close();
    StartRoutine(Co_MoveToUI());
}

Routine BookBlock::Co_MoveToUI() {
    // Gives Close 0.8 s for its animation and for freeing the cells before the book takes off.
    co_await Seconds(REMOVE_TIME);
    InGameMissionUI& panel = *LayerManager::it().InGameMissionUI();
    const Vector2 goal = panel.GetMissionUIPosition(EBlockType::BOOK_LV_1);
    AdjustBlockZPosition();
    _skeleton->SetSortingLayer(SortingLayerName::EFFECT);
    // The callback holds a plain pointer to this book, so the book must not go back to the pool
    // before it lands. OnMovedToUI is what returns it.
    InGameController::Instance().PoppingBlockController()->Jump(
        *this, goal, InGamePoppingBlockController::GetJumpHeight(Index()), JUMP_TIME, [this] { OnMovedToUI(); });
    // OnMovedToUI takes this one off again. The two have to stay paired, or the panel would go on
    // counting a book in flight.
    panel.SetFlyingBlockCount(panel.FlyingBlockCount() + 1);
}

void BookBlock::OnMovedToUI() {
    InGameMissionUI& panel = *LayerManager::it().InGameMissionUI();
    panel.SetFlyingBlockCount(panel.FlyingBlockCount() - 1);
    transform->SetParent(panel.GetMissionItemTransform(EBlockType::BOOK_LV_1).Get());
    if (const auto item = MissionItem::Of(EBlockType::BOOK_LV_1)) item->Land();
    panel.DisplayBlockSettleEffect(EBlockType::BOOK_LV_1);
    _skeleton->gameObject->SetActive(false);
    InGameObjectPoolManager::it().PushBlock(this, SETTLE_TIME);
}

// Looks

void BookBlock::AnimateTension(int /*direction*/) { Play("shake_1"); }

void BookBlock::Play(std::string_view animation, bool loops) {
    // The plain set opens to the left, the "b_" set serves the other three sides. A book that
    // opens to the top plays "b_open_0", turned by 90 degrees.
    const std::string side = _coverDirection == EDirection4::LEFT ? "" : "b_";
    _skeleton->Play(side + std::string(animation), loops,
                    [this](const std::string& ended) { OnAnimationComplete(ended); });
}

void BookBlock::OnAnimationComplete(std::string_view animation) {
    // Only the end of the name is compared, as it may carry the "b_" prefix.
    if (animation.ends_with("fail_0")) Play("idle_0", true);
    else if (animation.ends_with("create_0") || animation.ends_with("shake_1")) Play("idle_1", true);
}
