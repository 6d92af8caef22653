#pragma once

#include <functional>
#include <string>

#include "core/QORBehaviour.h"
#include "core/routines/CoroutineStarter.h"
#include "engine/templates/Template.h"
#include "engine/values/TypeName.h"

class Animator;
class QorPopup;

// A part of a popup with a template of its own, which appears when the popup has opened and leaves when it closes.
class PanelBase : public QORBehaviour {
public:
    enum class AnimationState { None, Hide, Show };

    // Template "Prefabs/UI/Panel/CLASS".
    template <class T> static Ref<T> Create(QorPopup& popup) {
        const auto panel = Make<T>();
        if (panel) panel->EnterPopup(popup);
        return panel;
    }
    // A panel in the same popup that its parent panel shows and hides, not the popup.
    template <class T> static Ref<T> Create(PanelBase& parent) {
        const auto panel = Make<T>();
        if (panel) panel->EnterPanel(parent);
        return panel;
    }

    // With isAutoDestroy the panel goes: at once when it hides, and after its time when it shows. It obeys nobody
    // from then on. onHide is called when that last hiding begins.
    void SetState(AnimationState state, bool isAutoDestroy = false, std::function<void()> onHide = {});

    virtual bool IsBusy() const { return false; }     // the player has to wait for what it shows
    virtual bool IsTamsins() const { return false; }  // it stays while she talks beside the popup

    Ref<QorPopup> ParentPopup;
    Ref<PanelBase> ParentPanel;  // null for a panel of the popup itself

protected:
    virtual float liveDuration() const { return 1; }  // seconds

private:
    template <class T> static Ref<T> Make() {
        const std::string path = "Prefabs/UI/Panel/" + ShortTypeName(typeid(T));
        const auto plan = Template::LoadFor<T>(path);
        return plan ? plan->template Instantiate<T>() : nullptr;
    }
    Ref<Animator> animator() const;  // with the states "Show" and "Hide"
    void EnterPopup(QorPopup& popup);
    void EnterPanel(PanelBase& parent);
    void MoveInto(QorPopup& popup);
    Routine Co_Hide();
    Routine Co_ShowAndHide();

    AnimationState _state = AnimationState::None;
    CoroutineStarter _autoDestroy;
    bool _isReservedDestroy = false;
    std::function<void()> _onHide;
};
