#pragma once

// What ObserverManager tells of, with the parameters that come along.
enum class EObserverEventKey {
    WORLD_MAP_WARP,
    WORLD_MAP_SNAP_SHOT,
    SNAP_SHOT_FOR_POPUP,
    WORLD_MAP_UI_CHECKER,
    MINI_MAP_CLOSE,
    FOLD_PORTRAIT,  // "gameobject": the button that was pressed down
    UPDATE_CAPTAIN,
    WORLD_MAP_UNLOCK_COMPLETE,
    TREASURE_UPDATE,
    TUTORIAL,
    SERVER_COSTUME_UPDATE,
    GAIN_COLLECTION_REWARD,
    APPLICATION_FOCUS,
    APPLICATION_PAUSE,
    REFRESH_SESSION,
    NEED_REBOOT,
    POST_STAT,  // "newMessage": 1 when there are unread messages, else 0
    REFRESH_RECEIVE_HEART_BOX,
    INGAME_SKIP_LASTPANG,
    INGAME_TURN_UPDATE,      // "remain", "used": turns
    INGAME_BLOCK_MATCHED,    // "info": the removal records of the match
    INGAME_CLEANER_ARRIVED,  // "info": the cells removed on the cleaner's way
    INGAME_MISSION_UPDATED,
    CASH_SHOP_PANEL_REMOVED,  // "TARGET": the panel
    CASH_SHOP_SCROLL_LOCK,    // "ENABLED": flag
    CASH_SHOP_UPDATE_ITEMS,
    TUBING_GET_GACHA_ITEM,
    TUBING_TOUCHABLE,
    PURCHASE_SEASON_OFFER,  // "type": the popup's message kind, "offer_id": number
    IGMT_UPDATE_TRAM_RAIL,
    IGMT_CHANGE_SELECTED_OBJECT,
    IGMT_KEYBOARD_INPUT,
};
inline constexpr int OBSERVER_EVENT_KEY_COUNT = int(EObserverEventKey::IGMT_KEYBOARD_INPUT) + 1;
