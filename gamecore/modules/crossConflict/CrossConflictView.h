#pragma once
#include "gamecore/ui/BaseLayer.h"

/// The page of the guilds' war: who has got how far, and how one takes part; its ranks and rewards in their place.
class CrossConflictView : public BaseLayer {
public:
    explicit CrossConflictView(Size room);
    void onEnter() override;
    void showEnterView();
    void showRankView();

private:
    void refresh() override;
    void addBracket();
    void addChampion(Vec2 at, Size size);
    Node *content_ = nullptr, *bracket_ = nullptr;
    class UIButton* ranks_ = nullptr;
};
