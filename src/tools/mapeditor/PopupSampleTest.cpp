/*
 * Registers the popup as a component; all its behaviour comes from QorPopup.
 */
#include "tools/mapeditor/PopupSampleTest.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupSampleTest);
