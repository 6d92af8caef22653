#include "ui/QORVerticalTableViewCell.h"

#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(QORVerticalTableViewCell);

void QORVerticalTableViewCell::ResetAnchor() {
    RectTransform& rect = rectTransfrom();
    rect.SetAnchors({rect.AnchorMin().x, 1}, {rect.AnchorMax().x, 1});
    rect.SetPivot({0.5f, 0.5f});
}
