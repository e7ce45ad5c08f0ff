#pragma once
#include <string>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"
#include "proto/p_goods.h"

class UIButton;

/// A pile that changes its owner whole: what it is, how many, and two buttons. What it costs stands between them.
class StallGoodsView : public BasePanel {
protected:
    struct Words {
        std::string title, facts;  // behind the number of goods
        const char *hint, *other, *main;
        bool isForSale = true;  // named as what changes hands is; else as everywhere
    };
    StallGoodsView(const p_goods& goods, const Words& words);
    void setNum(int64_t num);

    Layout layout_;
    UIButton *other_, *main_;

private:
    class Label* num_;
    std::string facts_;
};
