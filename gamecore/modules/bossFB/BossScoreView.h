#pragma once
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/modules/bossFB/BossScoreModel.h"
#include "gamecore/ui/BaseLayer.h"

class Label;
class MultiLabel;
class PageTableview;
class UIButton;

/// The sky of the four beasts: beaten bosses light one star after another, and each makes the hero stronger.
class BossScoreView : public BaseLayer {
public:
    explicit BossScoreView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void fillPage(Node& page, int index);
    void addStar(Node& page, int star);
    void turned(int page);
    void press(int star);
    void turn(int by);
    void levelUp();
    void ask();

    int shownLevel_ = -1;
    Node *sky_, *info_;
    PageTableview* pages_;
    Ref<Node> tip_;                              // of one star
    AskOnce& ask_ = askOnceOf<BossScoreView>();  // a second tap would pay for the star after this one
    Label *beast_, *rank_;
    MultiLabel *attributes_[4], *costs_[4];
    UIButton *buyBtn_, *leftPageBtn_, *rightPageBtn_;
};
