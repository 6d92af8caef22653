#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Skeleton;

// A character that cheers for a combo, with a word and a speech bubble.
class ComboCharacterEffect : public QORBehaviour {
public:
    void Show(std::function<void()> onShown = {});  // until the character or the word has come to its end
    void Hide();
    void Clear();

    void Describe(Fields& field) override;

private:
    static constexpr const char* LABEL_NAME_SHOW = "start1";

    void OnShown();

    Ref<Skeleton> _skeleton, _textSkeleton, _bubbleSkeleton;
    std::function<void()> _callback;
};
