#pragma once

#include <string>

#include "core/QORBehaviour.h"

// Tells which of several projects a developer has open. It is only there while a map is edited.
class WhatProject : public QORBehaviour {
public:
    static constexpr float xSize_Toggle = 80, ySize = 25;
    static constexpr const char *key_OnOff = "whatProject_OnOff", *name_OnOff = "on/off";
    static constexpr const char *key_TopBottom = "whatProject_TopBottom", *name_TopBottom = "top/bottom";
    static constexpr const char *ProjectRegion = "GB/EU", *ProjectPlatform = "AOS";

    void Describe(Fields& field) override;

    std::string ProjectName;
    int ProjectPID = 0, ProjectPort = 0;

protected:
    void Start() override;
};
