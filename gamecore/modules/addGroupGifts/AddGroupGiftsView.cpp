/*
 * Draws two windows about the players' groups. The first lists the groups held by the model: its
 * constructor builds the parts, refresh fills them, and the cells read their entries straight from
 * the model by index, so the count given to the table must not exceed the list. The second shows
 * the one number that a table keeps for the player's channel. It is settled in its constructor and
 * asks for the main interface to be hidden from entering to leaving.
 */
#include "gamecore/modules/addGroupGifts/AddGroupGiftsView.h"

#include "gameconfig/qq_groups.h"
#include "gameconfig/qq_groups2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/CopyText.h"
#include "gamecore/figures/Doll.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/modules/addGroupGifts/AddGroupGiftsModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

using Model = AddGroupGiftsModel;
Model& model() { return Model::getInstance(); }
constexpr Size kRow{508, 62};

/// One of each class, the warrior before the others.
Owned<Node> newCompanions() {
    // Order matters here: children added later at the same depth are drawn over earlier ones, so
    // the last row stands in front.
    constexpr struct {
        int category, clothes;
        Vec2 at;
        float scale;
    } kWho[] = {{2, 14, {-84, 16}, 0.64f},
                {3, 14, {92, 16}, 0.64f},
                {1, 11, {0, 0}, 0.76f}};  // finer ones bear flags, before the faces of the others
    auto all = ui::newNode({});
    for (const auto& who : kWho) {
        HeroLook look = getClassLook(who.category, 14);
        // The look for 14 supplies everything but the clothes. In the first two rows these come
        // from 14 as well; the third takes them from 11 and keeps the rest.
        look.skin.clothes = getClassLook(who.category, who.clothes).skin.clothes;
        all->addChild(make<Doll>(look.sex, look.skin, who.scale), who.at);
    }
    return all;
}

class GroupCell : public TableCell {
public:
    // Parts are built once and reused for whichever group the cell shows. The word for a full
    // group and the copy button overlap at the right edge, which works because updateCell shows at
    // most one of them.
    GroupCell() {
        setContentSize(kRow);
        addChild(ui::new9Spr("#common/smallBj.png", {kRow.width - 4, kRow.height - 4}), getBox().center(), -1);
        name_ = addChild(ui::newLabel("", {.size = 22, .color = ui::color::def}), Vec2{56, kRow.height / 2});
        name_->setAnchorPoint({0, 0.5f});
        sign_ = addChild(ui::newSpr("#common/chatbtn.png"), Vec2{30, kRow.height / 2});
        sign_->setScale(0.66f);
        number_ = addChild(ui::newLabel("", {.size = 26, .color = ui::color::gold}), Vec2{214, kRow.height / 2});
        number_->setAnchorPoint({0, 0.5f});
        full_ = addChild(ui::newLabel("（已满）", {.size = 22, .color = ui::color::red}),
                         Vec2{kRow.width - 16, kRow.height / 2});
        full_->setAnchorPoint({1, 0.5f});
        copy_ = addChild(ui::newBlueButton("复制", {96, 46}), Vec2{kRow.width - 62, kRow.height / 2});
        // The label is read at the click, so a reused cell copies the number it shows now. The
        // button is hidden whenever the label holds words instead of a number.
        copy_->onClick([this] { CopyText::copy(number_->getString()); });
    }
    void updateCell(int index) override {
        // The index counts from 1, so cell 1 shows entry 0 of the sorted list.
        const p_qq_group& group = model().m_tQQGroupInfo.list[size_t(index) - 1];
        const bool isSoon = group.status == Model::OPEN_SOON;
        name_->setString("官方QQ群" + std::to_string(index) + ":");
        number_->setString(isSoon ? "即将开启" : group.qq_group);
        const bool isOpen = group.status == Model::NOT_FULL;
        number_->setColor(isSoon ? ui::color::grey : isOpen ? ui::color::gold : ui::color::plain);
        constexpr uint8_t kFaint = 150;
        for (Node* part : {static_cast<Node*>(sign_), static_cast<Node*>(name_)})
            part->setOpacity(isOpen ? 255 : kFaint);
        // Whatever is neither open nor coming soon is shown as full, so a status outside the three
        // would be too.
        full_->setVisible(!isSoon && !isOpen);
        // A number can be copied when its group has room and the platform allows copying;
        // otherwise the button is neither seen nor enabled.
        copy_->setVisibleEnable(isOpen && CopyText::isPossible());
    }

private:
    Node* sign_;
    Label *name_, *number_, *full_;
    UIButton* copy_;
};

}  // namespace

