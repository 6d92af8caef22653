#include "puzzle/cycle/special/SpecialBlockCreator.h"

#include "puzzle/blocks/Block.h"

void SpecialBlockCreator::Init() {}
void SpecialBlockCreator::CreateSpecialBlock(const RemovalRecord&) {}
void SpecialBlockCreator::CreateSpecialBlockAt(int, int, std::function<void(Ref<Block>)>) {}
