#pragma once

#include <functional>
#include <string>
#include <typeinfo>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/values/Parameters.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupMessages.h"

class Camera;
class QorPopup;

// The popups on the screen, one above the other.
//
//   PopupManager::Instance().Show<PopupInGameStart>({{PopupInGameStart::EParam::IS_RESTART, true}},
//                                                   [](const Parameters& answer) { ... });
//
// A popup opens one frame later. Of each class there is one at a time: showing another does nothing. Reserve waits
// instead, until the popup that is on top now has gone; ReserveFirst does so ahead of the others that wait.
class PopupManager : public QORBehaviour {
public:
    using CreationCallback = std::function<void(QorPopup& popup)>;        // before it opens
    using ClosedCallback = std::function<void(const Parameters& param)>;  // with the player's answer

    // Fetch it each time: it ends when the game goes back to its title.
    static PopupManager& Instance();

    template <class T>
    void Show(Parameters param = nullptr, ClosedCallback closed = {}, CreationCallback created = {}) {
        Show({&typeid(T), std::move(created), std::move(closed), std::move(param), nullptr});
    }
    void Show(const std::type_info& popupType, Parameters param, ClosedCallback closed) {
        Show({&popupType, {}, std::move(closed), std::move(param), nullptr});
    }
    template <class T>
    void Reserve(Parameters param = nullptr, ClosedCallback closed = {}, CreationCallback created = {}) {
        Reserve({&typeid(T), std::move(created), std::move(closed), std::move(param), nullptr}, _reserved.size());
    }
    template <class T> void ReserveFirst(Parameters param, ClosedCallback closed, CreationCallback created) {
        Reserve({&typeid(T), std::move(created), std::move(closed), std::move(param), nullptr}, 0);
    }

    int displayedPopupCount() const { return int(_popupList.size()); }
    bool hasNoPopup() const { return _popupList.empty(); }
    int reservedPopupCount() const { return int(_reserved.size()); }
    Ref<QorPopup> topPopup() const { return _popupList.empty() ? nullptr : _popupList.back(); }
    Ref<QorPopup> secondPopup() const { return _popupList.size() < 2 ? nullptr : _popupList.end()[-2]; }
    const std::vector<Ref<QorPopup>>& opendPopupList() const { return _popupList; }  // the lowest first

    Ref<QorPopup> GetOpenedPopup(const std::type_info& popupType) const;  // of exactly this class
    template <class T> Ref<T> GetPopup() const {                          // or one derived from it
        for (const auto& popup : _popupList)
            if (const auto found = Cast<T>(popup)) return found;
        return nullptr;
    }

    void Raise(QorPopup& popup);  // above those that have opened over it
    void RemoveTopPopup(bool isCancelledNext = false);
    void CloseAll(bool isCancelledNext = false);  // with callbacks and animations
    void Clear();                                 // closes all at once, without callbacks, and drops the reservations
    void OnAndroidBackButton();                   // for every open popup, the lowest first

    // A popup that has closed leaves through here, and the first one that waits behind it opens. One that is not to be
    // destroyed yet is kept until RemoveWatingRemovalList.
    void Remove(QorPopup& popup, bool isCancelledNext = false, bool isDestroyRequired = true);
    void RemoveWatingRemovalList();

    // The bars and banners of the world map follow the popup on top.
    void SetWorldMapUI(Ref<QorPopup> popup);

    Ref<Camera> viewCamera;              // draws the popups; null for the main camera
    static Ref<Camera> DrawingCamera();  // the camera in use, also for what must lie above the popups

protected:
    void OnDestroy() override;

private:
    struct ReservedPopupData {
        const std::type_info* popupType;
        CreationCallback creationCallback;
        ClosedCallback closedCallback;
        Parameters param;
        Ref<QorPopup> waitsFor;
    };
    Ref<QorPopup> Show(ReservedPopupData request);  // null when it is refused
    void Reserve(ReservedPopupData request, size_t place);
    void OpenNext(const Ref<QorPopup>& gone);
    void Restack() const;

    Ref<QorPopup> InstantiatePopup(const std::type_info& popupType, const std::string& path);
    Routine Co_Open(Ref<QorPopup> popup, ReservedPopupData request);
    void StopOpening();

    std::vector<Ref<QorPopup>> _popupList, _watingRemovalList;
    std::vector<Ref<QorPopup>> _opening;       // stacked, but not open before the next frame
    SimpleLoading::Hold _touchesWait;          // for those
    std::vector<ReservedPopupData> _reserved;  // in the order in which they open
    Ref<QorPopup> _removing;
};
