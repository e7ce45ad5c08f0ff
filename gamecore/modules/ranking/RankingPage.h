#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

/// One leaderboard, the own standing below it and what it brings.
class RankingPage : public BaseLayer {
public:
    RankingPage(Size room, int key);
    void onEnter() override;

private:
    void addTable(Size room);
    void addButtons();
    void showBoard();
    void showCross();
    void showFlags();  // of the guilds' war
    void showStanding(int place, const std::string& caption, const std::string& value);
    bool isOfFlags() const;
    bool isOfServer() const;

    Layout layout_;
    int key_;
    Node *table_ = nullptr, *none_ = nullptr;
    class MultiLabel *mine_ = nullptr, *other_ = nullptr;
    class UIButton *claim_ = nullptr, *merit_ = nullptr;
};
