#include "puzzle/blocks/effects/EInGameEffect.h"

namespace {

constexpr std::string_view EFFECT_PATHS[] = {
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_block_explode",
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_block_explode2",
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockstripe1_explode1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockbomb1_explode1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockrainbow1_explode1",
    "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_ScavenserFX_0_Explode1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockswipe1/FX1_blockswipe1",
    "Prefabs/Effects/InGame/Blocks/FX1_blocksettle1/FX1_blocksettle1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockrainbow1/FX1_blockrainbow1_link1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockrainbow1/FX1_blockrainbow1_cast1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockrainbow1/FX1_blockrainbow1_bullet1",
    "Prefabs/Effects/InGame/Blocks/FX1_block1/FX1_block1_shockfx1",
    "Prefabs/Effects/InGame/Blocks/FX1_blocktile1/FX1_block_tile",
    "Prefabs/Effects/InGame/Blocks/FX1_blocktile2/FX1_blocktile2",
    "Prefabs/Effects/InGame/Blocks/FX1_blocktile2/FX1_blocktile3",
    "Prefabs/Effects/InGame/MissionObjects/SealObject/FX1_seafx1",
    "Prefabs/Effects/InGame/MissionObjects/SealObject/FX1_tile_wet",
    "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_Scavenser_0_Trail1",
    "Prefabs/Ingame/UI/ClearScene/Effect/FX_LASTPANG_Particle1",
    "Prefabs/Ingame/UI/ClearScene/Effect/FX_LASTPANG_Particle2",
    "Prefabs/Ingame/UI/ClearScene/Effect/FX_BULLET_Particle1",
    "Prefabs/Ingame/UI/ClearScene/Effect/FX_BULLET_Particle2",
    "Prefabs/Ingame/UI/ClearScene/Effect/FX_LASTPANG_Hit1",
    "Prefabs/Effects/Common/FX_LIGHT_Particle",
    "Prefabs/Effects/InGame/Blocks/FX1_blockcross1/FX1_blockcross1_castfx1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockcross1_explode1",
    "Prefabs/Effects/InGame/MissionObjects/DroneObject/FX1_Drone_charging",
    "Prefabs/Effects/InGame/Blocks/FX1_gravity1/FX1_gravity1",
    "Prefabs/Ingame/UI/ClearScene/InGameClear_Turnfx",
    "Prefabs/Ingame/UI/ClearScene/InGameClear_Moneyfx",
    "Prefabs/Effects/InGame/Blocks/FX1_blockcursor1/FX1_blockcursor1",
    "Prefabs/Effects/InGame/MissionObjects/CandyObject/FX1_Candy_0_castfx1",
    "Prefabs/Ingame/UI/Event/InGameCollectEventFX",
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockcupcake_explode1",
    "Prefabs/Effects/InGame/MissionObjects/RemoteCtrlObject/FX1_sharkstripe1",
    "Prefabs/Effects/InGame/MissionObjects/ToasterObject/Effects/FX1_BreadTileEffect",
    "Prefabs/Effects/InGame/Blocks/FX1_blocktile2/tobble_champion_board",
    "Prefabs/Effects/InGame/Blocks/FX1_blocktile2/FX1_tobble_champion",
    "Prefabs/Ingame/UI/Event/HalloweenEvent/DoubleBomb/FX_halloween_castfx1",
    "Prefabs/Ingame/UI/Event/HalloweenEvent/DoubleBomb/FX_halloween_castfx2",
    "Prefabs/Ingame/UI/Event/EventBlock/Christmas/FX1_EventBlockChildEffect_explode1",
    "Prefabs/Ingame/UI/Event/EventBlock/Spring_2019/FX1_EventBlockChildEffect_explode1",
    "Prefabs/Effects/Ingame/MissionObjects/PizzaDron/PizzaBlockChild_explode1",
    "Prefabs/Effects/InGame/MissionObjects/QuillonObject/FX1_QuillonBlock_explode1",
    "Prefabs/Effects/InGame/MissionObjects/PaintBucket/PaintBucket_explode",
    "Prefabs/Effects/InGame/MissionObjects/IceBoxObject/IceBoxBlock_particle",
};
static_assert(std::size(EFFECT_PATHS) == size_t(EInGameEffect::COUNT));

}  // namespace

std::string_view InGameEffectPath::GetPath(EInGameEffect type) {
    return type >= EInGameEffect(0) && type < EInGameEffect::COUNT ? EFFECT_PATHS[size_t(type)] : "";
}
