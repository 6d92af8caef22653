#pragma once

#include <optional>
#include <string>

#include "core/QORBehaviour.h"

class Label;

// Picks a map file, remembers it for the map tools, and starts the game anew.
class TiledLoadDataUI : public QORBehaviour {
public:
    static std::string filePath();  // of the file that remembers
    static std::optional<std::string> savedFilePath();
    void OnLoad();

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    void Remember(const std::string& path);

    Ref<Label> pathField;
    Ref<Button> load;
};
