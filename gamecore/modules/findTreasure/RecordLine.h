#pragma once
#include <string>

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

/// A line of a log over a thin rule: who, and what he got, also to look at. What is too long for it ends with dots.
class RecordLine : public Node {
public:
    enum class What { Words, Picture };
    explicit RecordLine(Size size, What what = What::Words, int lines = 1) : Node(size) {
        constexpr float kScale = 0.56f, kPicture = 54;
        const float left = what == What::Picture ? kPicture + 6 : 6, middle = size.height / 2;
        addChild(ui::new9Spr("#common/line.png", {size.width, 2}), {size.width / 2, 1});
        words_ = addChild(make<HtmlLabel>("", HtmlLabel::Options{.width = size.width - left - 6, .lines = lines}),
                          {left, middle});
        words_->setAnchorPoint({0, 0.5f});
        if (what == What::Picture)
            item_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .scale = kScale}),
                             {kPicture / 2, middle + 1});
    }
    void show(const std::string& markup, int typeId = 0) {
        words_->setString(markup);
        if (item_) item_->setGoods({.typeid_ = typeId, .num = 1});
    }

private:
    HtmlLabel* words_;
    GoodsItem* item_ = nullptr;
};
