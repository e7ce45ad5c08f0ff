#pragma once
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

struct composeRow;

/// Recipes under their titles; the chosen one with what it takes for as many pieces as are wanted.
class CastingView : public BaseLayer {
public:
    struct Note {
        std::string text;
        Color color;
    };
    struct Options {
        std::vector<std::string> titles = getTitles();
        int most = 99;              // pieces at once
        bool asksForGold = false;   // before any is spent
        bool onlyPossible = false;  // no number that the bag has no material for
        std::string needs = "需要材料", price = "所需消耗：";
        std::function<Note(const composeRow&)> note;             // at the right of each recipe
        std::function<std::string(const composeRow&)> question;  // asked before it is made; empty: nothing
        std::string questionTag;
        std::function<Owned<Node>(const composeRow&)> way;  // to its material
    };
    explicit CastingView(Size room) : CastingView(room, Options{}) {}
    CastingView(Size room, Options options);
    void onEnter() override;

    static std::vector<std::string> getTitles();  // of the forge, that this class can use
    static std::vector<std::string> getTitles(int firstSort, int lastSort);
    static std::vector<const composeRow*> getRecipes(const std::string& title);
    static int64_t countPossible(const composeRow& recipe);  // with what is in the bag; money aside

protected:
    void refresh() override;

private:
    int firstPossible() const;
    void showFrom(const Node& line);  // it stands at the top of the menu
    void showRecipe(int itemType);
    Owned<Node> newEntry(int item);
    void showNote(Node& entry, const composeRow& recipe) const;
    void select(int item);
    bool isAvailable(int64_t pieces) const;
    void compose();
    void showCosts();

    Layout layout_;
    Options options_;
    std::vector<const composeRow*> recipes_;  // of the open title
    int chosen_ = 0;
    class FoldingMenu* menu_ = nullptr;
    Node *detail_ = nullptr, *costs_ = nullptr, *way_ = nullptr;
    class GoodsItem* product_ = nullptr;
    class Label *name_ = nullptr, *bound_ = nullptr;
    class DigitLabel* power_ = nullptr;
    Node* powerName_ = nullptr;
    class UIButton* make_ = nullptr;
    class NumberSelect* number_ = nullptr;
};
