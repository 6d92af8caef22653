#pragma once

#include <vector>

#include "engine/values/Fields.h"
#include "puzzle/obstacles/books/BookData.h"
#include "puzzle/obstacles/boxes/DeliveryBoxData.h"
#include "puzzle/obstacles/boxes/IceBoxData.h"
#include "puzzle/obstacles/bunnies/BushBunnyData.h"
#include "puzzle/obstacles/popcorn/PopcornMachineData.h"
#include "puzzle/obstacles/toasters/ToasterData.h"

// What the stage has to say about blocks for which a type is not enough: what a box holds, where a toaster throws.
struct MissionObjectData {
    BushBunnyData bushBunnyData;
    std::vector<PopcornMachineData> popcornMachineDatas;
    std::vector<DeliveryBoxData> deliveryBoxDatas;
    std::vector<ToasterData> toasterDatas;
    std::vector<BookData> bookDatas;
    std::vector<IceBoxData> iceBoxDatas;

    bool HasBunnyAt(int cell) const { return bushBunnyData.HasBunnyAt(cell); }
    bool HasBlockByType(int blockType) const;  // some box holds it

    // nullptr when there is none.
    const DeliveryBoxData* GetDeliveryBoxDataAt(int cell) const;
    const ToasterData* GetToasterDataAt(int cell) const;
    const BookData* GetBookDataAt(int cell) const;
    IceBoxData* GetIceBoxDataAt(int cell);
    const IceBoxData* GetIceBoxDataById(int id) const;

    void SetToasterData(ToasterData toaster);  // in the place of the one on its cell

    void Describe(Fields& field) {
        field("bush_bunny", bushBunnyData, Fields::UNLESS_EMPTY);
        field("popcorn_machine", popcornMachineDatas, Fields::UNLESS_EMPTY);
        field("delivery_box", deliveryBoxDatas, Fields::UNLESS_EMPTY);
        field("toaster", toasterDatas, Fields::UNLESS_EMPTY);
        field("book", bookDatas, Fields::UNLESS_EMPTY);
        field("ice_box", iceBoxDatas, Fields::UNLESS_EMPTY);
    }
};
