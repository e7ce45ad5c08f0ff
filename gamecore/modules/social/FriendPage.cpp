/*
 * Shows one list of FriendModel as cards, six to a page, with arrows to turn pages and a picture
 * when the list is empty. A change of the list or of the page leads to refresh(), which works out
 * the number of pages and sets the table, arrows and page text by it. The table in turn has
 * FriendItem fill its cards straight from the model. A tap goes back the same way, from page and
 * slot to a place in the list, and opens FriendMenu.
 */
#include "gamecore/modules/social/FriendPage.h"

#include <algorithm>
#include <array>

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/FriendController.h"
#include "gamecore/modules/social/FriendMenu.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/PageTableview.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

namespace {

constexpr Size kCard{432, 104};
constexpr float kGap = 8;
// Two cards across and three down, with gaps only between them: 2 * 432 + 8 = 872 wide and 3 * 104
// + 2 * 8 = 328 high.
constexpr Size kPage{2 * kCard.width + kGap, 3 * kCard.height + 2 * kGap};

/// What was typed into the name box last; it is there again when the window is.
struct LastName {
    std::string name;
};
std::string& lastName() { return singleton<LastName>().name; }

/// What an empty list shows: tea for whoever may come, crossed swords for foes, a barred door for who was turned away.
const char* getWaiting(int type) {
    return type == FriendModel::ENEMY   ? "#nothing/swords.png"
           : type == FriendModel::BLACK ? "#nothing/door.png"
                                        : "#nothing/tea.png";
}

// The nodes are made once and show() refills them, so it has to set everything that differs
// between two people, the grey of the head included.
class Card : public Node {
public:
    Card() : Node(kCard) {
        addChild(ui::new9Spr("#common/celBg1_1.png", kCard), {kCard.width / 2, kCard.height / 2}, -1);
        head_ = addChild(ui::newSpr("#common/head_1_2.png"), {56, kCard.height / 2});
        name_ = addChild(ui::newLabel("", {.size = 22, .color = ui::color::def}), {112, 68});
        level_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::plain}), {112, 34});
        online_ = addChild(ui::newLabel("", {.size = 18}), {kCard.width - 20, 34});
        online_->setAnchorPoint({1, 0.5f});
        name_->setAnchorPoint({0, 0.5f});
        level_->setAnchorPoint({0, 0.5f});
    }
    void show(const p_friend& who) {
        // The category picks a picture here and an array element below, so it is held to 1 to 3 in
        // both places.
        ui::changeSpr(head_, RoleModel::getRoleImg(std::clamp(who.category, 1, 3), 2));
        name_->setString(who.rolename);
        // Grade 0 leaves the part out, so that such a person shows only category and level.
        const std::string grade = who.grade > 0 ? std::to_string(who.grade) + "转  " : "";
        level_->setString(GameConstants::categoryName[std::clamp(who.category, 1, 3) - 1] + ("  " + grade) +
                          std::to_string(who.level) + "级");
        online_->setString(who.is_online ? "● 在线" : "○ 离线");
        online_->setColor(who.is_online ? ui::color::green : ui::color::grey);
        head_->setGrey(!who.is_online);
    }

private:
    Sprite* head_;
    Label *name_, *level_, *online_;
};

/// A page of six, row by row.
class FriendItem : public TableCell {
public:
    explicit FriendItem(int type) : type_(type) {
        setContentSize(kPage);
        for (int i = 0; i < FriendPage::kOnPage; ++i) {
            const Rect box = boxOf(i);
            cards_[size_t(i)] = addChild(make<Card>(), {box.x, box.y});
            cards_[size_t(i)]->setAnchorPoint({0, 0});
        }
    }
    void updateCell(int page) override {
        const auto& all = FriendModel::getInstance().getFriendListByType(type_);
        // Pages count from 1: page 2 begins at all[6]. With 8 people its first two cards are shown
        // and the other four hidden.
        const size_t first = size_t(page - 1) * FriendPage::kOnPage;
        for (size_t i = 0; i < cards_.size(); ++i) {
            const bool isThere = first + i < all.size();
            cards_[i]->setVisible(isThere);
            if (isThere) cards_[i]->show(all[first + i]);
        }
    }
    // Gives the slot from 1 to 6, or 0 for a gap or a hidden card, so the empty places of the last
    // page can't be picked.
    int getIdxByLocation(Vec2 own) const override {
        for (int i = 0; i < FriendPage::kOnPage; ++i)
            if (cards_[size_t(i)]->isVisible() && boxOf(i).contains(own)) return i + 1;
        return 0;
    }

private:
    static Rect boxOf(int i) {
        // y grows upwards, so the first row gets the greatest: card 0 lies at (0, 224), card 3 at
        // (440, 112), card 5 at (440, 0).
        return {float(i % 2) * (kCard.width + kGap), float(2 - i / 2) * (kCard.height + kGap), kCard.width,
                kCard.height};
    }
    int type_;
    std::array<Card*, FriendPage::kOnPage> cards_{};
};

}  // namespace

