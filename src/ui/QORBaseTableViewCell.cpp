#include "ui/QORBaseTableViewCell.h"

#include "engine/interface/RectTransform.h"
#include "locale/FontChanger.h"

void QORBaseTableViewCell::Awake() {
    ResetAnchor();
    Initialze();
    AddComponent<FontChanger>();
}

RectTransform& QORBaseTableViewCell::rectTransfrom() const { return *gameObject->GetComponent<RectTransform>(); }
float QORBaseTableViewCell::width() const { return rectTransfrom().Size().x * transform->LocalScale().x; }
float QORBaseTableViewCell::height() const { return rectTransfrom().Size().y * transform->LocalScale().y; }
