#include "puzzle/blocks/BlockFactory.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/StandInFigure.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/events/InGameEventManager.h"
#include "stage/records/InGameSupporterManager.h"

const Vector2 BlockFactory::HIDE_POS(3 * GameConfig::RESOLUTION_WIDTH, 0);

namespace {

struct BlockTemplate {
    int first, last;  // types
    const char* className;
    const char* path;
    int kept = 0;  // blocks that stay for the next level of a tube run
};

// Every block that the board can hold.
const BlockTemplate BLOCK_TEMPLATES[] = {
    {0, 7, "NormalBlock", "Prefabs/Effects/InGame/Blocks/FX1_block1/NormalBlock", 20},
    {101, 101, "SpecialBlock", "Prefabs/Effects/InGame/Blocks/FX1_blockstripe2/VSpecialBlock", 4},
    {102, 102, "SpecialBlock", "Prefabs/Effects/InGame/Blocks/FX1_blockstripe1/HSpecialBlock", 4},
    {103, 103, "SpecialBlock", "Prefabs/Effects/InGame/Blocks/FX1_blockbomb1/LTSpecialBlock", 4},
    {108, 108, "SpecialBlock", "Prefabs/Effects/InGame/Blocks/FX1_blockrainbow1/RainbowBlock", 4},
    {109, 109, "CrossBlock", "Prefabs/Effects/InGame/Blocks/FX1_blockcross1/CrossBlock", 4},
    {110, 110, "SpecialBlock", "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/CleanerBlock", 4},
    {112, 112, "ZudavuBlock", "Prefabs/Effects/InGame/Blocks/FX1_itemzudavu1/ZudavuBlock"},
    {113, 113, "SkunkBlock", "Prefabs/Effects/InGame/Blocks/FX1_itemskunk1/SkunkBlock"},
    {114, 114, "SpecialBlock", "Prefabs/Effects/InGame/Blocks/FX1_blockstripe2/VSpecialEventBlock", 4},
    {115, 115, "SpecialBlock", "Prefabs/Effects/InGame/Blocks/FX1_blockstripe1/HSpecialEventBlock", 4},
    {116, 117, "DoubleBombBlock", "Prefabs/Ingame/UI/Event/HalloweenEvent/DoubleBomb/DoubleBombBlock", 4},
    {118, 118, "PointAttackBlock", "Prefabs/Ingame/UI/Event/EventBlock/Spring_2019/EventBlock", 4},
    {119, 119, "PointAttackChildBlock", "Prefabs/Ingame/UI/Event/EventBlock/Spring_2019/EventBlockChild", 4},
    {120, 120, "PizzaBlock", "Prefabs/Effects/InGame/MissionObjects/PizzaDron/PizzaBlock", 4},
    {121, 121, "PointAttackChildBlock", "Prefabs/Effects/InGame/MissionObjects/PizzaDron/PizzaBlockChild", 8},
    {122, 122, "QuillonBlock", "Prefabs/Effects/InGame/MissionObjects/QuillonObject/QuillonBlock", 2},
    {123, 123, "BurritoBlock", "Prefabs/Effects/InGame/MissionObjects/BurritoObject/BurritoBlock", 2},
    {201, 205, "WoodBlock", "Prefabs/Effects/InGame/MissionObjects/WoodObject/WoodBlockObject"},
    {211, 215, "BushBlock", "Prefabs/Effects/InGame/MissionObjects/BushObject/BushBlockObject"},
    {226, 232, "DroneObject", "Prefabs/Effects/InGame/MissionObjects/DroneObject/DroneObject"},
    {241, 241, "ToasterBlock", "Prefabs/Effects/InGame/MissionObjects/ToasterObject/ToasterBlock"},
    {246, 246, "TramBlock", "Prefabs/Effects/InGame/MissionObjects/TramObject/TramBlock"},
    {251, 252, "CheeseBallMachine", "Prefabs/Effects/InGame/MissionObjects/CheeseBallObject/CheeseBallMachine"},
    {256, 256, "CheeseBallBlock", "Prefabs/Effects/InGame/MissionObjects/CheeseBallObject/CheeseBallBlock"},
    {261, 264, "BlenderBlock", "Prefabs/Effects/InGame/MissionObjects/BlenderObject/BlenderBlock"},
    {265, 265, "BlenderResultBlock", "Prefabs/Effects/InGame/MissionObjects/BlenderObject/BlenderResultBlock"},
    {301, 303, "BabyBlock", "Prefabs/Effects/InGame/MissionObjects/HVboxObject/BabyNooklingBlock"},
    {313, 313, "SealBlock", "Prefabs/Effects/InGame/MissionObjects/SealObject/SealBlockObject"},
    {321, 321, "PopcornBlock", "Prefabs/Effects/InGame/MissionObjects/PopcornObject/PopcornObject"},
    {326, 326, "PopcornMachineBlock", "Prefabs/Effects/InGame/MissionObjects/PopcornObject/PopcornMachine"},
    {331, 332, "JellyBlock", "Prefabs/Effects/InGame/MissionObjects/JellyObject/JellyBlock"},
    {501, 502, "CandyBlock", "Prefabs/Effects/InGame/MissionObjects/CandyObject/CandyBlockObject"},
    {506, 508, "PigeonBlock", "Prefabs/Effects/InGame/MissionObjects/PigeonObject/PigeonObject"},
    {511, 513, "CupCakeBlock", "Prefabs/Effects/InGame/MissionObjects/CupCakeObject/CupCakeBlock"},
    {521, 523, "RCSenderBlock", "Prefabs/Effects/InGame/MissionObjects/RemoteCtrlObject/RCSenderBlock"},
    {531, 537, "RCReceiverBlock", "Prefabs/Effects/InGame/MissionObjects/RemoteCtrlObject/RCReceiverBlock"},
    {541, 543, "DeliveryBox", "Prefabs/Effects/InGame/MissionObjects/DeliveryBox/DeliveryBoxBlock", 10},
    {551, 553, "HoneyBlock", "Prefabs/Effects/InGame/MissionObjects/HoneyObject/HoneyBlock"},
    {556, 556, "HoneyBeeBlock", "Prefabs/Effects/InGame/MissionObjects/HoneyObject/HoneyBeeBlock"},
    {561, 562, "PaintBucketBlock", "Prefabs/Effects/InGame/MissionObjects/PaintBucket/PaintBucket"},
    {566, 567, "BookBlock", "Prefabs/Effects/InGame/MissionObjects/BookObject/BookBlock"},
    {571, 571, "BookPaperBlock", "Prefabs/Effects/InGame/MissionObjects/BookObject/BookPaperBlock"},
    {581, 583, "IceBox", "Prefabs/Effects/InGame/MissionObjects/IceBoxObject/IceBoxBlock", 10},
    {999, 999, "EmptyChildBlock", "Prefabs/Ingame/Blocks/EmptyChildBlock"},
};

const BlockTemplate* FindBlockTemplate(int type) {
    for (const BlockTemplate& row : BLOCK_TEMPLATES)
        if (type >= row.first && type <= row.last) return &row;
    return nullptr;
}

}  // namespace

