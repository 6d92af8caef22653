#include "ui/QORHorizontalTableViewCell.h"

#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(QORHorizontalTableViewCell);

void QORHorizontalTableViewCell::ResetAnchor() {
    RectTransform& rect = rectTransfrom();
    rect.SetAnchors({0, rect.AnchorMin().y}, {0, rect.AnchorMax().y});
    rect.SetPivot({0.5f, 0.5f});
}
