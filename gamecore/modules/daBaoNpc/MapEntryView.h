#pragma once
#include "gamecore/ui/BasePanel.h"

class Label;
class MultiLabel;
class UIButton;

/// The way to an open map where one hunts or rests: what it asks, what it costs, what falls there. Seven townspeople
/// show one; a row of the table in the source says how they differ.
class MapEntryView : public BasePanel {
public:
    struct Kind;
    void onEnter() override;

protected:
    explicit MapEntryView(const Kind& kind);

private:
    void refresh() override;  // the price, while the bag changes
    void addButtons();
    void enter(int mapId);
    void buyPass();
    bool hasPass() const;

    const Kind& kind_;
    const int mapId_;
    int pass_ = 0, passes_ = 0;  // the item that opens the way, and how many
    MultiLabel *cost_, *condition_;
    Label *members_ = nullptr, *others_ = nullptr;  // "VIP1专享", and how many rest there
    UIButton* enter_;
};

struct AnQuanGuaJiFBView : MapEntryView {  // resting in peace, also for members
    AnQuanGuaJiFBView();
};
struct NewPlayerDaBaoFBView : MapEntryView {
    NewPlayerDaBaoFBView();
};
struct VipDaBaoFBView : MapEntryView {
    VipDaBaoFBView();
};
struct YueKaFBView : MapEntryView {
    YueKaFBView();
};
struct ZhuanShengFBView : MapEntryView {  // the temple of those who were born again
    ZhuanShengFBView();
};
struct XuKongHaiYuFBView : MapEntryView {  // the caves of fear, one for each rebirth
    XuKongHaiYuFBView();
};
struct JinJieBossView : MapEntryView {
    JinJieBossView();
};
struct ShenDianView : MapEntryView {  // the dark temples, one for each rebirth from the fifth on
    ShenDianView();
};
