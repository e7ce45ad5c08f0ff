#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class HonouredFigure;
class Label;

/// Before a statue: that of the city's lord, or of a champion. One worships, looks, and the lord's people are paid.
class CastellanView : public BasePanel {
public:
    explicit CastellanView(const OpenClose& asked);
    void onEnter() override;

private:
    void refresh() override;
    UIButton* addGift(const std::string& text, const std::string& name);
    void addLordsDeeds();
    void addChampionsDeeds();
    void addPrizes();
    void worship();

    Layout layout_{"CastellanView"};
    int figure_;  // WarOfCityModel::Figure
    HonouredFigure* statue_;
    Label *name_, *left_;
    UIButton *worship_, *spoils_ = nullptr, *salary_ = nullptr;
};
