#pragma once
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

/// The jeweler takes gems back for gem score, which buys others.
class JewelerView : public BasePanel {
public:
    JewelerView();
    void onEnter() override;
    int64_t getExpectedScore() const;
    void toggle(int64_t gem);

protected:
    void refresh() override;

private:
    void tapEntry(int index, Vec2 at);
    std::vector<GoodsModel*> getChosen() const;  // in the order chosen; what left the bag is gone

    Layout layout_;
    std::vector<int64_t> chosen_;  // goods ids
    class TableView* entries_ = nullptr;
    class GoodsGrid* gems_ = nullptr;
    class MultiLabel *expected_ = nullptr, *owned_ = nullptr;
    Node* hint_ = nullptr;
    UIButton* recycle_ = nullptr;
    Ref<Node> menu_;
};
