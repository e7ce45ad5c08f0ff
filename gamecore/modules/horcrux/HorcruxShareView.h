#pragma once
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/ui/BasePanel.h"

class GoodsGrid;

/// What may be shared with the player who was chosen. Neither of the two loses anything.
class HorcruxShareView : public BasePanel {
public:
    explicit HorcruxShareView(const Somebody& who);
    void onEnter() override;

private:
    void refresh() override;
    void share(int type);
    void fit(bool isEmpty);

    int64_t role_;
    GoodsGrid* grid_;
    Node *page_, *nothing_, *hint_;
    bool hasCome_ = false;  // the answer
    int chosen_ = 0;
};
