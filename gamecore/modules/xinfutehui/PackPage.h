#pragma once
#include <vector>

#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class UIButton;
struct openServerGiftVORow;
struct shop2Row;

/// One kind of packs for newcomers: what the pack holds for the own class, its price and the button that buys it.
class PackPage : public BaseLayer {
public:
    PackPage(Size room, int group);
    static bool shows(int group);
    void onEnter() override;

protected:
    void refresh() override;

private:
    struct Kind;
    static const Kind* kindOf(int group);
    void addDays();
    void chooseDay(int day);
    void dressDay(size_t i);
    bool isBought(const openServerGiftVORow* pack) const;
    void showPack();
    void listInside(const std::vector<GameUtil::GiftGoods>& inside);
    void showFigure(const std::vector<int>& worn);
    void showStrength();
    void buy() const;
    const shop2Row* getOffer() const;

    Layout layout_;
    const Kind& kind_;
    const std::vector<const openServerGiftVORow*>& packs_;
    const openServerGiftVORow* pack_;
    Node* shown_ = nullptr;  // what changes with the pack
    std::vector<UIButton*> days_;
    UIButton* buy_;
};
