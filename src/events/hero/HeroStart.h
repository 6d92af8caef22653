#pragma once

#include <functional>
#include <vector>

#include "core/QORBehaviour.h"
#include "core/routines/CoroutineStarter.h"

class Image;
class RectTransform;

// The hero's gauge on the start button, in place of its caption. It moves from what the player saw the last time to
// what it holds now, and leaves when the race is over.
class HeroStart : public QORBehaviour {
public:
    void Init(std::function<void()> onCreate, std::function<void()> onDestroy);

    void Describe(Fields& field) override;

protected:
    void Start() override;
    void OnDestroy() override;

private:
    Routine Co_Start();
    Routine Co_Timer();
    void CreateGaugeLine(int count);
    float WidthFor(int gauge) const;

    Ref<Image> IMG_gauge_bg, IMG_gauge, IMG_gaugefx;
    Ref<RectTransform> RT_line;
    std::vector<Ref<GameObject>> gaugeLines;
    std::function<void()> onCreate, onDestroy;
    CoroutineStarter _start, _timer;
};
