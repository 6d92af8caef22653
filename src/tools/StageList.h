#pragma once

#include "core/QORBehaviour.h"

// All stages in one list; a tap starts one. It stands where the world map will be.
class StageList : public QORBehaviour {
public:
    void Describe(Fields& field) override;
    void OnButtonEvent(Button& button) override;

protected:
    void Start() override;

private:
    void DownloadContent();
    void ShowStages();
    void AddButton(const std::string& id);

    Ref<Transform> _content;
};
