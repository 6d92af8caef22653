#include "events/royale/PrefabDiradAdizuzCell.h"

#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PrefabDiradAdizuzCell);

std::string PrefabDiradAdizuzCell::PointText() const { return ProjectExtensions::Locale("ROYALE_SCORE_FORMAT"); }
