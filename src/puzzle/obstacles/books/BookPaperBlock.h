#pragma once

#include <string_view>

#include "puzzle/blocks/Block.h"

class BookBlock;
class Skeleton;

// A page of an open book. It falls like other blocks, and a hit sends it back into its book.
class BookPaperBlock : public Block {
public:
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;  // it is invisible until it knows its book
    void PostInit() override;                     // one that lies there from the start finds its book
    void CloneData(Block& original) override;
    void Clear() override;

    void SetBookData(BookBlock& book, bool isFlying);
    Ref<BookBlock> ParentBlock() const;  // null once the book has left
    int BookType() const { return _bookType; }

    void Remove(const RemovalRecord& source) override;
    void OnOverwrittenByOtherBlockCreation() override;
    void ReturnToBook();  // it counts as collected without being hit

    Ref<SpriteRenderer> GetMainRenderer() const override { return _renderer; }
    void Describe(Fields& field) override;

private:
    static constexpr float JUMP_TIME = 0.7f, SECONDS_TO_COUNT = 0.5f;

    void SetImage(bool isShown);
    void ShowSkeleton(std::string_view animation, float depth);

    Ref<SpriteRenderer> _renderer;  // while it lies on the board
    Ref<Skeleton> _skeleton;        // while it flies
    Ref<BookBlock> _parentBookBlock;
    int _bookType = 0;
};
