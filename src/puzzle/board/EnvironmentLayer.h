#pragma once

#include <string>
#include <string_view>

#include "core/QORBehaviour.h"

class InGameBGMotion;

// What lives beside the board: the moving part of the background, which differs from background to background. Large
// blasts shake it, and the camera.
class EnvironmentLayer : public QORBehaviour {
public:
    void Init(bool isRestart);
    void Clear();

    void Shake(int blockType);                                 // a special block goes off
    void DisplayBgMotion(std::string_view label, bool loops);  // for events; it plays to its end

    static bool HasBGMotion(int background);
    static std::string GetFileName(int background);
    static int GetShakeAnimationType(int blockType);  // -1 for none

protected:
    void Start() override;

private:
    void CreateBgMotion(int background);

    Ref<InGameBGMotion> _bgMotion;
    int _lastBgId = -1;  // the background that the current motion belongs to
    bool _cameraShaking = false;
};
