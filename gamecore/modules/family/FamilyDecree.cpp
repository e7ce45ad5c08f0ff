/*
 * Shows two tabs, one for each of two equipment positions, and asks the server to raise the token
 * worn there. Both tabs use the same Page class; the tab number, counted from 1, picks its
 * position, its texts and its red mark. A page stores nothing about the token itself: refresh()
 * reads what is worn from the role, looks up the following step in the equipToken table and hands
 * both to the GrowthStep widget. The button there runs raise(), and ROLE_EQUIP_CHANGED has the
 * page drawn again.
 */
#include "gamecore/modules/family/FamilyDecree.h"

#include "gameconfig/equipToken.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

namespace {

// In tab order and read with tab - 1; kSources and the tab list of FamilyDecree follow the same
// order, so all three must change together.
constexpr int kPositions[] = {801, 802};

// Null unless the position holds goods with an id and a config, so callers may read itemConfig
// without a further check.
const GoodsModel* wornAt(int position) {
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(position);
    return worn && worn->p_goods.id && worn->itemConfig ? worn : nullptr;
}

class Page : public BaseLayer {
public:
    Page(Size room, int tab) : BaseLayer({.enabled = false}), layout_("FamilyDecree"), position_(kPositions[tab - 1]) {
        static constexpr const char* kSources[][2] = {{"参加跨服行会争霸赛可获得", "跨服行会争霸赛战区奖励"},
                                                      {"跨服行会争霸赛胜方奖励", "跨服行会争霸赛全服排名奖励"}};
        setContentSize(room);
        addChild(ui::newPage({380, room.height}), {190, room.height / 2}, -2);
        // Begins at 386, 6 beyond the left page: in a room 1000 wide it is 614 wide with its
        // centre at 693.
        addChild(ui::newPage({room.width - 386, room.height}), {386 + (room.width - 386) / 2, room.height / 2}, -2);
        layout_.add(this, make<Stage>(Size{364, 288}), "hall", -1);
        layout_.add(this, ui::newRays(), "token", -1)->setScale(0.7f);
        token_ = layout_.add(this, std::make_unique<Sprite>(), "token", -1);
        name_ = layout_.add(this,
                            ui::newLabel("", {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                            "tokenName");
        layout_.add(this, ui::newCaption("材料来源", 22), "sourceTitle");
        layout_.add(this, ui::newLabel(kSources[tab - 1][0], {.size = 19, .color = ui::color::plain}), "source1");
        layout_.add(this, ui::newLabel(kSources[tab - 1][1], {.size = 19, .color = ui::color::plain}), "source2");
        step_ = layout_.add(this,
                            make<GrowthStep>(GrowthStep::Options{.size = {room.width - 410, room.height - 20},
                                                                 .buttons = {{"升 级", [this] { raise(); }}}}),
                            "step");
    }
    void onEnter() override {
        BaseLayer::onEnter();
        Dispatcher::addEventListener(scope, EventType::ROLE_EQUIP_CHANGED, [this] { refreshSoon(); });
        refresh();
    }

private:
    // Steps count from 0: with nothing worn this asks for row 0, the token to put on, and with a
    // token of level 3 for row 4. Null means that the table has no further step.
    const equipTokenRow* next() const {
        const GoodsModel* worn = wornAt(position_);
        return gameconfig::equipToken(myRole().attr.category, position_, worn ? worn->itemConfig->level + 1 : 0);
    }

    void refresh() override {
        const GoodsModel* worn = wornAt(position_);
        const equipTokenRow* then = next();
        // At the top step the worn token stands in for the next one, so both sides of the
        // comparison are equal. With no config to show, the page stays as it was.
        const itemVORow *now = worn ? worn->itemConfig : nullptr, *to = then ? gameconfig::itemVO[then->id] : now;
        if (!to) return;
        const itemVORow& shown = now ? *now : *to;
        // the first token gives nothing by itself, but may grow
        const auto* grown = now ? nullptr : gameconfig::equipToken(myRole().attr.category, position_, 1);
        // With nothing worn, the gains compare 0 with step 1, while icon and cost remain those of
        // step 0.
        const itemVORow* gives = grown ? gameconfig::itemVO[grown->id] : to;
        if (!gives) gives = to;
        if (item_) item_->removeSelf();
        item_ = layout_.add(this, ui::newGoodsItem(shown.typeid_), "item");
        item_->setGrey(!now);
        ui::changeSpr(token_, "#decree/" + std::string(shown.itemPicTempName) + ".png");
        name_->setString(std::string(shown.name));
        const int category = myRole().attr.category;
        // Picks one of three columns by class: category 2 with attack, magic and daoshu reads
        // magic. Categories outside 1 to 3 are clamped to the nearer end, and a null item counts
        // as 0.
        const auto own = [category](const itemVORow* item, auto... columns) {
            const int32_t values[] = {(item ? item->*columns : 0)...};
            return int64_t(values[std::clamp(category, 1, 3) - 1]);
        };
        const auto both = [&](std::string what, auto... columns) {
            return GrowthStep::Attribute(std::move(what), own(now, columns...), own(gives, columns...));
        };
        // The same column goes in three times, so the choice by class in own() makes no
        // difference.
        const auto plain = [&](std::string what, int32_t itemVORow::*column) {
            return both(what, column, column, column);
        };
        GrowthStep::Content content{
            .now = now ? std::to_string(now->level) + "阶" : "佩戴后，升至1阶可得",
            .next = now && then ? std::to_string(then->propLevel) + "阶" : "",
            .attributes = {both(std::string(GameUtil::getAttackName(category)) + "：", &itemVORow::attack,
                                &itemVORow::magic, &itemVORow::daoshu),
                           plain("防御：", &itemVORow::defense), plain("魔防：", &itemVORow::mofang)},
            .isTop = !then};
        if (position_ == kPositions[0])
            content.attributes.push_back(both("生命：", &itemVORow::hp, &itemVORow::hp2, &itemVORow::hp3));
        else
            content.attributes.insert(content.attributes.end(),
                                      {plain("伤害：", &itemVORow::amplify), plain("免伤：", &itemVORow::immune)});
        if (grown) std::erase_if(content.attributes, [](const auto& a) { return !a.rises; });
        // Costs stay empty at the top step and for a step whose item_count is 0.
        if (then && then->item_count) content.costs = {{then->itemId, int64_t(then->item_count)}};
        step_->show(content);
        step_->getButton()->setString(now ? "升 级" : "佩 戴");
    }

    // Looks the step up again at the click instead of keeping it from the last drawing. Nothing
    // changes here on success; the request goes out, and the page follows once the worn equipment
    // changes.
    void raise() {
        const equipTokenRow* then = next();
        if (!then) return NotifyOnScreen::add("已达到最高等级");
        if (BagModel::getInstance().getGoodsNumByTypeId(then->itemId) < then->item_count)
            return NotifyOnScreen::add("材料不足");
        FamilyController::raiseToken(position_);
    }

    Layout layout_;
    int position_;
    Label* name_;
    Sprite* token_;  // large, in the metal of its icon
    GoodsItem* item_ = nullptr;
    GrowthStep* step_;
};

}  // namespace

// An index of 0 or less opens the first tab.
FamilyDecree::FamilyDecree(const OpenClose& asked)
    : UITabBasePanel({.title = "行会令"},
                     {{"行会令", [](Size room) { return make<Page>(room, 1); }},
                      {"荣耀令", [](Size room) { return make<Page>(room, 2); }}},
                     {.first = std::max(1, asked.index), .notice = [](int tab) -> RedMark {
                          return FamilyModel::getDecreeNotice(kPositions[tab - 1]) ? "N" : "";
                      }}) {}

// Bag changes lead to refresh(), which flushes the tab bar and its red marks; the pages listen for
// equipment changes themselves.
void FamilyDecree::onEnter() {
    UITabBasePanel::onEnter();
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
}
