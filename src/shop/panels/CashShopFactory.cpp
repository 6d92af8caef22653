#include "shop/panels/CashShopFactory.h"

#include "engine/templates/Template.h"
#include "shop/panels/PrefabCashShopBonusItem.h"
#include "shop/panels/PrefabCashShopLargePanel.h"
#include "shop/panels/PrefabCashShopSmallPanel.h"

Ref<PrefabCashShopLargePanel> CashShopFactory::GetLargePanel(Transform& parent) {
    return Take(_largePanels, "PrefabCashShopLargePanel", parent)->GetComponent<PrefabCashShopLargePanel>();
}

Ref<PrefabCashShopSmallPanel> CashShopFactory::GetSmallPanel(Transform& parent) {
    return Take(_smallPanels, "PrefabCashShopSmallPanel", parent)->GetComponent<PrefabCashShopSmallPanel>();
}

Ref<PrefabCashShopBonusItem> CashShopFactory::GetItem(Transform& parent) {
    return Take(_bonusItems, "PrefabCashShopBonusItem", parent)->GetComponent<PrefabCashShopBonusItem>();
}

void CashShopFactory::PushPanel(CashShopPanelBase& panel) {
    Keep(panel.Size() == CashShopPanelBase::ESize::LARGE ? _largePanels : _smallPanels, *panel.gameObject);
}

void CashShopFactory::PushBonusItem(PrefabCashShopBonusItem& item) { Keep(_bonusItems, *item.gameObject); }

Ref<GameObject> CashShopFactory::Take(Pool& pool, const char* templateName, Transform& parent) {
    if (pool.empty())
        return Template::Load(std::string("Prefabs/UI/Popup/WorldMap/Shop/CashShopV2/") + templateName)
            ->Instantiate(&parent);
    const auto object = pool.back();
    pool.pop_back();
    object->transform->SetParent(&parent, Transform::EKeep::LOCAL);
    object->SetActive(true);
    return object;
}

void CashShopFactory::Keep(Pool& pool, GameObject& object) {
    object.SetActive(false);
    object.transform->SetParent(_store.Get(), Transform::EKeep::LOCAL);
    pool.push_back(&object);
}
