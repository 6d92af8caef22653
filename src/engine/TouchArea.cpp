#include "engine/TouchArea.h"

#include "engine/ComponentClasses.h"

static const bool touchAreaEntered = ComponentClasses::Add<TouchArea>("TouchArea");
