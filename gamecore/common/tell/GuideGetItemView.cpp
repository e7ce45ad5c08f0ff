/*
 * Lists ways to get something, each with a sign, words and perhaps a button. Opening and closing
 * both go through one event, whose data reach openClose. The constructor divides a fixed height
 * among the ways, so more of them make lower rows rather than a taller panel.
 */
#include "gamecore/common/tell/GuideGetItemView.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/ui/ui.h"

static constexpr float kWanted = 96;  // above the ways, where they lead to one thing

// The close flag matters when a way's callback has already closed the panel: without it, this
// event would open an empty one.
static void close() {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUIDE_GET_ITEM_VIEW, GuideGetItems{{.close = true}, {}});
}

static const char* pictureOf(GuideGetItems::By by) {
    switch (by) {
        case GuideGetItems::By::Buying:
            return "#common/way_buy.png";
        case GuideGetItems::By::JoiningIn:
            return "#common/way_join.png";
        default:
            return "#common/way_fight.png";
    }
}

GuideGetItemView::GuideGetItemView(const GuideGetItems& how)
    : BasePanel({.style = 4,
                 .size = {610, 300 + (how.wanted ? kWanted : 0)},
                 .title = "#common/fontTips.png",
                 .bgImg = "#common/panel3.png"}) {
    // a few ways share the height: a single one fills it, its sign, words and button under each other
    constexpr float kFoot = 14, kRoom = 228, kGap = 6, kWide = 574;
    const auto& items = how.items;
    const bool isAlone = items.size() == 1;
    // Three ways get a share of 76 each, a height of 70 and a sign of 62; a single one gets 228,
    // 222 and the full 84. The maximum with 1 avoids dividing by zero when there are none.
    const float middle = getContentSize().width / 2, share = kRoom / float(std::max<size_t>(1, items.size())),
                high = share - kGap, face = std::min(84.f, high - 8), left = middle - kWide / 2 + 12;
    if (const auto* item = gameconfig::itemVO[how.wanted]) {
        constexpr float kBeside = 14;
        auto name = ui::newLabelViaGoodsColor(std::string(item->name), 26, item->color);
        // Icon, gap and name are centred as one group, so the start depends on the measured width
        // of the name.
        const float wide = GoodsItem::kSize + kBeside + name->getContentSize().width, from = middle - wide / 2,
                    row = kFoot + kRoom + kWanted / 2 - 2;
        addChild(ui::newGoodsItem(how.wanted), {from + GoodsItem::kSize / 2, row});
        addChild(std::move(name), {from + GoodsItem::kSize + kBeside, row})->setAnchorPoint({0, 0.5f});
    }
    // Starts half a share above the room, since the loop subtracts before it places: with three
    // ways y goes from 280 to 204, 128 and 52.
    float y = kFoot + kRoom + share / 2;
    for (const auto& way : items) {
        y -= share;
        addChild(ui::new9Spr("#common/celBg1_1.png", {kWide, high}), {middle, y}, -1);
        const Vec2 signAt = isAlone ? Vec2{middle, y + 56} : Vec2{left + face / 2, y},
                   wordsAt = isAlone ? Vec2{middle, y - 8} : Vec2{left + face + 14, y},
                   buttonAt = isAlone ? Vec2{middle, y - 66} : Vec2{520, y};
        addChild(ui::newSpr(pictureOf(way.by)), signAt)->setScale(face / 84);
        addChild(ui::newLabel(way.desc, {.size = isAlone ? 26.f : 22.f, .color = ui::color::def}), wordsAt)
            ->setAnchorPoint({isAlone ? 0.5f : 0, 0.5f});
        if (way.btnName.empty()) continue;
        UIButton* go = addChild(ui::newBlueButtonSmall(way.btnName, {112, std::min(48.f, high - 8)}), buttonAt);
        // The position in the vector gives names from go1 on; ways without a button still count.
        go->setName("go" + std::to_string(&way - items.data() + 1));
        // The callback is copied, so the button does not depend on `how` outliving the
        // constructor.
        go->onClick([fn = way.callback] {
            if (fn) fn();
            close();
        });
    }
}

void GuideGetItemView::onCloseClickedHandler() { close(); }

void GuideGetItemView::openClose(const GuideGetItems& how) {
    // A shown panel is closed even if the request brings other ways; these appear only when asked
    // for again.
    if (auto* shown = PanelManager::getView<GuideGetItemView>()) PanelManager::popView(shown);
    else if (!how.close) PanelManager::push(make<GuideGetItemView>(how));
}
