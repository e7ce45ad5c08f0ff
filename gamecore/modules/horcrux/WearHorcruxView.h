#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

struct hunqiHoleRow;
class GoodsItem;

/// Eight holes around the trigrams: what is worn in them, and what the next one asks for.
class WearHorcruxView : public BaseLayer {
public:
    explicit WearHorcruxView(Size room);
    void onEnter() override;
    void onExit() override;

private:
    void refresh() override;
    Vec2 placeOf(const std::string& part) const;
    void addHole(const hunqiHoleRow& hole);
    void showOpening();
    void guide();
    static void press(const hunqiHoleRow& hole);
    static void askToOpen(const hunqiHoleRow& hole);

    Layout layout_;
    Node* shelf_ = nullptr;
    Node* circle_ = nullptr;
    Node* ring_ = nullptr;  // the holes as they are now
    Node* opening_ = nullptr;
    bool wasGuided_ = false;
};
