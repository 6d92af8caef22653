#pragma once

#include <string>
#include <string_view>

#include "core/QORBehaviour.h"

class Button;

// Lets a button of the bars close the WorldMapTutorial that points at it. A button may have several.
class WorldMapTutorialButtonTrigger : public QORBehaviour {
public:
    static bool Exists(std::string_view triggerKey);  // on a button that is switched on

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    Ref<Button> _targetButton;
    std::string _triggerKey;
};
