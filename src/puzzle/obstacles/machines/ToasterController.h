#pragma once

// The toasters of a stage and the bread that they throw.
// Not built: toasters
class ToasterController {
public:
    void Init() {}
    void Clear() {}
};
