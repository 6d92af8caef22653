#include "puzzle/cycle/removal/BlockRemovalInfoMaker.h"

#include "puzzle/blocks/Block.h"

namespace BlockRemovalInfoMaker {

RemovalRecord CreateRemovalInfo(EBlockRemovalType type, int index) { return std::make_shared<BlockRemovalInfo>(type, index); }

RemovalRecord CreateRemovalInfo(EBlockRemovalType type, std::vector<int> indice) {
    const int first = indice.front();
    return std::make_shared<BlockRemovalInfo>(type, first, std::move(indice));
}

EBlockRemovalType GetRemovalType(int matchedCount) {
    switch (matchedCount) {
        case 3: return EBlockRemovalType::NORMAL_3;
        case 4: return EBlockRemovalType::NORMAL_4;
        case 5: return EBlockRemovalType::NORMAL_5;
        case 6: return EBlockRemovalType::NORMAL_6;
        default: return EBlockRemovalType::NORMAL_7;
    }
}

RemovalRecord CreateRemovalInfo(EBlockRemovalType matchType, int srcIndex, std::vector<int> matchedIndice) {
    if (matchType == EBlockRemovalType::NOT_DEFINED) matchType = GetRemovalType(int(matchedIndice.size()));
    if (!EBlockRemovalTypeUtil::IsNormalMatch(matchType)) return nullptr;
    if (matchType != EBlockRemovalType::NORMAL_3) std::erase(matchedIndice, srcIndex);
    return std::make_shared<BlockRemovalInfo>(matchType, srcIndex, std::move(matchedIndice));
}

RemovalRecord CreateSpecialRemovalInfo(int, int) { return nullptr; }
RemovalRecord CreateSpecialRemovalInfo(const Ref<Block>&) { return nullptr; }
RemovalRecord CreateSpecialRemovalInfoAt(int, int, int) { return nullptr; }
std::vector<int> GetSpecialBlockRange(int, int, int, std::vector<int>&) { return {}; }
RemovalRecord CreateRCReceiverRemovalInfoAt(int, int) { return nullptr; }
RemovalRecord GetSmashInfoRemovalInfo(int, std::vector<int>) { return nullptr; }
RemovalRecord GetChamsTobbleRemovalInfo(int, std::vector<int>) { return nullptr; }

}
