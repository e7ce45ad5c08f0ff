#include "gamecore/modules/warOfCity/ZhaoShuView.h"

#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/modules/warOfCity/WarOfCityEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

static constexpr Size kEdict{500, 420};

ZhaoShuView::ZhaoShuView(const ZhaoShu& edict)
    : BasePanel({.style = 4, .size = kEdict, .needCloseBtn = false, .isQuestion = true}) {
    PanelManager::standsInTheMiddle(*this);
    addChild(ui::newPage({kEdict.width - 48, 212}), {kEdict.width / 2, kEdict.height / 2 + 2}, -2);
    addChild(ui::newSpr("#warOfCity/edictSeal.png"), {kEdict.width - 62, 150}, -1);
    addChild(ui::newSpr("#warOfCity/edictTitle.png"), {kEdict.width / 2, kEdict.height - 68});
    const auto name = [](const std::string& known, const char* otherwise, const char* colour) {
        return HtmlUtil::font(known.empty() ? otherwise : HtmlUtil::plain(known), colour, 26);
    };
    addChild(make<HtmlLabel>(
                 "　　" + name(edict.guild, "公会名字", "#edc18c") + "行会众志成城，在本次皇城争霸战中横扫群雄，" +
                     name(edict.lord, "国王名字", "#f1be24") + "在万众瞩目下，荣登城主宝座。",
                 HtmlLabel::Options{.width = 380, .fontSize = 24, .color = {0xd3, 0xc2, 0xaf}, .lineGap = 10}),
             {kEdict.width / 2, kEdict.height / 2 + 4})
        ->setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newRedButton("谢主隆恩", {180, 56}), {kEdict.width / 2, 62})->onClick([this] {
        onCloseClickedHandler();
    });
}
