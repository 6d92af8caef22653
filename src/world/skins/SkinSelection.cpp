/*
 * Runs the skin panel from opening to the callback. Open gathers the skins on offer, remembers the
 * group's present look and highlights one; SelectItem shows each choice on the map. OnOK confirms
 * directly or goes through the server first, and Cancel puts the old look back. Both end in Close,
 * whose animation calls PostClose, and only there does the callback run. _animating is set while
 * the panel slides and blocks input until PostOpen or PostClose clears it.
 */
#include "world/skins/SkinSelection.h"

#include <algorithm>
#include <utility>

#include "core/platform/QORCommon.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/EventHelper.h"
#include "server/Server.h"
#include "shop/PopupCashShopV2.h"
#include "sound/SoundManager.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/camera/WorldCameraController.h"
#include "world/objects/WorldObjectManager.h"
#include "world/skins/SkinChangeTableView.h"
#include "world/skins/SkinPrice.h"
#include "world/touch/WorldTouchController.h"

COMPONENT(SkinSelection);

static SkinSelection::Skins SkinsOnOffer(std::string_view groupId) {
    SkinSelection::Skins skins;
    for (const auto& [id, skin] : Statics::Instance().world_structure_skin_v2)
        if (skin->target_group_id == groupId && skin->CheckEnabled() && skin->CheckReached()) skins.push_back(skin);
    // The sort is stable, so skins of equal order keep the table's sequence and their places in
    // the list don't vary between calls.
    std::ranges::stable_sort(skins, {}, &SkinSelection::Skin::order);
    return skins;
}

static bool CostsCoins(const std::shared_ptr<SkinSelection::Skin>& skin) {
    const SkinPrice price(*skin);
    return !price.isFree && !price.event;
}

int SkinSelection::PlaceOf(const Skin& skin) {
    const Skins skins = SkinsOnOffer(skin.target_group_id);
    const auto found = std::ranges::find(skins, skin.id, &Skin::id);
    return found == skins.end() ? 0 : int(found - skins.begin()) + 1;
}

void SkinSelection::Describe(Fields& field) { FIELDS(field, _btnOK, _btnCancel, _purse, _animator, _tableView); }

// Opening and closing

const char* SkinSelection::PLAY_OPENING_ANIMATION() { return QORCommon::IsNotchScreen() ? "show_x" : "show"; }
const char* SkinSelection::PLAY_CLOSING_ANIMATION() { return QORCommon::IsNotchScreen() ? "hide_x" : "hide"; }

void SkinSelection::Open(const std::string& inGroupId, int order, Callback inCallback, bool inMissionMode,
                         std::optional<Vector3> inTargetPosition) {
    if (_animating) return;
    _targetPosition = inTargetPosition;
    const bool isOpen = gameObject->IsActive();
    if (isOpen && inGroupId == _groupId) return;

    Skins skins = SkinsOnOffer(inGroupId);
    // A closed panel answers with "" at once, so the caller isn't left waiting. An open one stays
    // with the group it has.
    if (skins.empty()) {
        Log::Error("no skin of the group " + inGroupId + " can be chosen");
        if (!isOpen && inCallback) inCallback("");
        return;
    }
    if (isOpen) {
        DeclareOK();  // it is about something else now
    } else {
        gameObject->SetActive(true);
        _animating = true;
        _animator->Play(PLAY_OPENING_ANIMATION());
    }
    // This has to come before the fields below are overwritten, because RestoreGroup reads the
    // former group's id, objects and look from them.
    if (!_groupId.empty()) RestoreGroup();

    _callback = std::move(inCallback);
    _groupId = inGroupId;
    _isMissionMode = inMissionMode;
    _btnCancel->gameObject->SetActive(!inMissionMode);
    _purse->SetActive(!inMissionMode && std::ranges::any_of(skins, CostsCoins));  // a story's choice is free
    _groupArr = WorldMapManager::Instance()->ObjectManager()->GetGroup(_groupId);
    _skinDataArr = std::move(skins);

    const auto owned = ServerModel::Instance().structure_skins_set.Get(_groupId);
    const auto inUse = std::ranges::find(_skinDataArr, owned ? owned->usingSkinId().value_or("") : "", &Skin::id);
    const bool wearsOne = inUse != _skinDataArr.end();
    // The look is read after the former group was restored and before SelectItem tries anything
    // on, so it is the one that cancelling must bring back.
    _initAnimationKey = _groupArr.empty() ? "" : _groupArr.front()->CurrentAniId();
    _initLayer = wearsOne ? (*inUse)->layer_id : 0;
    // A story that gets no answer takes the first skin.
    _initCoverId = wearsOne ? (*inUse)->id : inMissionMode ? _skinDataArr.front()->id : "";

    int index = wearsOne ? int(inUse - _skinDataArr.begin()) : 0;
    // Orders count from 1 and are held to the list's length: of five skins, order 3 gives index 2
    // and order 9 gives index 4.
    if (order > 0) index = std::min(order, int(_skinDataArr.size())) - 1;
    SoundManager::Instance().PlaySFX("Object_3way");
    // It is forced, because _animating is already set when the panel has just been switched on.
    SelectItem(index, true);
}

