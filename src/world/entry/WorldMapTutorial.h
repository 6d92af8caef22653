#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "ui/CanvasDepthChanger.h"

class Image;
class Label;
class RectTransform;
class Sprite;

// Dims the world map, points at one button of its bars and says what that is for. It stays until the button is
// pressed, and then fades. WorldMapManager::ShowTutorial shows one.
class WorldMapTutorial : public QORBehaviour {
public:
    enum class E_TUTORIAL_TYPE { mission_click, season2_click, event_summer, team };
    struct MessageTrigger {
        std::string TriggerKey;
    };

    static constexpr const char* TEMPLATE = "Prefabs/WorldMap/Tutorial/Tutorial_2";

    void Init(E_TUTORIAL_TYPE type);
    const std::string& KeyForClose() const { return _keyForClose; }  // the name of its type
    CanvasDepthChanger::E_CANVAS_ID CanvasId() const { return _canvasId; }
    Ref<RectTransform> Root() const { return root; }

    void OnClose(const MessageTrigger& message);  // ignores other keys
    std::function<void()> CompleteCallback;

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void LateUpdate() override;

private:
    std::string _keyForClose;
    CanvasDepthChanger::E_CANVAS_ID _canvasId{};
    Ref<RectTransform> root;  // the panel with the text
    Ref<Label> TXT_content;
    std::vector<Ref<Sprite>> spr_mask;  // by type
    Ref<Image> IMG_mask;
    bool _isClosing = false;
};
