/*
 * Answers questions about special blocks from plain lists, by cell, by id or by the block type
 * inside a box. The pointers it returns lead into those lists, so they hold only until the list
 * changes.
 */
#include "puzzle/stage/MissionObjectData.h"

#include "puzzle/stage/StageLists.h"

bool MissionObjectData::HasBlockByType(int blockType) const {
    const auto holdsIt = [blockType](const auto& box) { return box.HasType(blockType); };
    return StageLists::FindFirst(deliveryBoxDatas, holdsIt) || StageLists::FindFirst(iceBoxDatas, holdsIt);
}

const DeliveryBoxData* MissionObjectData::GetDeliveryBoxDataAt(int cell) const {
    return StageLists::FindAt(deliveryBoxDatas, cell);
}
const ToasterData* MissionObjectData::GetToasterDataAt(int cell) const {
    return StageLists::FindAt(toasterDatas, cell);
}
const BookData* MissionObjectData::GetBookDataAt(int cell) const { return StageLists::FindAt(bookDatas, cell); }
IceBoxData* MissionObjectData::GetIceBoxDataAt(int cell) { return StageLists::FindAt(iceBoxDatas, cell); }

const IceBoxData* MissionObjectData::GetIceBoxDataById(int id) const {
    return StageLists::FindFirst(iceBoxDatas, [id](const IceBoxData& box) { return box.id == id; });
}

void MissionObjectData::SetToasterData(ToasterData toaster) {
    // Overwrites the entry on this cell, so that the list gets no second toaster there and keeps
    // its order.
    if (ToasterData* known = StageLists::FindAt(toasterDatas, toaster.index)) *known = std::move(toaster);
    else toasterDatas.push_back(std::move(toaster));
}