void SkinSelection::PostOpen() {
    _animating = false;
    DeclareOK();
}

// It costs coins, or the only free choice.
void SkinSelection::DeclareOK() {
    FinalButton::Declare(*_btnOK, [this] { OnOK(); });
}

// During a slide it returns true but changes nothing, so the caller still learns that the panel is
// open.
bool SkinSelection::Cancel() {
    if (!gameObject->IsActive()) return false;
    if (_animating) return true;
    // The group is restored while _groupId still names it. Clearing the id afterwards keeps OnOK
    // and the next Open from acting on this group again.
    RestoreGroup();
    _groupId.clear();
    Close(false);
    return true;
}

void SkinSelection::Close(bool inOK) {
    if (_animating) return;
    // Only noted here; PostClose reads it when the animation has ended.
    _isOK = inOK;
    _animating = true;
    _animator->Play(PLAY_CLOSING_ANIMATION());
}

void SkinSelection::PostClose() {
    _groupId.clear();
    _animating = false;
    gameObject->SetActive(false);
    const std::string chosen = _isOK ? _skinDataArr[_curIndex]->id : "";
    // The callback is moved out before it runs, and the panel's state is already reset, so it may
    // open the panel again and set a new callback.
    if (const Callback callback = std::exchange(_callback, {})) callback(chosen);
}

bool SkinSelection::OnAnimationCall(std::string_view operation, const std::string& /*text*/) {
    if (operation == "PostOpen") PostOpen();
    else if (operation == "PostClose") PostClose();
    else return false;
    return true;
}

std::vector<std::string> SkinSelection::RequiredCalls(std::string_view state) const {
    // The prefix covers both variants, "show" and "show_x". Without this call in the animation,
    // _animating would stay set and the panel would take no input.
    if (state.starts_with("show")) return {"PostOpen"};
    if (state.starts_with("hide")) return {"PostClose"};
    return {};
}

void SkinSelection::OnButtonEvent(Button& button) {
    if (_btnCancel == &button) OnCancel();
}

// Trying on

bool SkinSelection::SelectItem(int inIndex, bool inForce) {
    // A tap during the slide is refused, while Open passes inForce to get through.
    if (_animating && !inForce) return false;
    _curIndex = inIndex;
    SetSelectionAnimation(inIndex);
    PlayCameraMotion();
    _tableView->Reset(_skinDataArr, inIndex, _groupId, _isMissionMode, inForce, this);
    _tableView->Refresh();
    return true;
}

void SkinSelection::ShowOnMap(const Skin& skin, bool isNew) {
    WorldMapManager::Instance()->ObjectManager()->ShowSkin(_groupArr, skin, isNew, {});
}

void SkinSelection::RestoreGroup() {
    for (const Ref<WorldObject>& object : _groupArr) {
        // An object may have gone from the map since the group was fetched.
        if (!object) continue;
        if (object->StandsForCovers())
            WorldMapManager::Instance()->ObjectManager()->ShowCover(_groupId, _initCoverId, nullptr);
        else object->ChangeAnimation(_initAnimationKey, _initLayer, WorldObject::Completion());
    }
}

