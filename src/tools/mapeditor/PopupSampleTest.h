#pragma once

#include "ui/popup/QorPopup.h"

// An empty popup, for trying out how popups open, stack and close.
class PopupSampleTest : public QorPopup {};
