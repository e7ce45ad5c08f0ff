#include "gamecore/modules/dungeon/ActivityTip.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/HtmlUtil.h"
#include "gamecore/common/Lookups.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"
#include "proto/dungeon.h"

static constexpr float kWidth = 360, kHead = 62, kFoot = 24, kHighest = 340;

ActivityTip::ActivityTip(const m_copy_sweep_toc& result) {
    auto words =
        make<HtmlLabel>(textOf(result), HtmlLabel::Options{.width = kWidth - 48, .fontSize = 18, .lineGap = 8});
    const Size text{kWidth - 48, std::min(words->getContentSize().height, kHighest)},
        size{kWidth, kHead + text.height + kFoot};
    setContentSize(size);
    setAnchorPoint({0.5f, 0.5f});
    addChild(make<ScreenCover>(), -3);
    addChild(ui::newShadow(size), -2);
    addChild(ui::new9Spr("#common/tipsPanel.png", size), getBox().center(), -1);
    addChild(ui::newCaption("副本扫荡", 26), {size.width / 2, size.height - 30});
    addChild(ui::newScrollview(std::move(words), text), {24, kFoot});
    auto close = ui::newCloseButton();
    close->setName("closeBtn");
    close->onClick([this] { removeSelf(); });
    addChild(std::move(close), {size.width - 26, size.height - 26});
}

/// Three names of monsters to a line, two on the first one, which has a caption.
std::string ActivityTip::textOf(const m_copy_sweep_toc& result) {
    const auto value = [](const std::string& text) { return HtmlUtil::font(text, ui::color::green, 18); };
    std::string text =
        "您扫荡" + value(GameUtil::getMapName(result.map_id)) + "副本" + value("1") + "次<br/>击杀怪物：";
    int count = 0;
    for (const int id : result.monsters) {
        const auto* monster = gameconfig::monsterVO[id];
        if (!monster) continue;
        if (++count % 3 == 0) text += "<br/>";
        text += value(std::string(monster->displayName) + "、");
    }
    text +=
        "<br/>获得经验：" + value(std::to_string(result.exp)) + "<br/>获得金币：" + value(std::to_string(result.money));
    for (size_t i = 0; i + 2 < result.items.size(); i += 3)
        if (const auto* item = gameconfig::itemVO[result.items[i]])
            text += "<br/>掉落：" + value(std::string(item->name) + "x" + std::to_string(result.items[i + 2]));
    return text;
}
