#include "gamecore/modules/forge/RestoreDialog.h"

#include <algorithm>
#include <numeric>

#include "gameconfig/equipTipin.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/bag/GoodsModel.h"
#include "gamecore/modules/forge/ForgeController.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

namespace {

/// Above its window, which waits for the answer.
class TiPinRestoreView : public BasePanel {
public:
    explicit TiPinRestoreView(const GoodsModel& piece)
        : BasePanel({.style = 2, .size = {420, 320}, .title = "还原装备可获得"}), id_(piece.p_goods.id) {
        const Rect inner = getInner();
        const Vec2 middle = inner.center();
        const auto* row = gameconfig::equipTipin[piece.p_goods.typeid_];
        if (!row) return;
        const size_t grade = std::min(size_t(piece.p_goods.tipin_level), row->num.size());
        const int refund = std::accumulate(row->num.begin(), row->num.begin() + long(grade), 0);
        p_goods plain = piece.p_goods;
        plain.tipin_level = 0;
        addChild(make<GoodsItem>(plain, GoodsItem::Options{.clickEnable = true}), {middle.x - 60, inner.top() - 60});
        addChild(ui::newGoodsItem(row->cost_id, refund), {middle.x + 60, inner.top() - 60});
        const auto* material = gameconfig::itemVO[row->cost_id];
        addChild(make<MultiLabel>(MultiLabel::Parts{
                     {"100%", ui::color::yellow},
                     {"返还", ui::color::white},
                     {std::string(material ? material->name : "") + "×" + std::to_string(refund), ui::color::green},
                     {"，确认还原？", ui::color::white}}),
                 {middle.x, inner.top() - 136})
            ->setAnchorPoint({0.5f, 0.5f});
        addChild(ui::newCommonButton("取 消"), {middle.x - 88, inner.y + 44})->onClick([this] { close(); });
        UIButton* yes = addChild(ui::newRedButton("确 认"), {middle.x + 88, inner.y + 44});
        yes->setName("confirm");
        yes->onClick([this] {
            ForgeController::sendTiPinRestore(id_);
            close();
        });
    }

private:
    void close() { PanelManager::popView(this); }
    int64_t id_;
};

}  // namespace

void RestoreDialog::show(const GoodsModel& piece) {
    if (!PanelManager::getView<TiPinRestoreView>()) PanelManager::push(make<TiPinRestoreView>(piece));
}
