#pragma once
#include "gamecore/ui/BaseLayer.h"

class Label;
class PageTableview;

/// The chapters of the war of the gods, one on each page.
class ZhuShenZhanView : public BaseLayer {
public:
    explicit ZhuShenZhanView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    PageTableview* pages_;
    Label* pause_;
};
