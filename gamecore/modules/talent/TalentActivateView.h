#pragma once
#include <map>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class Label;
class MultiLabel;
class UIButton;
struct talent_skillRow;

/// The talents of the own class in nine columns; one leads to its neighbours in the next.
class TalentActivateView : public BaseLayer {
public:
    explicit TalentActivateView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void addTiles();
    void addDetail();
    void showDetail();
    void activate();
    void askReset();
    void showSum();

    Layout layout_;
    struct Tile {
        const talent_skillRow* row;
        UIButton* button;
        Node* icon;
        Label* name;
    };
    std::map<int, Tile> tiles_;
    int chosen_ = 0;
    size_t known_ = 0;  // talents, when the choice was made
    Node *tree_, *lines_ = nullptr, *frame_;
    class Sprite* icon_;
    Label *name_, *power_, *effect_;
    MultiLabel* cost_;
    UIButton* activate_;
};