AddGroupGiftsView::AddGroupGiftsView() : BasePanel({.title = "加 群 送 礼"}), layout_("AddGroupGiftsView") {
    constexpr float kSide = 350, kHigh = 502;
    // The page takes the width left beside the side panel and a gap of 6: an inner width of 900
    // leaves 544.
    const float wide = getInner().width - kSide - 6;
    layout_.add(this, ui::newPage({kSide, kHigh}), "side", -3);
    layout_.add(this, ui::newPage({wide, kHigh}), "page", -3);
    layout_.add(this, ui::newScene("#warOfCity/gate.png", {kSide - 20, 290}), "picture", -2)
        ->addChild(newCompanions(), {kSide / 2, 30}, 1);
    layout_.add(this, ui::newCaption("结伴闯咸阳", 30), "words", {0.5f, 0.5f});
    layout_.add(this,
                make<HtmlLabel>("<font>1.成功加群即送</font><font color='#23e342'>加群礼包</font><br/>"
                                "<font>2.每月Q群发放</font><font color='#ebff0e'>群福利礼包</font><br/>"
                                "<font>3.节日举办Q群专属活动，送出</font><font color='#ebff0e'>海量元宝</font>",
                                HtmlLabel::Options{.width = kSide - 32, .fontSize = 18, .lineGap = 10}),
                "perks", {0, 1});
    giftsTitle_ = layout_.add(this, ui::newCaption("加群礼包展示", 26), "gifts", {0, 0.5f});
    rewards_ = layout_.add(this, make<RewardRow>(GoodsList(), RewardRow::Options{.width = kRow.width, .scale = 1.17f}),
                           "rewards", {0, 0.5f});
    groupsTitle_ = layout_.add(this, ui::newCaption("官方玩家群", 26), "groupsTitle", {0, 0.5f});
    // Four rows of 62 with three gaps of 4 need 4 * 62 + 12 = 260, so four groups fit without
    // scrolling.
    groups_ = layout_.add(this,
                          ui::newTableview<GroupCell>({.viewSize = {kRow.width, 4 * kRow.height + 12},
                                                       .cellSize = kRow,
                                                       .gap = 4,
                                                       .selected = 0,
                                                       .scrollBar = true}),
                          "groups");
    none_ = layout_.add(this, ui::newNothing("玩家群正在筹备中，群号将在这里公布"), "none", {0.5f, 0.5f});
    soon_ = layout_.add(this, ui::newSpr("#addGroupGifts/soon.png"), "soon", 2);
}

void AddGroupGiftsView::onEnter() {
    BasePanel::onEnter();
    // Later changes go through refreshSoon; the direct call below fills the window with what the
    // model already holds.
    model().registerModelChanged(scope, &Model::m_tQQGroupInfo, [this] { refreshSoon(); });
    refresh();
}

void AddGroupGiftsView::refresh() {
    const auto& info = model().m_tQQGroupInfo;
    const auto* row = gameconfig::qq_groups[info.id];
    // Without a row for the id the list counts as empty, whatever it holds, so gifts and groups
    // appear together or not at all.
    const int groups = row ? int(info.list.size()) : 0;
    rewards_->setGoods(row ? GoodsList(row->reward) : GoodsList());
    groups_->flushView(groups);
    none_->setVisible(!groups);
    // With no groups to show, the notice is always visible, but this picture needs a known row
    // too: the gift is settled and the groups are still to come.
    soon_->setVisible(row && !groups);
    // Gifts are dimmed while there is no group to join.
    rewards_->setOpacity(groups ? 255 : 170);
    giftsTitle_->setVisible(row);
    groupsTitle_->setVisible(row);
}

AddGroupGiftsOtherView::AddGroupGiftsOtherView() : BasePanel({.style = 3, .size = {620, 460}, .title = "领 红 包"}) {
    Layout layout("AddGroupGiftsOtherView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    auto picture = make<ClipNode>(Size{inner.width - 4, inner.height - 4});
    Node* packets = picture->addChild(ui::newSpr("#jieRi/packet.png"), picture->getBox().center());
    constexpr float kRims = 1.04f;  // its own golden lines stay outside
    // Scales by height to slightly more than the clip: for a clip 400 high and a picture 200 high
    // the factor is 2.08, giving 416, so about 8 is cut off above and below.
    packets->setScale(kRims * picture->getContentSize().height / packets->getContentSize().height);
    layout.add(this, std::move(picture), "picture", {0.5f, 0.5f}, -2);
    layout.add(this, ui::newLightBand({480, 50}), "number", -1);
    layout.add(this, ui::newCaption("加群领红包", 34), "words", {0.5f, 0.5f});
    const auto* own = gameconfig::qq_groups2[DataGlobal().chatGroupChannel];
    // A missing row and a group of 0 both count as unknown. Testing own first keeps the null
    // pointer from being read, here and in the copy button below.
    const bool isKnown = own && own->group;
    layout.add(this,
               ui::newLabel(isKnown ? std::to_string(own->group) : "群号即将公布",
                            {.size = isKnown ? 30.f : 22.f, .color = isKnown ? ui::color::gold : ui::color::plain}),
               "number", {0.5f, 0.5f});
    constexpr Size kButton{230, 56};
    const HudEntry* groups = HudEntries::find("addGroupGifts");
    if (isKnown && CopyText::isPossible())
        layout.add(this, ui::newBlueButton("复制群号", kButton), "way", {0.5f, 0.5f})->onClick([own] {
            CopyText::copy(std::to_string(own->group));
        });
    // Both buttons use the place "way" but exclude each other through isKnown. There may be none:
    // a known number where copying is impossible, or an unknown one while the other window's entry
    // is missing or not open.
    if (!isKnown && groups && groups->isOpen())
        layout.add(this, ui::newRedButton("先去官方玩家群", kButton), "way", {0.5f, 0.5f})->onClick([this, groups] {
            onCloseClickedHandler();
            groups->open();
        });
}
void AddGroupGiftsOtherView::onEnter() {
    BasePanel::onEnter();
    // The flag is set and its old value tested in one step, so entering again without an exit does
    // not send Hidden twice.
    if (std::exchange(hidden_, true)) return;
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Hidden);
}
/// However the window goes.
void AddGroupGiftsOtherView::onExit() {
    // Normal is sent only if this window had sent Hidden, and the flag is cleared for the next
    // entering.
    if (std::exchange(hidden_, false)) Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
    BasePanel::onExit();
}
