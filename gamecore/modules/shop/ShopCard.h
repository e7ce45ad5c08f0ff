#pragma once
#include <string>

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/ui/Layout.h"

class Label;

/// A thing to buy: its cell and its name in the colour of its quality. What it costs is up to the page.
class ShopCard : public Node {
public:
    GoodsItem* getIcon() const { return icon_; }

protected:
    struct Options {
        Size size;
        float nameSize = 19;
        bool nameCentered = false;
        GoodsItem::Options icon;
    };
    /// Places the elements `back`, `icon` and `name`.
    ShopCard(Layout& layout, Options options);
    void showGoods(const p_goods& goods, const std::string& name);

private:
    GoodsItem* icon_;
    Label* name_;
    float room_;  // for the name
};