bool BlockFactory::CanMake(int type) { return FindBlockTemplate(type); }

int BlockFactory::GetPoolMaxCount(int type) {
    const BlockTemplate* row = FindBlockTemplate(type);
    return row ? row->kept : 0;
}

void BlockFactory::Init(Ref<Transform> container) {
    _container = container;
    Preload(EBlockType::RANDOM, StageDataManager::it().GetBlockPlaceableIndiceCount() + 5);
    for (int type : {EBlockType::SPECIAL_CROSS, EBlockType::SPECIAL_MATCH_4_H, EBlockType::SPECIAL_MATCH_4_V,
                     EBlockType::SPECIAL_MATCH_LT, EBlockType::SPECIAL_RAINBOW})
        Preload(type, PRELOAD_COUNT_SPECIAL_BLOCK);
    if (InGameEventManager::it().IsChristmasEventRunning()) {
        Preload(EBlockType::SPECIAL_POINT_ATTACKER, 4);
        Preload(EBlockType::SPECIAL_POINT_ATTACKER_CHILD, 6);
    }
    if (InGameEventManager::it().IsPizzaEventRunning()) {
        Preload(EBlockType::SPECIAL_PIZZA, 4);
        Preload(EBlockType::SPECIAL_PIZZA_PIECE, 8);
    }

    for (Pool& pool : _blockPool) {
        std::erase(pool, nullptr);
        for (const Ref<Block>& block : pool) Park(*block);
    }
}

