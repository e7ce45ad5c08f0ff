/*
 * Shows the edict that names the new lord and his guild, and beside it the lord himself if the
 * model knows him. The constructor decides that once and keeps it in hasLord_; onEnter then moves
 * the window so that edict and figure are centred together. The button only closes it.
 */
#include "gamecore/modules/warOfCity/ZhaoShuView.h"

#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/warOfCity/HonouredFigure.h"
#include "gamecore/modules/warOfCity/WarOfCityEvents.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static constexpr Size kEdict{540, 426};
static constexpr float kLord = 262;  // the room beside it, where he stands
static constexpr int kLordsTitle = 1019;

ZhaoShuView::ZhaoShuView(const ZhaoShu& edict)
    : BasePanel(
          {.style = 4, .size = kEdict, .bgImg = "#warOfCity/edict.png", .needCloseBtn = false, .isQuestion = true}) {
    PanelManager::standsInTheMiddle(*this);
    // The result may come while siege_info is missing or still tells of another lord. The names
    // are compared so that a stranger is never shown beside the edict.
    if (const auto& lord = WarOfCityModel::getInstance().siege_info; lord && lord->king_name == edict.lord) {
        hasLord_ = true;
        HonouredFigure::Look look{lord->king_sex, lord->king_skin, lord->king_name, kLordsTitle};
        // Changes the copy in look, not the model: he stands here without his mount.
        look.skin.mounts = 0;
        look.isNamed = false;  // the edict tells it
        constexpr Size kGate{kLord, 400};
        constexpr float kRod = 16;  // of the scroll, over the picture's edge
        // The gate's centre lies at 16 - 131 = -115, so it reaches from -246 to 16 and its last 16
        // units lie behind the edict.
        addChild(ui::newScene("#warOfCity/gate.png", kGate), {kRod - kLord / 2, kEdict.height / 2}, -5);
        addChild(make<HonouredFigure>(0.86f), {kRod - kLord / 2, 62}, -4)->show(look);
    }
    addChild(ui::newSpr("#warOfCity/edictSeal.png"), {kEdict.width - 112, 104}, -1);
    addChild(ui::newSpr("#warOfCity/edictTitle.png"), {kEdict.width / 2, kEdict.height - 86});
    const auto name = [](const std::string& known, const char* otherwise, const char* colour) {
        return HtmlUtil::font(known.empty() ? otherwise : HtmlUtil::plain(known), colour, 23);
    };
    addChild(make<HtmlLabel>(
                 "　　" + name(edict.guild, "公会名字", "#edc18c") + "行会众志成城，在本次皇城争霸战中横扫群雄，" +
                     name(edict.lord, "国王名字", "#f1be24") + "在万众瞩目下，荣登城主宝座。",
                 HtmlLabel::Options{.width = 340, .fontSize = 23, .color = {0xd3, 0xc2, 0xaf}, .lineGap = 8}),
             {kEdict.width / 2, kEdict.height / 2 + 12})
        ->setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newRedButton("谢主隆恩", {180, 56}), {kEdict.width / 2, 84})->onClick([this] {
        onCloseClickedHandler();
    });
}

/// Both together stand in the middle.
void ZhaoShuView::onEnter() {
    BasePanel::onEnter();
    // Half the lord's room, 131, to the right, added to the position found after the base class
    // has entered.
    if (hasLord_) setPosition(getPosition() + Vec2{kLord / 2, 0});
}
