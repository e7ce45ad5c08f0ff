#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GrowthStep;
class Label;
class Stage;
class TableView;
struct shenshouRow;

/// The beasts one below the other; the chosen one, what their common level gives, and his saddle.
class ShenShouView : public BasePanel {
public:
    ShenShouView();
    void onEnter() override;

private:
    void refresh() override;
    void showBeast();
    void ride();
    const shenshouRow& getBeast() const;

    Layout layout_;
    TableView* list_;
    Stage* stage_;
    Label *name_, *hint_;
    GrowthStep* step_;
    int shown_ = 0, followed_ = 0;  // the picture on the stage; the beast that the level has come to
};
