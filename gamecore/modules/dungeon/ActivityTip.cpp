#include "gamecore/modules/dungeon/ActivityTip.h"

#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/HtmlUtil.h"
#include "gamecore/common/Lookups.h"
#include "gamecore/common/Outcome.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"
#include "proto/dungeon.h"

static constexpr Size kSize{290, 400};
static constexpr float kHead = 62, kFoot = 20, kSide = 18, kLetters = 20;

/// What it brought, in light beside the words.
static Owned<Node> newSpoils(const m_copy_sweep_toc& result) {
    constexpr float kStep = 118;
    constexpr Vec2 kTitle{250, 256}, kRow{250, 124};
    auto spoils = ui::newNode({500, 320});
    spoils->setAnchorPoint({0.5f, 0.5f});
    spoils->addChild(ui::newOutcome(true), kTitle);
    std::vector<Node*> cells;
    std::vector<std::string> amounts;  // of the first of them
    const auto addPoints = [&](const char* icon, int64_t amount) {
        if (amount <= 0) return;
        Node* cell = spoils->addChild(ui::newSpr("#common/goodsBj.png"));
        cell->addChild(ui::newSpr(icon), cell->getBox().center());
        cells.push_back(cell);
        amounts.push_back(std::to_string(amount));
    };
    addPoints("#common/icon_exp.png", result.exp);
    addPoints("#common/icon_jb.png", result.money);
    for (size_t i = 0; i + 2 < result.items.size() && cells.size() < 4; i += 3)
        cells.push_back(
            spoils->addChild(make<GoodsItem>(p_goods{.typeid_ = result.items[i], .num = result.items[i + 2]},
                                             GoodsItem::Options{.clickEnable = true, .isShowNum = true})));
    for (size_t i = 0; i < cells.size(); ++i) {
        const Vec2 at = kRow + Vec2{kStep * (float(i) - float(cells.size() - 1) / 2), 0};
        cells[i]->setPosition(at);
        if (i < amounts.size())
            spoils->addChild(ui::newLabel(amounts[i], {.size = 20, .color = ui::color::gold, .stroke = 2}),
                             at - Vec2{0, 56});
    }
    return spoils;
}

ActivityTip::ActivityTip(const m_copy_sweep_toc& result) {
    setContentSize(kSize);
    addChild(ui::newShadow(kSize), -2);
    addChild(ui::new9Spr("#common/tipsPanel.png", kSize), getBox().center(), -1);
    addChild(ui::newCaption("副本扫荡", 26), {kSize.width / 2, kSize.height - 30});
    addChild(newSpoils(result), {-254, kSize.height / 2});
    const Size text{kSize.width - 2 * kSide, kSize.height - kHead - kFoot};
    const auto wordsWith = [&](float lineGap) {
        return make<HtmlLabel>(textOf(result),
                               HtmlLabel::Options{.width = text.width, .fontSize = kLetters, .lineGap = lineGap});
    };
    auto words = wordsWith(10);
    if (words->getContentSize().height < text.height * 0.9f) words = wordsWith(19);  // few of them fill the card too
    addChild(ui::newScrollview(std::move(words), text), {kSide, kFoot});
    auto close = ui::newCloseButton();
    close->setName("closeBtn");
    close->onClick([this] { removeSelf(); });
    addChild(std::move(close), {kSize.width - 26, kSize.height - 26});
}

std::string ActivityTip::textOf(const m_copy_sweep_toc& result) {
    const auto value = [](const std::string& text) { return HtmlUtil::font(text, ui::color::green, kLetters); };
    std::string text =
        "您扫荡" + value(GameUtil::getMapName(result.map_id)) + "副本" + value("1") + "次<br/>击杀怪物：";
    std::string slain;
    for (const int id : result.monsters)
        if (const auto* monster = gameconfig::monsterVO[id])
            slain += (slain.empty() ? "" : "、") + std::string(monster->displayName);
    if (!slain.empty()) text += value(slain);
    text +=
        "<br/>获得经验：" + value(std::to_string(result.exp)) + "<br/>获得金币：" + value(std::to_string(result.money));
    for (size_t i = 0; i + 2 < result.items.size(); i += 3)
        if (const auto* item = gameconfig::itemVO[result.items[i]])
            text += "<br/>掉落：" + value(std::string(item->name) + "x" + std::to_string(result.items[i + 2]));
    return text;
}
