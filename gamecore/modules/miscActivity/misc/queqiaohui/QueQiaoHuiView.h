#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Doll;
class GoodsItem;
class Label;
class Sprite;
class UIButton;

/// Prayers call the birds: from both banks of the river a bridge grows, and two who love each other come nearer.
class QueQiaoHuiView : public BasePanel {
public:
    QueQiaoHuiView();
    void onEnter() override;

private:
    void refresh() override;
    void addBridge();
    void addFigures();
    void addButtons();
    void pray(int how, double& last);
    void showWay(float part);
    void circle();
    void showHearts(bool isReached, bool isNews);
    Vec2 onWay(bool isRight, float way) const;

    Layout layout_;
    struct Bird {
        Sprite* shown;
        float way;  // from his bank to his place in the bridge
        Color light;
    };
    std::vector<Bird> birds_;
    std::vector<Sprite*> flock_;  // on their way to it
    float way_ = 0;               // so far the bridge reaches from both banks
    Doll *he_, *she_;
    Node* middleHearts_ = nullptr;
    Node* banner_ = nullptr;
    GoodsItem* prize_;
    UIButton *once_, *often_, *claim_;
    class CostLine *onceCosts_, *oftenCosts_;
    Label* progress_;
    class ProgressBar* bar_;
    int prayed_ = -1;  // as it was shown last
    double onceAt_ = -9, oftenAt_ = -9;
};
