#pragma once
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "proto/p_goods.h"

class TableView;
struct shop2Row;

/// A page of the traders' shop.
class RoleShopContentView : public BaseLayer {
public:
    static constexpr int kSold = 0;  // instead of a shop: what can be bought back
    struct Entry {
        p_goods goods;
        std::string name;
        int64_t price = 0;
        int currency = 1;
        const shop2Row* offer = nullptr;  // none: it is bought back
    };
    RoleShopContentView(int shop, Size room);
    void onEnter() override;

private:
    void refresh() override;
    void readEntries();
    void createTableview();
    void press(const Entry& entry);

    int shop_;
    std::vector<Entry> entries_;
    TableView* list_ = nullptr;
};
