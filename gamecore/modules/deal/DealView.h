#pragma once
#include <optional>
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class EditBox;
class GoodsGrid;
class GoodsModel;
class Label;
class TableView;

/// Both offers of a trade, one over the other, beside what the player could offer.
class DealView : public BasePanel {
public:
    DealView();
    void onEnter() override;

private:
    struct Side {
        TableView* strip;
        Label* state;
        Node *back, *veil;  // darker once it is locked
    };
    Side addSide(const std::string& prefix, const std::string& title);
    void addPartner();
    void addOwn();
    void addBag();
    EditBox* addMoneyBox(const char* element);
    void refresh() override;
    void choose(GoodsModel& goods);
    void fly(GoodsModel& goods, int slot);
    void showOffered(GoodsModel& goods);
    std::optional<int64_t> amountIn(EditBox& box, const std::string& money, int64_t held);
    void lock();

    Layout layout_;
    Side partner_, own_;
    Label *partnerGold_, *partnerSilver_;
    EditBox *gold_, *silver_;
    Node* moneyCover_;
    GoodsGrid* bag_;
    Node *nothing_, *bagVeil_;
    class UIButton *lockBtn_, *sureBtn_;
    std::vector<GoodsModel*> tradable_;
    Ref<Node> flying_;
    bool isWrong_ = false;  // an amount was refused just now
};
