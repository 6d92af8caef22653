#pragma once

#include <functional>
#include <string>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Label;
class Skeleton;
class SpriteRenderer;

// Ferrow brings more turns: his mate announces them, he holds them up, and they fly to the counter.
class InGameItemFerrow : public QORBehaviour {
public:
    void Play(int count, std::function<void()> onAdded);  // hides itself at the end
    static std::string GetSkinName(int count);

    void Describe(Fields& field) override;

private:
    static constexpr float MATE_TIME = 0.8f, FERROW_TIME = 0.9f;                  // seconds until the next one acts
    static constexpr float FADE_TIME = 0.2f, FLIGHT_TIME = 0.3f, BURST_TIME = 1;  // seconds

    Routine Co_Play(int count, std::function<void()> onAdded);
    static void Enter(Skeleton& figure, int count);

    Ref<Skeleton> _spineFerrow, _spineOmbrel;  // all parts are off, and in their places, in the template
    Ref<SpriteRenderer> _plusTurnImage;
    Ref<GameObject> _particles;
    Ref<Label> _txtCount;
};
