#pragma once
#include "gamecore/modules/miJingShiLian/MiJingShiLianModel.h"
#include "gamecore/ui/BasePanel.h"

/// The way into the trial of the secret realm, or into the battle of honour.
class MiJingShiLianView : public BasePanel {
public:
    explicit MiJingShiLianView(const OpenClose& how);
    void onEnter() override;
    void showIndex(int style) override;

private:
    void enter() const;
    const MiJingShiLianModel::Contest* contest_ = nullptr;
    Node* page_ = nullptr;
};

/// Points in the trial as they are now; and how it ended.
class SeeMjslRankView : public BasePanel {
public:
    SeeMjslRankView();
};
class MjslRankView : public BasePanel {
public:
    MjslRankView();
    void onEnter() override;

private:
    void refresh() override;
    class FinalRanks* table_;
};
