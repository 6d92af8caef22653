#include "ui/popup/PopupManager.h"

#include <algorithm>

#include "core/SortingLayerName.h"
#include "core/objects/QorSingletonManager.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Resources.h"
#include "engine/objects/MessageBroker.h"
#include "engine/templates/Template.h"
#include "engine/values/TypeName.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/QorPopup.h"

PopupManager& PopupManager::Instance() { return QorSingletonManager::Get<PopupManager>(); }

Ref<Camera> PopupManager::DrawingCamera() {
    const auto own = QorSingletonManager::Has<PopupManager>() ? Instance().viewCamera : nullptr;
    return own && own->IsActiveAndEnabled() ? own : Camera::Main();
}

// Opening

Ref<QorPopup> PopupManager::Show(ReservedPopupData request) {
    const PopupAttribute* attribute = PopupAttribute::Of(*request.popupType);
    if (!attribute)
        Log::Error(TypeName(*request.popupType) + " is not declared as a popup, or not entered as a component class");
    if (!attribute || GetOpenedPopup(*request.popupType) || (attribute->first_state && !hasNoPopup())) return nullptr;
    const auto popup = InstantiatePopup(*request.popupType, attribute->local_path);
    if (!popup) return nullptr;
    _opening.push_back(popup);
    _touchesWait = SimpleLoading::Show();
    StartRoutine(Co_Open(popup, std::move(request)));
    return popup;
}

Ref<QorPopup> PopupManager::InstantiatePopup(const std::type_info& popupType, const std::string& path) {
    const auto plan = Template::LoadFor(path, popupType);
    const auto object = plan ? plan->Instantiate(transform) : nullptr;
    if (!object) return nullptr;
    const auto components = object->GetComponents<QorPopup>();
    const auto found = std::ranges::find_if(components, [&](auto& one) { return typeid(*one) == popupType; });
    if (found == components.end()) {
        Log::Error("The template " + path + " lacks its popup's class");
        GameObject::Destroy(object);
        return nullptr;
    }
    const Ref<QorPopup> popup = *found;
    popup->popupManager = this;
    popup->SetSortingOrder(hasNoPopup() ? 0 : topPopup()->sortingOrder() + popup->usableSortingLayerDapth());
    popup->SetSortingLayerName(SortingLayerName::POPUP);
    popup->SetViewCamera(popup->viewCamera() ? popup->viewCamera() : DrawingCamera());
    _popupList.push_back(popup);
    object->SetActive(false);
    return popup;
}

Routine PopupManager::Co_Open(Ref<QorPopup> popup, ReservedPopupData request) {
    co_await NextFrame();
    std::erase(_opening, popup);
    if (_opening.empty()) _touchesWait.Release();
    if (!popup) co_return;
    const auto place = std::find(_popupList.begin(), _popupList.end(), popup);
    if (place != _popupList.begin() && place != _popupList.end()) popup->Follow(**std::prev(place));
    if (request.creationCallback) Guarded(*popup, "the creation of a popup", [&] { request.creationCallback(*popup); });
    if (!popup) co_return;
    popup->Open(std::move(request.closedCallback), std::move(request.param));
    MessageBroker::Publish(MessageOpenedPopup{popup, displayedPopupCount()});
}

// Whoever has risen with one that is no longer below them comes down again.
void PopupManager::Restack() const {
    const QorPopup* below = nullptr;
    for (const auto& popup : _popupList) {
        if (!popup) continue;
        popup->StandOn(below);
        below = popup.Get();
    }
}

void PopupManager::Raise(QorPopup& popup) {
    const auto place = std::ranges::find(_popupList, Ref(&popup));
    if (place == _popupList.end() || topPopup() == *place) return;
    popup.SetSortingLayerName(topPopup()->sortingLayerName());
    popup.SetSortingOrder(topPopup()->sortingOrder() + popup.usableSortingLayerDapth());
    std::rotate(place, place + 1, _popupList.end());
    Restack();
    SetWorldMapUI(topPopup());
}

void PopupManager::Reserve(ReservedPopupData request, size_t place) {
    request.waitsFor = topPopup();
    if (request.waitsFor) _reserved.insert(_reserved.begin() + std::ptrdiff_t(place), std::move(request));
    else Show(std::move(request));
}

