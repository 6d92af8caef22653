#include "engine/interface/TouchArea.h"

#include "engine/objects/ComponentClasses.h"

static const bool touchAreaEntered = ComponentClasses::Add<TouchArea>("TouchArea");
