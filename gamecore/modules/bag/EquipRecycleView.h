#pragma once
#include <functional>

#include "gamecore/modules/bag/Recycling.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class HtmlLabel;
class UIButton;
struct RecycledGoods;

/// Turns surplus equipment into experience: by class and band, or all at once.
class EquipRecycleView : public BasePanel {
public:
    EquipRecycleView();
    void onEnter() override;
    void onExit() override;

private:
    void refresh() override;
    void addFurnace();
    void addBands();
    void chooseBand(int category, int level, int band, const std::string& name);
    void offer(const RecycleList& list, const std::string& band, bool isShareUsed = false);
    void recycled(const RecycledGoods& gained);

    struct Band {
        UIButton* button;
        int category, level, band;
        std::string name;
    };
    Layout layout_;
    std::vector<Band> bands_;
    HtmlLabel* totals_ = nullptr;
    bool isStoreFull_ = false;  // the last pieces brought no experience
    UIButton *advanced_ = nullptr, *ofRole_ = nullptr;
};

/// What a choice would bring, before it goes.
class RecyleCanGetExpView : public BasePanel {
public:
    RecyleCanGetExpView(const RecycleList& list, const std::string& band);
};
