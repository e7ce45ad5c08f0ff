/*
 * Declares the page that shows a single board, whose kind is fixed by the key given at
 * construction.
 */
#pragma once
#include "gamecore/modules/ranking/Podium.h"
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
    template <class Row>
    void showRows(const std::vector<Row>& rows, int Row::*place,
                  const std::function<Podium::Victor(const Row&)>& victor);
    void showStanding(int place, const std::string& caption, const std::string& value);
    bool isOfFlags() const;
    bool isOfServer() const;

    Layout layout_;
    int key_;
    Podium* podium_ = nullptr;
    // The row type behind table_ follows from key_. none_ is set only while an empty cross-server
    // board shows its hint.
    Node *table_ = nullptr, *none_ = nullptr;
    class MultiLabel *mine_ = nullptr, *other_ = nullptr;
    // claim_ is null except on server boards, merit_ except on KEY_CS1V1_TOTAL.
    class UIButton *claim_ = nullptr, *merit_ = nullptr;
};
