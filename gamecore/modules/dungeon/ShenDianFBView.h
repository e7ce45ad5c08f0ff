/*
 * Keeps pointers to the nodes the constructor builds, so that later news rewrites them in place
 * instead of building the window anew.
 */
#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class HtmlLabel;
class Label;
class MultiLabel;
struct shendianRow;

/// The twelve temples: three difficulties to begin, and who was the fastest today.
class ShenDianFBView : public BasePanel {
public:
    ShenDianFBView();
    void onEnter() override;

private:
    struct Difficulty {
        const shendianRow* floor;  // the first
        Node* column;
        Node *guardian, *lock = nullptr;
        HtmlLabel* cost;
        MultiLabel* left;
        UIButton* enter;
        Label* locked;
    };
    struct Place {
        Label *name, *time;
    };
    void addDifficulty(int number, Node* page);
    void addRanking(Node* page);
    void refresh() override;
    void showRanking();
    void enter(const shendianRow& floor);

    Layout layout_{"ShenDianFBView"};
    // In order of difficulty: refresh pairs index i with entry i of the server's fighted_list.
    std::vector<Difficulty> difficulties_;
    // In order of rank, index 0 being the first place.
    std::vector<Place> places_;
};
