#pragma once

#include <functional>
#include <string_view>

#include "core/QORBehaviour.h"

class Skeleton;

// A character in the lower right corner that announces rain or wind when a stage begins.
class EnvironmentCharactorEffector : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Environment/InGameEnvironmentCharacterEffect";

    void Init();                                                       // takes its place
    void Play(std::string_view label, std::function<void()> onShown);  // hides itself at the end
    void Clear() { _callback = {}; }

    void Describe(Fields& field) override;

private:
    void OnCompleted();

    Ref<Skeleton> _skeleton;
    std::function<void()> _callback;
};
