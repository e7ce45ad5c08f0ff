#include "gamecore/modules/bag/SelectgitView.h"

#include "gameconfig/box2.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/goods.h"

static constexpr int kColumns = 5;
static constexpr float kCell = 100, kGap = 10, kLine = 122;

namespace {
struct Entry {
    std::string name;
    int type, count;
};
/// What he took last out of each kind of box. Another role may be of another class.
struct Remembered {
    std::map<int, int> choices;
};
}  // namespace

static std::vector<Entry> entriesOf(const box2Row& b) {
    std::vector<Entry> entries;
    const auto add = [&](std::string_view name, int type, int count) {
        if (count > 0) entries.push_back({std::string(name), type, count});
    };
    add(b.Name1, b.goods1, b.num1), add(b.Name2, b.goods2, b.num2), add(b.Name3, b.goods3, b.num3);
    add(b.Name4, b.goods4, b.num4), add(b.Name5, b.goods5, b.num5), add(b.Name6, b.goods6, b.num6);
    add(b.Name7, b.goods7, b.num7), add(b.Name8, b.goods8, b.num8), add(b.Name9, b.goods9, b.num9);
    add(b.Name10, b.goods10, b.num10);
    return entries;
}

SelectgitView::SelectgitView(int64_t boxId, const box2Row& box) : id_(boxId), type_(box.boxId) {
    const auto entries = entriesOf(box);
    const int columns = std::min(kColumns, int(entries.size())),
              lines = (int(entries.size()) + kColumns - 1) / kColumns;
    const Size size{float(columns) * (kCell + kGap) - kGap + 100, float(lines) * (kCell + kGap) - kGap + 210};
    setContentSize(size);
    setAnchorPoint({0.5f, 0.5f});
    addChild(std::make_unique<ScreenCover>(), -3);
    addChild(ui::new9Spr("#common/panel2.png", size), getBox().center(), -2);
    addChild(ui::newCaption("选择物品", 28), {size.width / 2, size.height - 26});
    addChild(ui::newCloseButton(), {size.width - 22, size.height - 24}, 3)->onClick([this] {
        onCloseClickedHandler();
    });
    addChild(ui::new9Spr("#common/smalltitlebg.png", {size.width - 40, 36}), {size.width / 2, size.height - 72}, -1);
    addChild(ui::newLabel(std::string(box.boxName), {.size = 24, .stroke = 1}), {size.width / 2, size.height - 72});
    for (size_t i = 0; i < entries.size(); ++i) {
        const int line = int(i) / kColumns, inLine = std::min(kColumns, int(entries.size()) - line * kColumns);
        const Vec2 at{size.width / 2 + (kCell + kGap) * (float(int(i) % kColumns) - float(inLine - 1) / 2),
                      size.height - 144 - kLine * float(line)};
        const int index = int(i) + 1;
        const p_goods goods{.typeid_ = entries[i].type, .num = entries[i].count};
        auto* item = addChild(make<GoodsItem>(goods, GoodsItem::Options{.clickEnable = true, .isShowNum = true}), at);
        item->setName("entry" + std::to_string(index));
        item->setClickCallback([this, index](GoodsModel&) { choose(index); });
        Label* name = addChild(ui::newLabel(entries[i].name, {.size = 17, .color = ui::color::plain}),
                               at - Vec2{0, GoodsItem::kSize / 2 + 16});
        name->setScale(std::min(1.f, (kCell + kGap - 4) / std::max(1.f, name->getContentSize().width)));
        entries_.push_back(item);
    }
    take_ = addChild(ui::newRedButton("确认选择"), {size.width / 2, 38});
    take_->setGrey(true);
    take_->onClick([this] { take(); });
    const auto& choices = ofRole<Remembered>().choices;
    if (const auto last = choices.find(type_); last != choices.end()) choose(last->second);
}

void SelectgitView::onEnter() {
    BaseLayer::onEnter();
    bindCloseKey();
    ui::popIn(*this);
}

void SelectgitView::choose(int index) {
    if (index < 1 || index > int(entries_.size())) return;
    if (chosen_) entries_[size_t(chosen_) - 1]->removeSelectEff();
    chosen_ = index;
    entries_[size_t(chosen_) - 1]->addSelectEff();
    take_->setGrey(false);
}

void SelectgitView::take() {
    if (!chosen_) return NotifyOnScreen::add("请选择物品");
    ProtoManager::send(m_item_use_box_tos{.goods_id = id_, .index = chosen_});
    ofRole<Remembered>().choices[type_] = chosen_;
    onCloseClickedHandler();
}

void SelectgitView::onCloseClickedHandler() {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECTGIT_VIEW, ItemWindow{kClose});
}

void SelectgitView::openClose(const ItemWindow& how) {
    static Ref<SelectgitView> shown;
    if (how.close) {
        if (shown) shown->removeSelf();
        return;
    }
    const auto* box = gameconfig::box2[how.typeid_];
    if (shown || !box) return;
    Node* layer = LayerManager().topLayer;
    shown = layer->addChild(make<SelectgitView>(how.id, *box), layer->fromScreen(VisibleRect::center()), 100);
}
