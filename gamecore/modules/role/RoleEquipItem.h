#pragma once
#include "gamecore/common/goods/GoodsItem.h"

class Label;

/// A slot for something worn: shows it, else what belongs there.
class RoleEquipItem : public GoodsItem {
public:
    RoleEquipItem(GoodsModel& slot, bool isOwn);

protected:
    void isTouchEnable() override;
    void createAndRemove() override;
    void clickedHandler() override;
    std::string getImgPath() const override { return isWorn() ? GoodsItem::getImgPath() : std::string(); }

private:
    bool isWorn() const { return getModel()->p_goods.id != 0; }
    void showCooling();
    bool isOwn_;
    Node *hint_ = nullptr, *ghost_ = nullptr, *get_ = nullptr, *cooling_ = nullptr;
};
