#pragma once
#include <deque>
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "proto/p_goods.h"

class TableView;

/// A page of the traders' shop.
class RoleShopContentView : public BaseLayer {
public:
    static constexpr int kSold = 0;  // instead of a shop: what can be bought back
    struct Entry {
        p_goods goods;
        std::string name;
        int64_t price = 0;
        int currency = 1;
    };
    RoleShopContentView(int shop, Size room);
    void onEnter() override;

private:
    void readEntries();
    void createTableview();
    void press(const Entry& entry);
    void answered(bool succ);

    int shop_;
    std::vector<Entry> entries_;
    std::deque<int64_t> asked_;  // back; answers come in the same order
    TableView* list_ = nullptr;
};