Ref<QorPopup> PopupManager::GetOpenedPopup(const std::type_info& popupType) const {
    for (const auto& popup : _popupList)
        if (const QorPopup* open = popup.Get(); open && typeid(*open) == popupType) return popup;
    return nullptr;
}

// Closing

void PopupManager::Remove(QorPopup& popup, bool isCancelledNext, bool isDestroyRequired) {
    const Ref<QorPopup> gone = &popup;
    if (_removing == gone || std::find(_popupList.begin(), _popupList.end(), gone) == _popupList.end()) return;
    if (!popup.IsClosed()) {
        const auto outer = std::exchange(_removing, gone);
        popup.Close(true, false);  // which asks for its removal once more
        _removing = outer;
    }
    std::erase(_popupList, gone);
    Restack();
    if (const auto top = topPopup()) top->TurnPage();
    MessageBroker::Publish(MessageClosedPopup{gone, displayedPopupCount()});

    if (isCancelledNext) std::erase_if(_reserved, [&](auto& request) { return request.waitsFor == gone; });
    else OpenNext(gone);
    if (isDestroyRequired) GameObject::Destroy(Ref<GameObject>(popup.gameObject));
    else _watingRemovalList.push_back(gone);
}

// The first that waits opens in its place, and the others wait for that one. Where another of its class lies below, it
// waits for that too, since it would be refused.
void PopupManager::OpenNext(const Ref<QorPopup>& gone) {
    Ref<QorPopup> opened;
    while (!opened) {
        const auto next = std::ranges::find(_reserved, gone, &ReservedPopupData::waitsFor);
        if (next == _reserved.end()) return;
        if (const auto same = GetOpenedPopup(*next->popupType)) {
            next->waitsFor = same;
            continue;
        }
        auto request = std::move(*next);
        _reserved.erase(next);
        opened = Show(std::move(request));
    }
    for (auto& request : _reserved)
        if (request.waitsFor == gone) request.waitsFor = opened;
}

void PopupManager::RemoveTopPopup(bool isCancelledNext) {
    if (const auto popup = topPopup()) popup->Close(true, true, isCancelledNext);
}

void PopupManager::CloseAll(bool isCancelledNext) {
    StopOpening();
    for (const auto& popup : std::vector(_popupList))
        if (popup) popup->Close(true, true, isCancelledNext);
    if (hasNoPopup()) OpenNext(nullptr);  // what waited for one that never opened
}

// Those that were asked for and are not open yet never open, and nobody hears of them.
void PopupManager::StopOpening() {
    if (_opening.empty()) return;
    StopAllRoutines();
    _touchesWait.Release();
    for (const auto& popup : std::exchange(_opening, {})) {
        std::erase(_popupList, popup);
        const auto below = topPopup();
        for (auto& request : _reserved)
            if (request.waitsFor == popup) request.waitsFor = below;
        if (popup) GameObject::Destroy(Ref<GameObject>(popup->gameObject));
    }
}

void PopupManager::Clear() {
    _reserved.clear();
    StopOpening();
    for (const auto& popup : std::exchange(_popupList, {})) {
        if (!popup) continue;
        popup->LowerCounters();
        GameObject::Destroy(Ref<GameObject>(popup->gameObject));
    }
    Resources::UnloadUnused();
    if (const auto camera = MessageFindBackdrop::Ask().camera) camera->SetEnabled(true);
}

// Touches are open again for whatever comes next.
void PopupManager::OnDestroy() { _touchesWait.Release(); }

void PopupManager::RemoveWatingRemovalList() {
    for (const auto& popup : std::exchange(_watingRemovalList, {}))
        if (popup) GameObject::Destroy(Ref<GameObject>(popup->gameObject));
}

void PopupManager::OnAndroidBackButton() {
    for (const auto& popup : std::vector(_popupList))
        if (popup) popup->OnAndroidBackbutton();
}

// The scene below

void PopupManager::SetWorldMapUI(Ref<QorPopup> popup) { MessageBroker::Publish(MessageTopPopup{popup}); }

MessageFindBackdrop::Answer MessageFindBackdrop::Ask() {
    Answer answer;
    MessageBroker::Publish(MessageFindBackdrop{answer});
    return answer;
}