BlockFactory::Pool& BlockFactory::PoolOf(int type) {
    return _blockPool[size_t(EBlockTypeUtil::GetPrimaryTypeId(type))];
}

void BlockFactory::Preload(int type, int count) {
    while (int(PoolOf(type).size()) < count) {
        const Ref<Block> block = CreateNewBlock(-1, type);
        if (!block) return;
        PoolOf(type).push_back(block);
    }
}

Ref<Block> BlockFactory::CreateNewBlock(int index, int type) {
    if (type == EBlockType::RANDOM) type = EBlockType::NORMAL_1;
    const BlockTemplate* row = FindBlockTemplate(type);
    if (!row) {
        Log::Error("Not defined type - " + std::to_string(type));
        return nullptr;
    }
    if (!BlockRules::Has(type))
        Log::Error(Text::Format("Nothing says what holds for blocks of type {0}: see BlockRules.h", type));
    const Ref<GameObject> object = StandInFigure::LoadOrMake(row->path, row->className)->Instantiate(_container.Get());
    const Ref<Block> block = object ? object->GetComponent<Block>() : nullptr;
    if (!block) {
        Log::Error("no " + std::string(row->className) + " in " + row->path);
        return nullptr;
    }
    block->SetId(TEST_BLOCK_ID);
    TEST_BLOCK_ID = TEST_BLOCK_ID + 1;
    if (index >= 0) block->gameObject->SetActive(true);  // before Init, since some blocks hide themselves
    block->Clear();
    block->Init(index, type);
    if (index < 0) block->transform->SetLocalPosition(HIDE_POS);
    return block;
}

Ref<Block> BlockFactory::GetBlockAt(int index, int type) {
    if (type == EBlockType::RANDOM) type = GetBlockTypeByRandom();
    Ref<Block> block = PopBlock(type);
    if (block) {
        block->Clear();
        block->gameObject->SetActive(true);
        block->SetIndex(index);
        block->ReInit(index, type);
    } else {
        block = CreateNewBlock(index, type);
        if (!block) return nullptr;
    }
    block->transform->SetParent(LayerManager::it().BlockLayer()->transform, Transform::EKeep::LOCAL);
    block->transform->SetLocalPosition(GetPosByIndex(index));
    return block;
}

// One that was destroyed meanwhile counts as null.
Ref<Block> BlockFactory::PopBlock(int type) {
    if (type < 0 || type >= int(_blockPool.size())) return nullptr;
    Pool& pool = PoolOf(type);
    if (pool.empty()) return nullptr;
    const Ref<Block> block = pool.front();
    pool.erase(pool.begin());
    return block;
}

int BlockFactory::GetBlockTypeByRandom() {
    if (InGameSupporterManager::it().SupportRequired()) return InGameSupporterManager::it().GetBlockType();
    const std::vector<int>& types = StageDataManager::it().stageData.GetPossibleBlockTypes();
    return types.empty() ? int(EBlockType::NORMAL_1) : types[size_t(Random::Int(0, int(types.size())))];
}

// Later rows and columns lie in front.
Vector3 BlockFactory::GetPosByIndex(int index) {
    if (BlockPlantManager::IsExternalPlantIndex(index)) return BlockPlantManager::GetPlantLocalPosition(index);
    return Coordinate::ToBlockPosition(index, true);
}

void BlockFactory::PushBlock(Ref<Block> block) {
    if (!block) return Log::Warning("Error - ReturnPool Block is NULL!!");
    Park(*block);
    Pool& pool = PoolOf(block->Type());
    if (std::find(pool.begin(), pool.end(), block) == pool.end()) pool.push_back(block);
}

void BlockFactory::Park(Block& block) {
    block.Clear();
    block.transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    block.transform->SetLocalPosition(HIDE_POS);
}

// Those that came last stay.
void BlockFactory::ReleasePool() {
    for (size_t type = 0; type < _blockPool.size(); ++type) {
        Pool& pool = _blockPool[type];
        const size_t kept = InGameManagerHandler::it().RemainMinCount() ? size_t(GetPoolMaxCount(int(type))) : 0;
        if (pool.size() <= kept) continue;
        const auto firstKept = pool.end() - long(kept);
        for (auto block = pool.begin(); block != firstKept; ++block)
            if (*block) GameObject::Destroy((*block)->gameObject);
        pool.erase(pool.begin(), firstKept);
    }
}
