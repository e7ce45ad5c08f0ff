#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

/// The strengthening of one piece passes to another one for the same place. No window has this page yet.
class InheritView : public BaseLayer {
public:
    explicit InheritView(Size room);
    void onEnter() override;
    void pick(GoodsModel& piece);

protected:
    void refresh() override;

private:
    void clear(bool sourceToo);
    void choose(GoodsModel* source, GoodsModel* target);

    Layout layout_;
    class UITabBar* tabs_ = nullptr;
    class PickGrid* grid_ = nullptr;
    GoodsModel *source_ = nullptr, *target_ = nullptr;
    class GoodsItem *from_ = nullptr, *to_ = nullptr, *preview_ = nullptr;
    class Label *fromName_ = nullptr, *toName_ = nullptr, *gain_ = nullptr;
    class CostLine* cost_ = nullptr;
    Node* empty_ = nullptr;
    class UIButton* inherit_ = nullptr;
    Scope watching_;  // the target, which the server changes
};
