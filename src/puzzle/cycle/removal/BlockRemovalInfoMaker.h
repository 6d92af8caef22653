#pragma once

#include <vector>

#include "engine/objects/Object.h"
#include "puzzle/cycle/BlockRemovalInfo.h"

class Block;

// Makes the records of removals: which cells a match or a blast covers, which of them go, and when. The partner of a
// blast is the cell with which the special block was swapped, or -1.
namespace BlockRemovalInfoMaker {

RemovalRecord CreateRemovalInfo(EBlockRemovalType type, int index);
RemovalRecord CreateRemovalInfo(EBlockRemovalType type, std::vector<int> indice);

// Of a match. NOT_DEFINED is whatever follows from the number of cells.
RemovalRecord CreateRemovalInfo(EBlockRemovalType matchType, int srcIndex, std::vector<int> matchedIndice);
EBlockRemovalType GetRemovalType(int matchedCount);

// What a blast removes; null when the block can't go off now.
RemovalRecord CreateSpecialRemovalInfo(int srcIndex, int partner);
RemovalRecord CreateSpecialRemovalInfo(const Ref<Block>& block);  // where it is, whatever it does
RemovalRecord CreateSpecialRemovalInfoAt(int srcIndex, int blockType, int partner);

// The cells that a blast removes; those that it only strikes are added to the impact list.
std::vector<int> GetSpecialBlockRange(int blockType, int srcIndex, int partner,
                                      std::vector<int>* impactIndice = nullptr);

// What an attack from outside the board removes.
RemovalRecord CreateRCReceiverRemovalInfoAt(int srcIndex, int direction4);
RemovalRecord GetSmashInfoRemovalInfo(int index, const std::vector<int>& indice);
RemovalRecord GetChamsTobbleRemovalInfo(int index, const std::vector<int>& indice);

}  // namespace BlockRemovalInfoMaker
