/*
 * Declares the panel in which a soul is picked from the list and composed when its materials
 * suffice.
 */
#pragma once
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// A god soul is made of four kinds of material.
class ShenhunComposeView : public BasePanel {
public:
    ShenhunComposeView();
    void onEnter() override;

protected:
    void refresh() override;

private:
    void compose();

    Layout layout_;
    std::vector<int> souls_;
    // Row of the list, counted from 1.
    int index_ = 1;
    // Set by refresh(), read by compose().
    bool isEnough_ = false;
    Node *page_ = nullptr, *recipe_ = nullptr;
    class TableView* list_ = nullptr;
    class SoulAttributes* gains_ = nullptr;
    class CostLine* cost_ = nullptr;
    class UIButton* compose_ = nullptr;
};