void SkinSelection::PlayCameraMotion() {
    // A zero vector counts as no target, and the camera stays where it is.
    if (!_targetPosition || *_targetPosition == Vector3()) return;
    const auto camera = WorldCameraController::Instance();
    const auto touch = WorldTouchController::Instance();
    camera->StopMoving();
    camera->StopZooming();
    // Touch is off for the length of the move, and the move's callback turns it on again.
    touch->SetTouchEnable(false);
    camera->DoMove(CAMERA_SECONDS, _targetPosition->x, _targetPosition->y, EEase::OUT_EXPO, [touch] {
        if (touch) touch->SetTouchEnable(true);
    });
    camera->DoZoom(CAMERA_SECONDS, 0, EEase::OUT_EXPO, {});
}

// Taking

void SkinSelection::OnOK() {
    if (_animating || _groupId.empty()) return;
    const auto skin = _skinDataArr[_curIndex];
    // A skin tied to an event can't be taken in a story. The player sees a notice and the panel
    // stays open.
    if (_isMissionMode && SkinPrice(*skin).event)
        return IndicatorUI::Show(IndicatorText::INDICATOR_EVENT_DECO_CONDITION, {}, 0.75f);
    if (_isMissionMode) Confirm(true);
    else Take(*skin);
    PlayCameraMotion();
}

void SkinSelection::Take(const Skin& skin) {
    if (const auto owned = ServerModel::Instance().structure_skins_set.Get(_groupId);
        owned && owned->HasSkin(skin.id)) {
        // The skin in use needs no request, so the panel just closes. Another owned one is changed
        // on the server and confirmed when that succeeds.
        if (owned->usingSkinId() == skin.id) Confirm(false);
        else Server::Instance().skin_changeSkin(AwaitServer(false), skin.id, false);
        return;
    }
    if (SkinPrice(skin).event) BuyWithPoints(skin);
    else BuyWithCash(skin);
}

void SkinSelection::BuyWithCash(const Skin& skin) {
    const auto& player = ServerModel::Instance().user_attr;
    // A missing player record counts as 0. With 150 in cash and a price of 200 the shop opens, and
    // the panel closes as cancelled.
    if ((player ? player->cash : 0) < SkinPrice(skin).amount) {
        PopupCashShopV2::OpenPopup(true, {}, {}, nullptr);
        Cancel();
        return;
    }
    Server::Instance().skin_buySkin(AwaitServer(true), skin.id, false, false);
}

void SkinSelection::BuyWithPoints(const Skin& skin) {
    const SkinPrice price(skin);
    auto* event = EventHelper::GetEventBaseByEventId(int(*price.event));
    if (!event) Log::Error("[SkinChange] Event Type Error");
    // The event returns a function that is kept until the server reports success. Without one
    // nothing is bought and the panel is cancelled.
    const auto pay = event ? event->PayForLook(skin.id, price.amount) : nullptr;
    if (pay) Server::Instance().skin_buySkin(AwaitServer(true, pay), skin.id, false, false);
    else Cancel();
}

// After a failure the panel stays open.
std::function<void(bool)> SkinSelection::AwaitServer(bool isNew, std::function<void()> onSuccess) {
    return SimpleLoading::ShowUntil([self = Ref(this), isNew, onSuccess = std::move(onSuccess)](bool isSuccess) {
        if (!isSuccess) return;
        // This runs even if the panel has gone in the meantime; only the confirmation needs the
        // panel.
        if (onSuccess) onSuccess();
        if (self) self->Confirm(isNew);
    });
}

// A purchase or a story's choice is shown as new, a skin already owned is not. Either way the
// panel closes with the skin at _curIndex as its answer.
void SkinSelection::Confirm(bool isNew) {
    if (isNew) SetResultAnimation(_curIndex);
    else SetSelectionAnimation(_curIndex);
    Close(true);
}
