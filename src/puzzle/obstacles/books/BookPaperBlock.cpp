/*
 * Ties a paper to its book and brings it back there. A paper learns its book from PostInit if it
 * lies on the board from the start, from SetBookData if the book throws it, or from CloneData if
 * it copies another paper. On leaving it reports to the book through OnPaperCollected. That report
 * has to come once for each paper: a missing one keeps the book open, a second one closes it too
 * early.
 */
#include "puzzle/obstacles/books/BookPaperBlock.h"

#include <algorithm>
#include <string>

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/books/BookBlock.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"

COMPONENT(BookPaperBlock);

void BookPaperBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _renderer, _skeleton);
}

void BookPaperBlock::ReInit(int index, int type) { InitData(index, type); }

void BookPaperBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    _renderer->transform->SetLocalPosition({});
    _renderer->transform->SetLocalScale(1);
    SetImage(false);
}

void BookPaperBlock::PostInit() {
    const std::vector<BookData>& records = StageDataManager::it().stageData.missionObjectData.bookDatas;
    if (records.empty()) return Log::Error("bookDatas is NOT exist");
    // The book is the one whose list holds the cell of this paper: a paper in cell 14 belongs to a
    // book with the cells 13 and 14. If several books list the cell, the first record wins.
    const auto record = std::ranges::find_if(records, [this](const BookData& book) {
        return std::ranges::find(book.childIndice, Index()) != book.childIndice.end();
    });
    if (record == records.end()) return Log::Error("The paper in cell " + std::to_string(Index()) + " has no book");

    // The book has to be in the block layer already, so PostInit must run after the blocks are
    // placed.
    const auto book = Cast<BookBlock>(LayerManager::it().BlockLayer()->GetBlockAt(record->index));
    // A closed book lists cells too, but it sets its count itself when it throws its papers. Only
    // an open one has to be told of each paper.
    if (!book || book->Type() != EBlockType::BOOK_LV_1) return Log::Error("parentBlock is null");
    book->AddChildBlock();
    SetBookData(*book, false);
}

void BookPaperBlock::CloneData(Block& original) {
    const auto* paper = dynamic_cast<BookPaperBlock*>(&original);
    if (!paper) return;
    // The count of the book is not raised here. If both the copy and the original came back, the
    // book would count one paper twice.
    _parentBookBlock = paper->_parentBookBlock;
    _bookType = paper->_bookType;
    SetImage(true);
}

void BookPaperBlock::Clear() {
    Block::Clear();
    _parentBookBlock = nullptr;
    _skeleton->Clear();
    _skeleton->gameObject->SetActive(false);
}

void BookPaperBlock::SetBookData(BookBlock& book, bool isFlying) {
    _parentBookBlock = &book;
    _bookType = book.BookType();
    SetImage(!isFlying);
    if (isFlying) ShowSkeleton("c_create_0", float(EBlockTypeUtil::GetSkeletonBlockZPos(Type())));
}

Ref<BookBlock> BookPaperBlock::ParentBlock() const {
    // The reference alone does not tell whether the book is still on the board, so its index and
    // its removal are checked as well.
    const bool isThere = _parentBookBlock && _parentBookBlock->Index() >= 0 && !_parentBookBlock->IsRemoving();
    return isThere ? _parentBookBlock : nullptr;
}

// Collecting it

void BookPaperBlock::Remove(const RemovalRecord& /*source*/) {
    SoundManager::Instance().PlaySFX("Object_Book_Paper_Attack");
    SlideOnThis(GameConfig::DELAY_SLIDING_BLOCK);
    SetImage(false);
    ShowSkeleton("c_collect_0", 0);

    if (const Ref<BookBlock> book = ParentBlock()) {
        InGameController::Instance().PoppingBlockController()->Jump(
            *this, book->SpinePosition(), InGamePoppingBlockController::GetJumpHeight(book->Index()), JUMP_TIME, {});
        // The book counts the paper after 0.5 s, 0.2 s before the jump ends. A paper whose book
        // has left makes no jump and no report, but still goes back to the pool below.
        book->OnPaperCollected(SECONDS_TO_COUNT);
    }
    InGameObjectPoolManager::it().PushBlock(this, JUMP_TIME);
}

void BookPaperBlock::OnOverwrittenByOtherBlockCreation() {
    Log::Error("OnOverwrittenByOtherBlockCreation - " + std::to_string(Index()));
    // Has to come before the paper is pushed to the pool, because Clear drops the link to the
    // book.
    ReturnToBook();
    InGameObjectPoolManager::it().PushBlock(this, 0);
}

void BookPaperBlock::ReturnToBook() {
    // A paper that is being removed has already reported in Remove and would be counted twice
    // here.
    if (const Ref<BookBlock> book = ParentBlock(); book && !IsRemoving()) book->OnPaperCollected(0);
}

// Looks

void BookPaperBlock::SetImage(bool isShown) {
    constexpr int COLOURS = 4;
    // A colour outside 0 to 3, such as -1, is drawn as colour 0.
    const int colour = _bookType >= 0 && _bookType < COLOURS ? _bookType : 0;
    BlockPainter::DrawSpriteByName(_renderer, Text::Format("blocks_{0}_{1}", int(EBlockType::BOOK_PAPER), colour));
    _renderer->SetVisible(isShown);
}

// The still picture takes over again, unless the paper is on its way out.
void BookPaperBlock::ShowSkeleton(std::string_view animation, float depth) {
    _skeleton->gameObject->SetActive(true);
    _skeleton->transform->SetLocalPosition({0, 0, depth});
    _skeleton->SetSkin(BookBlock::ToBookTypeString(_bookType));
    _skeleton->Play(animation, false, [this](const std::string&) {
        _renderer->SetVisible(!IsRemoving());
        _skeleton->gameObject->SetActive(false);
    });
}
