#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/values/Fields.h"

class Animator;
class QorPopup;

// Keeps touches away while the game waits for something, and says so when the wait gets long. Everybody who waits holds
// the layer, and it shows until the last has let go. A hold ends with its owner, so no way out of a wait forgets it:
//
//   Server::Instance().userAttr(SimpleLoading::ShowUntil([](bool isSuccess) { ... }), false);
//
//   const auto waiting = SimpleLoading::Show();  // in a routine, until its end
//   co_await answered.Wait();
//
// Popups open below it. One that the wait itself depends on has to lie above: SetViewCamera(nullptr).
class SimpleLoading : public QORBehaviour {
    struct Wait;

public:
    class Hold {
    public:
        Hold() = default;      // holds nothing
        void Release() const;  // its copies too

    private:
        friend SimpleLoading;
        std::shared_ptr<Wait> _wait;
    };
    [[nodiscard]] static Hold Show(float secondsUntilShown = 3);
    static void Hide();  // ends every hold; for a change of scenes
    static bool IsShowing();
    static bool Covers(const Ref<QorPopup>& popup);  // and takes its touches; null is the scene

    // A callback that holds the layer until it is called or dropped. It lets go before `onAnswered` hears the answer.
    template <class Answer> [[nodiscard]] static auto ShowUntil(Answer onAnswered, float secondsUntilShown = 3) {
        return [waiting = Show(secondsUntilShown), onAnswered = std::move(onAnswered)](const auto&... answer) {
            waiting.Release();
            onAnswered(answer...);
        };
    }

    void Describe(Fields& field) override;

protected:
    void Awake() override { gameObject->SetActive(false); }

private:
    static SimpleLoading& Instance();
    Routine Co_ShowLoading(float secondsUntilShown);

    std::vector<const Wait*> _waits;
    Ref<GameObject> OBJ_short, OBJ_normal;  // during the wait, and after it
    Ref<Animator> Spinner;
    static inline Ref<SimpleLoading> _instance;
};
