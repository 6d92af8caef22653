#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Label;

// After a lost stage: the heart that "Play" has cost breaks, and a friend has a word. It takes a good second and then
// calls on.
class LostHeart : public QORBehaviour {
public:
    static void Show(std::function<void()> onDone);

    void Describe(Fields& field) override;

protected:
    void Start() override;

private:
    static constexpr int LINES = 4;
    static constexpr double SECONDS = 1.3;

    Ref<Label> TXT_line;
    std::function<void()> _onDone;
};
