#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class Image;

// Shows its logos one after another, and then destroys its own object.
class LogoController : public QORBehaviour {
public:
    void Describe(Fields& field) override;

protected:
    void Start() override;

private:
    static constexpr double SECONDS_A_LOGO = 1;

    Routine Co_Update();

    std::vector<Ref<Image>> _logos;
};
