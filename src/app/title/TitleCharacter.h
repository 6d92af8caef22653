#pragma once

#include "core/QORBehaviour.h"

class Skeleton;

// Somebody on the title, who answers a tap with a second motion.
class TitleCharacter : public QORBehaviour {
public:
    void ResetIdleMotion();
    void OnClick();

    void OnButtonEvent(Button&) override { OnClick(); }
    void Describe(Fields& field) override;

protected:
    void Start() override { ResetIdleMotion(); }

private:
    static constexpr const char *IDLE_1 = "idle1", *IDLE_2 = "idle2";

    Ref<Skeleton> _animation;
};
