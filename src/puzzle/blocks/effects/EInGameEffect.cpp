/*
 * Maps each effect of the enum to the path of its template, with a plain switch and no state.
 * PlayableEffect calls it when it is built from an enum value and keeps the view it gets. The
 * views point to string literals, so they stay valid for the whole run.
 */
#include "puzzle/blocks/effects/EInGameEffect.h"

std::string_view InGameEffectPath::GetPath(EInGameEffect type) {
    using enum EInGameEffect;
    // There is no default case, so a compiler that checks enum switches can point out a new effect
    // without a path. A new enumerator goes before COUNT and needs its case here.
    switch (type) {
        case BLOCK_EXPLOSION: return "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_block_explode";
        case BLOCK_EXPLOSION_WIDE: return "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_block_explode2";
        // From here on, several effects share a folder and differ in the file name alone, so the
        // whole path tells them apart.
        case BLOCK_EXPLOSION_SPECIAL_CROSS:
            return "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockstripe1_explode1";
        case BLOCK_EXPLOSION_SPECIAL_LT:
            return "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockbomb1_explode1";
        case BLOCK_EXPLOSION_SPECIAL_RAINBOW:
            return "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockrainbow1_explode1";
        // The names in the enum and in the paths don't always agree: the cleaner's effects lie in
        // the folder ScavengerObject. Search for the enumerator, not for the folder, to find who
        // plays an effect.
        case BLOCK_EXPLOSION_SPECIAL_CLEANER:
            // The spelling of the file name is part of the path. Changing it here alone would make
            // it a different path.
            return "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_ScavenserFX_0_Explode1";
        case BLOCK_SWIPE: return "Prefabs/Effects/InGame/Blocks/FX1_blockswipe1/FX1_blockswipe1";
        case BLOCK_SETTLE: return "Prefabs/Effects/InGame/Blocks/FX1_blocksettle1/FX1_blocksettle1";
        case RAINBOW_LINK: return "Prefabs/Effects/InGame/Blocks/FX1_blockrainbow1/FX1_blockrainbow1_link1";
        case RAINBOW_CAST: return "Prefabs/Effects/InGame/Blocks/FX1_blockrainbow1/FX1_blockrainbow1_cast1";
        case RAINBOW_BULLET: return "Prefabs/Effects/InGame/Blocks/FX1_blockrainbow1/FX1_blockrainbow1_bullet1";
        case RAINBOW_BLOCK_SHOCK: return "Prefabs/Effects/InGame/Blocks/FX1_block1/FX1_block1_shockfx1";
        case BOARD_TILE_EXPLOSION: return "Prefabs/Effects/InGame/Blocks/FX1_blocktile1/FX1_block_tile";
        // The two edge effects are separate templates, and the second has its own number in the
        // file name, 3 and not 2.
        case BOARD_TILE_EDGE: return "Prefabs/Effects/InGame/Blocks/FX1_blocktile2/FX1_blocktile2";
        case BOARD_TILE_EDGE_V2: return "Prefabs/Effects/InGame/Blocks/FX1_blocktile2/FX1_blocktile3";
        case BOARD_SEA_SPREAD: return "Prefabs/Effects/InGame/MissionObjects/SealObject/FX1_seafx1";
        case BOARD_SEA_SHORELINE: return "Prefabs/Effects/InGame/MissionObjects/SealObject/FX1_tile_wet";
        case CLEANER_SHOOTING_TRAIL:
            return "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_Scavenser_0_Trail1";
        // The effects of the bonus phase lie with the interface's clear scene, not with the block
        // effects.
        case CREATE_LAST_PANG_ENERGY: return "Prefabs/Ingame/UI/ClearScene/Effect/FX_LASTPANG_Particle1";
        case ARRIVED_LAST_PANG_ENERGY: return "Prefabs/Ingame/UI/ClearScene/Effect/FX_LASTPANG_Particle2";
        case CREATE_LAST_PANG_BULLET: return "Prefabs/Ingame/UI/ClearScene/Effect/FX_BULLET_Particle1";
        case ARRIVED_LAST_PANG_BULLET: return "Prefabs/Ingame/UI/ClearScene/Effect/FX_BULLET_Particle2";
        case LAST_PANG_BULLET_HIT: return "Prefabs/Ingame/UI/ClearScene/Effect/FX_LASTPANG_Hit1";
        case LIGHT_GLITTER: return "Prefabs/Effects/Common/FX_LIGHT_Particle";
        case CAN_BLOCK_CAST: return "Prefabs/Effects/InGame/Blocks/FX1_blockcross1/FX1_blockcross1_castfx1";
        case CAN_BLOCK_EXPLOSION: return "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockcross1_explode1";
        case DRONE_CHARGING: return "Prefabs/Effects/InGame/MissionObjects/DroneObject/FX1_Drone_charging";
        case GRAVITY_DIRECTION: return "Prefabs/Effects/InGame/Blocks/FX1_gravity1/FX1_gravity1";
        // EffectLayer plays this one on the turn counter, with the state Create_1. A template put
        // in its place needs a state of that name.
        case LASTPANG_TURN_FX: return "Prefabs/Ingame/UI/ClearScene/InGameClear_Turnfx";
        case LASTPANG_BILL_FX: return "Prefabs/Ingame/UI/ClearScene/InGameClear_Moneyfx";
        case BLOCK_CURSOR: return "Prefabs/Effects/InGame/Blocks/FX1_blockcursor1/FX1_blockcursor1";
        case CANDY_BLOCK_EXPLOSION: return "Prefabs/Effects/InGame/MissionObjects/CandyObject/FX1_Candy_0_castfx1";
        // Played by EffectLayer with the state InGameCollectEvent_idle, so path and state name
        // have to be kept in step.
        case EVENT_COLLECT_FX: return "Prefabs/Ingame/UI/Event/InGameCollectEventFX";
        case CUP_CAKE_BLOCK_EXPLOSION:
            return "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockcupcake_explode1";
        case RC_RECEIVER_EXPLOSION: return "Prefabs/Effects/InGame/MissionObjects/RemoteCtrlObject/FX1_sharkstripe1";
        case BREAD_BOARD_TILE_EFFECT:
            return "Prefabs/Effects/InGame/MissionObjects/ToasterObject/Effects/FX1_BreadTileEffect";
        case CHAMS_TOBBLE_BOARD_EDGE_EFFECT:
            return "Prefabs/Effects/InGame/Blocks/FX1_blocktile2/tobble_champion_board";
        case CHAMS_TOBBLE_SLIDING_EFFECT: return "Prefabs/Effects/InGame/Blocks/FX1_blocktile2/FX1_tobble_champion";
        // Each level has a template of its own; the caller picks the level by picking the
        // enumerator.
        case HALLOWEEN_DOUBLE_BOMB_EXPLOSION_LV_1:
            return "Prefabs/Ingame/UI/Event/HalloweenEvent/DoubleBomb/FX_halloween_castfx1";
        case HALLOWEEN_DOUBLE_BOMB_EXPLOSION_LV_2:
            return "Prefabs/Ingame/UI/Event/HalloweenEvent/DoubleBomb/FX_halloween_castfx2";
        // The Christmas and spring templates have the same file name in different folders. A key
        // made from the file name alone would mix them up.
        case CHRISTMAS_BLOCK_EXPLOSION:
            return "Prefabs/Ingame/UI/Event/EventBlock/Christmas/FX1_EventBlockChildEffect_explode1";
        case SPRING_BLOCK_EXPLOSION:
            return "Prefabs/Ingame/UI/Event/EventBlock/Spring_2019/FX1_EventBlockChildEffect_explode1";
        case PIZZA_BLOCK_EXPLOSION: return "Prefabs/Effects/Ingame/MissionObjects/PizzaDron/PizzaBlockChild_explode1";
        case QUILLON_BLOCK_EXPLOSION:
            return "Prefabs/Effects/InGame/MissionObjects/QuillonObject/FX1_QuillonBlock_explode1";
        case PAINT_BUCKET_EXPLOSION: return "Prefabs/Effects/InGame/MissionObjects/PaintBucket/PaintBucket_explode";
        case ICE_BOX_BLOCK_EXPLOSION: return "Prefabs/Effects/InGame/MissionObjects/IceBoxObject/IceBoxBlock_particle";
        // COUNT is no effect. It is also the type of a PlayableEffect that is built from a bare
        // path, which brings its own path and doesn't ask here.
        case COUNT: break;
    }
    // Reached for COUNT and for a number outside the enum that was cast to it.
    return "";
}
