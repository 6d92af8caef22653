/*
 * Offers a move between the two worlds of the story and starts it. PrevOpen settles the type and
 * takes the caller's callback, SetPopup shows the text and background for that type, and OnYes
 * runs the callback and then loads the destination. SEASON_MOVES ties each type to what is shown
 * and where it leads. The first departure from world_1 goes another way, through a script during
 * which the map takes no input.
 */
#include "world/travel/PopupSeasonMove.h"

#include <utility>

#include "app/LoadingManager.h"
#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/UserFlagExtension.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/WorldMapScriptEventManager.h"
#include "world/touch/WorldTouchController.h"

COMPONENT(PopupSeasonMove);

namespace {

using enum PopupSeasonMove::E_TYPE;
using EScene = LoadingManager::ESceneType;

constexpr const char* BUNDLE_URL = "ui_sprites";
constexpr const char* BG_ALL_CLEAR_EP_1 = "bg_allclear_ep1";
constexpr const char* BG_ALL_CLEAR_EP_2 = "bg_allclear_ep2";

struct SeasonMove {
    PopupSeasonMove::E_TYPE type;
    const char *content, *background;
    EScene destination;
};
constexpr SeasonMove SEASON_MOVES[] = {
    {move_ep_1to2, "POPUP_SEASON_MOVE_CONTENT_1_2", BG_ALL_CLEAR_EP_1, EScene::world_2},
    {move_ep_2to1, "POPUP_SEASON_MOVE_CONTENT_2_1", BG_ALL_CLEAR_EP_2, EScene::world_1},
    {move_ep_1to2_for_event, "POPUP_SEASON_MOVE_CONTENT_1_2_EVENT", BG_ALL_CLEAR_EP_1, EScene::world_2},
    {move_ep_2to1_for_event, "POPUP_SEASON_MOVE_CONTENT_2_1_EVENT", BG_ALL_CLEAR_EP_2, EScene::world_1},
};

// Null for none, as for any type without a row; callers check for it before they use the result.
const SeasonMove* FindSeasonMove(PopupSeasonMove::E_TYPE type) {
    for (const SeasonMove& move : SEASON_MOVES)
        if (move.type == type) return &move;
    return nullptr;
}

// From a world of the story to the other one; from that of an event back to where the player came from.
PopupSeasonMove::E_TYPE MoveFromHere() {
    using namespace GameConfig;
    if (GetWorldInfo() == world_1) return move_ep_1to2;
    if (GetWorldInfo() == world_2) return move_ep_2to1;
    // The previous world is the destination, so coming from world_2 gives move_ep_1to2, which
    // leads to world_2. The types for events are never chosen here; they have to come from the
    // caller through E_CONTENT.
    return PrevWorldMapInfo() == world_2 ? move_ep_1to2 : PrevWorldMapInfo() == world_1 ? move_ep_2to1 : none;
}

}  // namespace

void PopupSeasonMove::PrevOpen() {
    QorPopup::PrevOpen();
    m_type = HasParam(EParam::E_CONTENT) ? GetParam<E_TYPE>(EParam::E_CONTENT) : MoveFromHere();
    yesAction = GetParam<std::function<void()>>(EParam::F_CALLBACK);
    SetPopup(m_type);
}

void PopupSeasonMove::SetPopup(E_TYPE type) {
    using ProjectExtensions::Locale;
    if (const SeasonMove* move = FindSeasonMove(type)) {
        IMG_bg->sprite = BundleAsset<Sprite>(BUNDLE_URL, move->background);
        TXT_content->SetText(Locale(move->content));
    }
}

void PopupSeasonMove::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_yes == &button) OnYes();
    else if (BTN_no == &button) Close();
}

void PopupSeasonMove::OnYes() {
    // The exchange empties yesAction before it is called, so a second press can't run it twice. It
    // runs before the world and the flag are read, so what it changes in them counts below.
    if (const auto action = std::exchange(yesAction, {})) action();
    const bool isFirstMove =
        GameConfig::GetWorldInfo() == GameConfig::world_1 && !UserFlagExtension::SEASON2_TUTORIAL.Get();
    const SeasonMove* move = FindSeasonMove(m_type);

    // This way leads to world_2 whatever m_type says. Offline, the ordinary move is made and the
    // flag stays unset, so the script is still due at a later departure.
    if (isFirstMove && NetworkHelper::IsOnline()) return TakeLeaveOfFirstWorld();
    if (move) LoadingManager::Instance().MoveWorld(move->destination);
}

void PopupSeasonMove::TakeLeaveOfFirstWorld() {
    const Ref<WorldMapManager> map = WorldMapManager::Instance();
    // SetWorldMapUI is called while the interface is enabled, in both directions: enabling comes
    // before it, disabling after it. Keep that order when you change this.
    const auto setPlayable = [map](bool isPlayable) {
        if (isPlayable) map->worldMapUI()->SetWorldMapUIEnable(true);
        map->worldMapUI()->SetWorldMapUI(isPlayable, isPlayable, true);
        if (!isPlayable) map->worldMapUI()->SetWorldMapUIEnable(false);
        WorldTouchController::Instance()->SetTouchEnable(isPlayable);
    };
    // The popups are closed before the script starts. Its callback captures the map and not this
    // popup, so it doesn't depend on the popup still being there.
    PopupManager::Instance().CloseAll();
    setPlayable(false);
    map->ScriptEventManager()->PlayScriptForce(
        [map, setPlayable](bool) {
            // The script ends some time later, when the map may be gone; nothing is stored or
            // loaded then.
            if (!map) return;
            if (NetworkHelper::IsOnline()) UserFlagExtension::SEASON2_TUTORIAL.Set(true);
            else setPlayable(true);  // the network went away meanwhile
            LoadingManager::Instance().MoveWorld(EScene::world_2);
        },
        "season_move_tutorial", false, true, false);
}

void PopupSeasonMove::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_bg, BTN_no, BTN_yes, TXT_content);
}
