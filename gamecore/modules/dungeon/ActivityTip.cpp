#include "gamecore/modules/dungeon/ActivityTip.h"

#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/HtmlUtil.h"
#include "gamecore/common/Lookups.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"
#include "proto/dungeon.h"

static constexpr Size kSize{290, 400};
static constexpr float kHead = 62, kFoot = 20, kSide = 18, kLetters = 20;

ActivityTip::ActivityTip(const m_copy_sweep_toc& result) {
    setContentSize(kSize);
    addChild(ui::newShadow(kSize), -2);
    addChild(ui::new9Spr("#common/tipsPanel.png", kSize), getBox().center(), -1);
    addChild(ui::newCaption("副本扫荡", 26), {kSize.width / 2, kSize.height - 30});
    const Size text{kSize.width - 2 * kSide, kSize.height - kHead - kFoot};
    addChild(
        ui::newScrollview(make<HtmlLabel>(textOf(result),
                                          HtmlLabel::Options{.width = text.width, .fontSize = kLetters, .lineGap = 10}),
                          text),
        {kSide, kFoot});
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
