#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class Template;

// Builds the title below its object, one template a frame. The program's first title begins with the maker's mark.
class TitleSceneLoader : public QORBehaviour {
public:
    void Describe(Fields& field) override;

protected:
    void Start() override;

private:
    Routine Co_Load(bool showsLogos);

    std::vector<Ref<Template>> _loadingObjectArray;
};