FriendPage::FriendPage(Size room, int type) : layout_("FriendPage"), type_(type) {
    setContentSize(room);
    layout_.add(this, ui::newPage(room), "page", -2);
    list_ =
        layout_.add(this,
                    ui::newPageTableview<FriendItem>(
                        {.viewSize = kPage, .cellSize = kPage, .gap = kGap, .horizontal = true, .selected = 0}, type),
                    "list");
    list_->setSelectItemHandler([this](int page, int slot, Vec2 at) {
        const auto& all = FriendModel::getInstance().getFriendListByType(type_);
        // Both count from 1: page 2, slot 3 is 6 + 3 - 1 = 8. The list may have grown shorter
        // since the cards were drawn, hence the check below.
        const size_t index = size_t(page - 1) * kOnPage + size_t(slot) - 1;
        if (index < all.size()) FriendMenu::show(type_, p_friend(all[index]), at);
    });
    list_->setPageChangedHandler([this](int) { refreshSoon(); });
    none_ = layout_.add(this, ui::newNothing("当前列表为空", getWaiting(type)), "none");
    pages_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::plain}), "pages");
    // The order matters: refresh() takes arrows_[0] for the way back and arrows_[1] for the way
    // on.
    for (const auto& [place, by] : {std::pair{"before", -1}, {"after", 1}}) {
        UIButton* arrow =
            layout_.add(this, ui::newCustomButton({"#common/arrowBtn11.png", "", ""}, {}, 0, {44, 44}), place);
        arrow->setRotation(by < 0 ? 90 : -90);
        arrow->onClick([this, by = by] { list_->jumpToPage(list_->getCurPageIndex() + by); });
        arrows_.push_back(arrow);
    }
    // Only the friends' page has the name box. On the others name_ stays null, and addByName() is
    // out of reach because its button is never made.
    if (type != FriendModel::FRIEND) return;
    name_ = layout_.add(
        this, ui::newEditBox({.size = {260, 44}, .text = lastName(), .placeholder = "点击输入玩家名字"}), "name");
    layout_.add(this, ui::newBlueButton("添加好友"), "add")->onClick([this] { addByName(); });
}

void FriendPage::onEnter() {
    BaseLayer::onEnter();
    FriendModel::getInstance().registerModelChanged(scope, FriendModel::listOf(type_), [this] { refreshSoon(); });
    // The list may have been filled before this page began to listen, so it is drawn once without
    // waiting for a change.
    refresh();
}

void FriendPage::refresh() {
    const int count = int(FriendModel::getInstance().getFriendListByType(type_).size());
    // Rounded up: 6 people make 1 page, 7 make 2, and none make 0.
    const int pages = (count + kOnPage - 1) / kOnPage;
    none_->setVisible(!count);
    list_->setVisible(count > 0);  // the page draws no land behind a list
    list_->flushView(pages);
    // Read after flushView() has been told the new number of pages, so that arrows and text go by
    // the page the table shows now.
    const int page = list_->getCurPageIndex();
    for (UIButton* arrow : arrows_) arrow->setVisible(pages > 1);
    arrows_[0]->setGrey(page <= 1);
    arrows_[1]->setGrey(page >= pages);
    pages_->setString(pages > 1 ? std::to_string(page) + " / " + std::to_string(pages) : "");
}

void FriendPage::addByName() {
    const std::string name(trimmed(name_->getString()));
    if (name.empty()) return NotifyOnScreen::add("请输入玩家名字!");
    // A blank entry has returned above, so it doesn't wipe the name remembered from before.
    lastName() = name;
    // Only the name is known here, so the id goes out as 0, the default of add().
    FriendController::add(name);
}
