#pragma once

#include <utility>

#include "core/QORBehaviour.h"
#include "engine/values/Fields.h"

class Animator;

// Keeps touches away while the game waits for something, and says so when the wait gets long. There is one layer for
// the whole game; one Hide ends any number of Shows.
class SimpleLoading : public QORBehaviour {
public:
    static void Show(float secondsUntilShown = 3);
    static void Hide();
    static bool IsShowing();

    // For a single request: shows itself now, and hides when the answer comes, before `onAnswered` hears it.
    template <class Answer> static auto ShowUntil(Answer onAnswered) {
        Show();
        return [onAnswered = std::move(onAnswered)](bool isSuccess) {
            Hide();
            onAnswered(isSuccess);
        };
    }

    void Describe(Fields& field) override;

protected:
    void Awake() override { gameObject->SetActive(false); }

private:
    static SimpleLoading& Instance();
    Routine Co_ShowLoading(float secondsUntilShown);

    Ref<GameObject> OBJ_short, OBJ_normal;  // during the wait, and after it
    Ref<Animator> Spinner;
    static inline Ref<SimpleLoading> _instance;
};
