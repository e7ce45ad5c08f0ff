#pragma once
#include <array>

#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

/// Gems are set into equipment of the bag, and taken out of it.
class GemstoneView : public BaseLayer {
public:
    explicit GemstoneView(Size room);
    void onEnter() override;
    void choose(GoodsModel& equip);

    /// What a socket asks for: 0 nothing, a super-VIP level, or −1 when the piece has no such socket.
    static int getSocketLevel(int equip, int position);
    struct Total {
        std::string name;
        int value;
    };
    static std::vector<Total> getTotals(const p_goods& equip);

protected:
    void refresh() override;

private:
    struct Socket {
        class GoodsItem* item = nullptr;
        Node* lock = nullptr;
        class Label* text = nullptr;
    };
    GoodsModel* getChosen() const;
    void tapGem(GoodsModel& gem);
    void tapSocket(int position);
    void showSocket(int position, const GoodsModel* equip);

    Layout layout_;
    std::array<Socket, 4> sockets_;
    int64_t chosen_ = 0;  // goods id
    class GoodsItem* equip_ = nullptr;
    class Label *name_ = nullptr, *hint_ = nullptr;
    Node* totals_ = nullptr;
    class GoodsGrid *equips_ = nullptr, *gems_ = nullptr;
};
