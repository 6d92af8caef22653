#pragma once

#include <memory>

#include "engine/values/DateTime.h"
#include "events/shared/NextStage.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;
class RectTransform;
class Skeleton;
namespace ServerStatics {
struct PermanentEvent;
}

// Quillon introduces his errands, and leads to the next stage. It opens once in each round, and from his bookmark
// without the way on.
class PopupQuillon : public QorPopup {
public:
    static constexpr const char* HIDE_START_BUTTON = "HIDE_START_BUTTON";

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    enum class E_PHASE { playing, end };
    static constexpr float CONTENT_ALONE = -20;  // its height without the button below
    static constexpr const char* MUSIC = "UI_Nooklingsquillon_Popup_Helpstart";

    Routine Co_Timer();
    void ChangePhase(E_PHASE phase);
    void IntroAnimation();

    Ref<Button> BTN_close, BTN_start;
    Ref<Label> TXT_start, TXT_time;
    Ref<RectTransform> RT_content;
    Ref<Skeleton> leftSpine, rightSpine;  // Quillon, and his lamp
    std::shared_ptr<ServerStatics::PermanentEvent> e;
    NextStage _nextStage;
};
