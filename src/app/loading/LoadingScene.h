#pragma once

#include <string>

#include "core/QORBehaviour.h"

class CanvasGroup;

// A change of scenes that fades through a plain veil, without the loading screen's tidying.
class LoadingScene : public QORBehaviour {
public:
    static void LoadScene(std::string sceneName);
    static const std::string& currentScene();  // the one being left; empty once the veil is there

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Start() override;

private:
    static constexpr double FADE_SECONDS = 1;

    Routine Co_Change();

    Ref<CanvasGroup> _veil;
    std::string _from;
};
