#include "gamecore/modules/marriage/MarriageView.h"

#include "gamecore/modules/marriage/MarriageChildrenView.h"
#include "gamecore/modules/marriage/MarriageInfoView.h"

MarriageView::MarriageView() : BasePanel({.title = "结 婚"}) {
    const Rect inner = getInner();
    addChild(make<MarriageInfoView>(), {inner.x, inner.y});
    addChild(make<MarriageChildrenView>(), {inner.right() - MarriageChildrenView::kSize.width, inner.y});
}
