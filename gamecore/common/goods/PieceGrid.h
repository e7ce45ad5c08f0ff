#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"

class GoodsGrid;
class GoodsItem;
class GoodsModel;

/// A page with the pieces that something can be done with, four in a row. It follows bag and worn gear by itself; the
/// choice stays with its piece, whatever becomes of it, and ends when it is gone.
///     pieces = layout.add(this, make<PieceGrid>(PieceGrid::Options{.title = "魔印", .pieces = …, .show = …}), "pieces");
class PieceGrid : public BaseLayer {
public:
    /// What somebody who has nothing is shown: what could lie here, where it comes from, and the way there.
    struct Wanted {
        std::vector<int> goods{};  // up to four
        std::string land{};        // the goods are no pieces, but lead there: they hang over it, without locks
        std::string hint{};        // a second sentence
        int source = 0;            // the item that brings them, before it
        std::string way{};
        std::function<void()> go{};
    };
    struct Options {
        Size size{448, 450};
        std::string title;
        std::function<std::vector<GoodsModel*>()> pieces;
        std::function<void(GoodsModel*)> show;  // the chosen one, also when the list was made anew; nothing: none is
        std::function<void(GoodsModel&)> tap;   // instead of a choice
        std::function<bool(GoodsModel&)> isMarked;  // instead of the choice: what was taken out of it
        std::string empty;                          // said when there is nothing
        Wanted wanted{};                            // shown with it, in place of an empty bag
    };
    explicit PieceGrid(Options options);
    /// The same for pages that have no such grid; in half a page the things lie in a line.
    static Owned<Node> newWanted(const std::string& words, const Wanted& wanted, bool isHalf = false);
    static void setFaint(GoodsItem& item, bool faint);  // how things look that one could have
    void onEnter() override;

    GoodsModel* getChosen() const;
    void choose(int64_t id);  // 0: none
    void tap(int index);      // as a finger does, from 1
    void refresh() override;

private:
    void tapped(GoodsModel& piece);
    Options options_;
    GoodsGrid* grid_;
    Node* nothing_;
    std::vector<GoodsModel*> pieces_;
    int64_t chosen_ = 0;
};
