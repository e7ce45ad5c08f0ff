/*
 * Asks for confirmation before a piece loses its levels, showing the plain piece and the material
 * that comes back. One show takes a ready Refund, so any caller can supply its own action; the
 * other builds a Refund from a graded piece and passes it on.
 */
#include "gamecore/modules/forge/RestoreDialog.h"

#include <algorithm>
#include <numeric>

#include "gameconfig/equipTipin.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/modules/forge/ForgeController.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

namespace {

/// Above its window, which waits for the answer.
class RestoreView : public BasePanel {
public:
    explicit RestoreView(RestoreDialog::Refund refund)
        : BasePanel({.style = 2, .size = {420, 320}, .title = "还原装备可获得", .isQuestion = true}) {
        const Rect inner = getInner();
        const Vec2 middle = inner.center();
        addChild(make<GoodsItem>(refund.plain, GoodsItem::Options{.clickEnable = true}),
                 {middle.x - 60, inner.top() - 60});
        addChild(ui::newGoodsItem(refund.material, refund.count), {middle.x + 60, inner.top() - 60});
        // The material may have no row in the table; the text then shows the count without a name.
        const auto* material = gameconfig::itemVO[refund.material];
        addChild(
            make<MultiLabel>(MultiLabel::Parts{
                {"100%", ui::color::yellow},
                {"返还", ui::color::white},
                {std::string(material ? material->name : "") + "×" + std::to_string(refund.count), ui::color::green},
                {"，确认还原？", ui::color::white}}),
            {middle.x, inner.top() - 136})
            ->setAnchorPoint({0.5f, 0.5f});
        addChild(ui::newCommonButton("取 消"), {middle.x - 88, inner.y + 44})->onClick([this] { close(); });
        UIButton* yes = addChild(ui::newRedButton("确 认"), {middle.x + 88, inner.y + 44});
        yes->setName("confirm");
        // restore runs before close, while the view that owns this callback and the function in it
        // is still on the stack.
        yes->onClick([this, restore = std::move(refund.restore)] {
            restore();
            close();
        });
    }

private:
    void close() { PanelManager::popView(this); }
};

}  // namespace

int RestoreDialog::spent(const std::vector<int32_t>& costs, int level) {
    // Adds up the first level entries: costs of {2, 3, 5} give 5 at level 2. The clamp makes a
    // negative level 0 and a level of 9 the full 10, so the end iterator stays inside the vector.
    return std::accumulate(costs.begin(), costs.begin() + std::clamp<long>(level, 0, long(costs.size())), 0);
}
void RestoreDialog::show(Refund refund) {
    // While one such view is open a further call is dropped, and the open one keeps its own
    // refund.
    if (!PanelManager::getView<RestoreView>()) PanelManager::push(make<RestoreView>(std::move(refund)));
}
void RestoreDialog::show(const GoodsModel& graded) {
    const auto* row = gameconfig::equipTipin[graded.p_goods.typeid_];
    if (!row) return;
    p_goods plain = graded.p_goods;
    // Reads the grade and sets it to 0 in one step, on the copy; the piece passed in keeps its
    // level.
    const int grade = std::exchange(plain.tipin_level, 0);
    show({.plain = plain, .material = row->cost_id, .count = spent(row->num, grade), .restore = [id = plain.id] {
              ForgeController::sendTiPinRestore(id);
          }});
}
