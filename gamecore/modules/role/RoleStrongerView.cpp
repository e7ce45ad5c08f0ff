/*
 * Builds the page of one advancing system, for the player's own character or for another role he
 * looks at, and keeps it in step with what the server tells. The constructor lays out the fixed
 * parts and ends with refresh(), which rebuilds the models when the order has changed and then
 * redraws attributes, skills, red points and the guiding hand. Two numbers carry the state: order_
 * is the order reached, page_ the one being looked at, and the buttons compare them. Presses turn
 * the page, open other windows by event or send requests; the answers come back through the
 * listeners set in onEnter().
 */
#include "gamecore/modules/role/RoleStrongerView.h"

#include <array>
#include <tuple>

#include "gameconfig/fashions_activate.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/jinjie_skill.h"
#include "gameconfig/mount2.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/role/AttrRow.h"
#include "gamecore/modules/role/GrowthAttr.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleSlotPage.h"
#include "gamecore/modules/role/SystemModel.h"
#include "gamecore/modules/shenqi/DiscountOffers.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/PageTableview.h"
#include "gamecore/ui/ui.h"
#include "proto/mount.h"

namespace {

constexpr Size kPanel{338, 440}, kModel{400, 236}, kModelOfAnother{500, 360};
constexpr int kMountPause = 2;  // seconds between getting off and off again
constexpr int kMount = RoleModel::ZUOQILOADPOSITION;

// Null when the table has no row for that order, which is why showAttributes() tests the result
// before it reads from it.
const itemVORow* lookAt(int system, int order) { return gameconfig::itemVO[RoleModel::getAdvanceKey(system, order)]; }

}  // namespace

// On another's page advance_, look_, packs_ and showcase_ stay null, so later code asks
// role_.isOwn() or the pointer first. layout_ must stay declared before role_: its choice reads
// the parameter role, which is moved into role_ right after.
RoleStrongerView::RoleStrongerView(Size room, ShownRole role, int system)
    : BaseLayer({.enabled = false}),
      layout_(role.isOwn() ? "RoleStrongerView" : "RoleStrongerViewOfAnother"),
      role_(std::move(role)),
      traits_(SystemTraits::of(system)),
      system_(system) {
    setContentSize(room);
    ui::coverGround(*this);
    const Stage::Hall hall = system_ == kMount ? Stage::Hall::Stable
                             : role_.isOwn()   ? Stage::Hall::High
                                               : Stage::Hall::Yes;
    layout_.add(this, make<Stage>(Size{540, 444}, hall), "stage", -3);
    layout_.add(this, ui::new9Spr("#common/nameband.png", {320, 40}), "captionBack", -1);
    layout_.add(this, ui::newSpr("#role/zhandouli.png"), "powerName");
    power_ = layout_.add(this, ui::newLabelAtlas("", "number/powernum.png", 20, 28), "power", Vec2{0, 0.5f});
    UIButton* previous = layout_.add(this, ui::newCustomButton({"#role/prev.png"}), "previous", {0.5f, 0.5f}, 2);
    UIButton* next = layout_.add(this, ui::newCustomButton({"#role/next.png"}), "next", {0.5f, 0.5f}, 2);
    previous->onClick([this] { models_->jumpToPage(page_ - 1); });
    next->onClick([this] { models_->jumpToPage(page_ + 1); });
    previous_ = previous, next_ = next;
    // showPage() brings them back on the own page, each at orders that have a neighbour on its
    // side. That is why the two presses above check neither bounds nor models_.
    for (UIButton* arrow : {previous, next}) arrow->setVisible(false);

    layout_.add(this, ui::newPage(kPanel), "panel", -2);
    layout_.add(this, ui::new9Spr("#common/title_bg.png", {kPanel.width - 16, 40}), "head", -1);
    layout_.add(this, ui::newSpr("#role/jinjieshuxing.png"), "headName");
    // Two columns filled from left to right: the fifth attribute has place 4 and so stands in
    // column 0 of the third line. showAttributes() walks the same list with the same filter, so
    // both loops must change together or the values land in the wrong rows.
    const Vec2 first = layout_.at("row"), step = layout_.at("rowStep");
    for (const GrowthAttr& attr : GrowthAttr::all()) {
        if (!attr.isFor(role_.attr().category)) continue;
        const int place = int(rows_.size());
        const Vec2 at{first.x + step.x * float(place % 2), first.y - step.y * float(place / 2)};
        rows_.push_back(addChild(make<AttrRow>(attr.getName(), (kPanel.width - 30) / 2), at));
    }
    addSkills();
    addHeavenGift();
    const int part = traits_.firstPart;
    Node* slots = addChild(make<RoleSlotPage>(std::array{part, part + 1, part + 2, part + 3}, role_), 1);
    if (!role_.isOwn()) {
        // The layout of another's page has its own spots for the slots, called slot1, slot2 and so
        // on in the order of the children.
        int number = 0;
        for (const auto& slot : slots->getChildren()) layout_.place(*slot, "slot" + std::to_string(++number));
    } else {
        addPacks();
        addShowcase();
        advance_ = layout_.add(this, ui::newRedButton("开始进阶"), "advance", {0.5f, 0.5f});
        advance_->onClick([this] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, AdvanceWindow{{}, system_});
        });
        if (traits_.skin) {
            look_ = layout_.add(this, ui::newBlueButton("穿戴"), "look", {0.5f, 0.5f});
            look_->onClick([this] { changeLook(); });
        }
    }
    // Comes last because it reaches for the gift, the skills and, on the own page, advance_, all
    // of which must exist by then.
    refresh();
}

/// Beside another system's page, the window that advances this one would mislead.
void RoleStrongerView::onExit() {
    if (role_.isOwn())
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, AdvanceWindow{kClose});
}

void RoleStrongerView::onEnter() {
    if (!role_.isOwn()) return;
    myRole().equip_upgrade_infos.connect(scope, [this](int) { refreshSoon(); });
    // The hand at the packs depends on what the shop still sells, so it is judged anew with each
    // change of the offers; refresh() does not do it.
    DiscountOffers::getInstance().registerModelChanged(scope, &DiscountOffers::byShop, [this] { pointAtPacks(); });
    askAnew(scope, [this] { ShopController::requestShopItems(getPackShop()); });
    Dispatcher::addEventListener(scope, EventType::M_JINJIE_SKILL_UP_TOC, [this] { refreshSoon(); });
    // the new look comes with the map's next word about us, before this answer or after it
    for (const auto& moment : {EventType::MOUNT_RIDE_SUCC, EventType::MAY_UPDATE_MY_SKIN})
        Dispatcher::addEventListener(scope, moment, [this] { showPage(page_); });
}

void RoleStrongerView::refresh() {
    // The order shown so far is kept for the check at the end. An order of 0 leaves order_ and the
    // models as they are.
    const int order = role_.getOrder(system_), before = order_;
    // Going from 3 to 4, the exchange gives back 3 and the models are rebuilt; the next refresh
    // gets 4 back and skips it. Without that test each refresh would throw him back from the page
    // he has turned to.
    if (order && std::exchange(order_, order) != order) {
        addModels();
        guided_ = nullptr;  // the way on is shown anew
    }
    showAttributes();
    const bool hasGift = order_ >= SystemTraits::kGiftOrder;
    gift_->setGrey(!hasGift);
    giftOrder_->setVisible(!hasGift);
    const auto& rows = traits_.getSkills();
    // Skills are woken in the order of their rows, so a mere count tells them apart: with a count
    // of 2, icons 0 and 1 are lit and icon 2 is next. The lock is for those whose order is not
    // reached yet.
    for (size_t i = 0; i < skills_.size(); ++i) {
        const bool active = int(i) < role_.countSkills(system_);
        // What myRole() can wake says nothing about another's skills, so isOwn() is asked first.
        const bool can = role_.isOwn() && myRole().jinJieSkillIsCanActivited(*rows[i]);
        skills_[i]->setGrey(!active);
        const bool isNext = int(i) == role_.countSkills(system_);
        const bool waits = !active && order_ < rows[i]->open_jiewei;
        locks_[i]->setVisible(waits);
        words_[i]->setVisible(can || (waits && role_.isOwn()));
        words_[i]->setString(can ? "可激活" : std::to_string(rows[i]->open_jiewei) + "阶");
        words_[i]->setColor(!can     ? ui::color::red
                            : isNext ? ui::color::green
                                     : ui::color::grey);  // the others wait for it
        // The red point wants three things at once: the skill can be woken, it is the next in
        // line, and he can pay for it. The words above show on the first alone.
        ui::setRedPoint(*marks_[i], can && isNext && myRole().canPayFor(*rows[i]));
    }
    if (!role_.isOwn()) return;
    if (showcase_) showcase_->setVisible(showsFiner(sold_, order_));
    ui::setRedPoint(*advance_, myRole().isCanUpgradeByLoadPosition(system_));
    pointTheWay();
    // Must follow pointTheWay(), which decides whether a mark carries the hand.
    for (size_t i = 0; i < marks_.size(); ++i)
        if (marks_[i]->getChildByName("guideTip")) words_[i]->setVisible(false);  // the hand stands there and says it
    // not what advanced elsewhere, before this page was there
    if (std::exchange(myRole().isUp, false) && before && before != order_ && order_ == SystemTraits::kGiftOrder) {
        // isUp stands first in the condition, so each refresh of the own page uses it up, whatever
        // the other checks say. A page opened when the gift's order is already reached has a
        // before of 0 and does not get here.
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, AdvanceWindow{kClose});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW,
                                  SystemOpened{kOpen, SystemOpened::HeavenGift, system_});
    }
}

/// New players see what to do next: wake a skill, or lead the system on.
void RoleStrongerView::pointTheWay() {
    const auto& rows = traits_.getSkills();
    // The count is also the index of the first sleeping skill. When all are awake it equals
    // rows.size(), and the bounds check below keeps it from being used as an index.
    const size_t next = size_t(role_.countSkills(system_));
    const bool wakes = next < rows.size() && myRole().jinJieSkillIsCanActivited(*rows[next]);
    const auto* last = gameconfig::mountMaxLevel[system_];
    const bool mayAdvance = last && order_ < last->propLevel && page_ <= order_;  // not at a look into the future
    Node* target = wakes ? marks_[next] : mayAdvance ? advance_ : nullptr;
    // Turning pages calls this again and again; as long as the target stays the same the hand is
    // left alone, so one he has tapped away does not come back at once. refresh() clears guided_
    // after a new order to get past this.
    if (std::exchange(guided_, target) == target) return;
    // guided_ already holds the new target and the old one is not kept, so the hand is taken from
    // each place where it may hang.
    for (Node* mark : marks_) SystemGuideModule::removeGuideOnViewChild(mark);
    SystemGuideModule::removeGuideOnViewChild(advance_);
    if (!target) return;
    SystemGuideModule::addGuideOnViewChild(target, {.text = wakes ? "当前技能可激活" : "开始进阶",
                                                    .dir = GuideTip::Dir::AboveLeft,
                                                    .touchDismiss = true,
                                                    .levelCheck = !wakes});
}

// --- how it looks ---

void RoleStrongerView::addModels() {
    if (models_) models_->removeSelf();
    const auto* last = gameconfig::mountMaxLevel[system_];
    // Adds 0 or 1 to the count of pages: at order 3, with higher ones to come, the own page has 4
    // models and another's has 3. Pages count from 1, so the number of a page is its order.
    const bool hasNext = role_.isOwn() && last && order_ < last->propLevel;
    const Size size = role_.isOwn() ? kModel : kModelOfAnother;
    models_ = layout_.add(
        this,
        std::make_unique<PageTableview>(
            PageTableview::Options{
                .count = order_ + hasNext, .viewSize = size, .cellSize = size, .horizontal = true, .selected = 0},
            TableView::Cells{.create = [size] { return ui::newNode(size); },
                             .update =
                                 [system = system_, size](Node& cell, int order) {
                                     // A cell may be filled again for another order, so what it
                                     // held must go first or two models would stand in it.
                                     cell.removeAllChildren();
                                     cell.addChild(newSystemModel(system, order, size));
                                     // no hint lies on its face
                                     const Size face{0.65f * size.width, 0.45f * size.height};
                                     cell.addChild(ui::newNode(face), Vec2{size.width - face.width, 0.2f * size.height})
                                         ->setName(GuideTip::kSpared);
                                 }},
            order_),
        "models");
    models_->setPageChangedHandler([this](int page) { showPage(page); });
    // The handler was set after the table had been built at order_, so the first page has to be
    // shown by hand.
    showPage(order_);
}

// Touches just what depends on the page: caption, arrows, the two buttons and the hand. Besides a
// turn of the page, a new set of models and the server's word on mounts and looks lead here, the
// latter with page_ unchanged, to set look_ right.
void RoleStrongerView::showPage(int order) {
    if (!models_) return;  // the server has told of no order yet
    page_ = order;
    if (caption_) caption_->removeSelf();
    caption_ = layout_.add(this, ui::newCaption(getOrderName(system_, order), 28), "caption");
    previous_->setVisible(role_.isOwn() && order > 1);
    next_->setVisible(role_.isOwn() && order < models_->getCount());
    if (advance_) {
        // While a higher order exists the count is order_ + 1; once it is no more than order_, the
        // highest is reached and the button greys on each page.
        advance_->setGrey(order > order_ || order_ >= models_->getCount());
        pointTheWay();
    }
    if (!look_) return;
    const bool isMount = system_ == kMount, isShown = getShownLook() == RoleModel::getAdvanceKey(system_, order);
    // For a mount the button stays lit on the one he rides, since there it serves to get off.
    // Other looks can be changed but not taken off, so the worn one greys.
    look_->setGrey(order > order_ || (isShown && !isMount));
    look_->setString(isMount ? isShown ? "下马" : "骑乘" : isShown ? "已穿戴" : "穿戴");
}

/// A mount of the wardrobe hides which of his own it stands for; unless the server has told, it is his best.
int RoleStrongerView::getShownLook() const {
    // traits_.skin points to the member of the skin record that belongs to the system; a system
    // without one has no look, which gives 0.
    const int look = traits_.skin ? role_.skin().*traits_.skin : 0;
    if (!look || system_ != kMount || !role_.isOwn()) return look;
    // The first of the two with a row in mount2 wins, so curRideMount goes before the look seen on
    // the character.
    for (const int mount : {myRole().curRideMount, look})
        if (mount > 0 && gameconfig::mount2[mount]) return mount;
    const bool isGarment = gameconfig::fashions_activate2(look, 1);  // else a divine beast carries him, none of these
    // A look that is no garment is returned as it stands. Not being 0, it still counts as riding,
    // so toggleMount() gets him off before it asks for a mount.
    return isGarment ? RoleModel::getAdvanceKey(kMount, order_) : look;
}

void RoleStrongerView::changeLook() {
    const int wanted = RoleModel::getAdvanceKey(system_, page_);
    // Before the first order is known page_ is still 0 and there is nothing to wear.
    if (!models_) return;
    if (page_ > order_) return NotifyOnScreen::add("需要先进阶到" + std::to_string(page_) + "阶");
    if (system_ == kMount) toggleMount(wanted);
    else if (wanted == getShownLook()) NotifyOnScreen::add("已穿戴");
    else ProtoManager::send(m_equip_change_skin_tos{.item_type = system_, .equip_id = wanted});
}

void RoleStrongerView::toggleMount(int mount) {
    const int ridden = getShownLook();
    // Getting on from the ground is not held back by the pause; just getting off is.
    if (!ridden) return RoleController::sendMountUp(mount);
    const int64_t now = GameGlobal().serverTime;
    // After getting off at second 100, a press at 101 is refused and one at 102 goes through. The
    // time is kept in myRole() and not in the page, so opening the page again does not reset it.
    if (now - myRole().leftMountAt < kMountPause) return NotifyOnScreen::add("操作太频繁了，请稍候！");
    myRole().leftMountAt = now;
    RoleController::sendMountDown();
    // Riding the third and looking at the fifth, he gets off and on again at once; looking at the
    // third, he just gets off.
    if (mount != ridden) RoleController::sendMountUp(mount);
}

// --- what it gives ---

void RoleStrongerView::showAttributes() {
    const auto* look = lookAt(system_, order_);
    if (!look) return;
    const auto& skills = traits_.getSkills();
    // Keeps the sum below within the rows, should more skills be counted than the table holds.
    const size_t active = std::min(skills.size(), size_t(role_.countSkills(system_)));
    // The order's own value plus the same field of each active skill: 100 with skills that give 10
    // and 20 is shown as 130. Attributes and combat power are both summed this way.
    const auto sum = [&](int value, int32_t jinjie_skillRow::*ofSkill) {
        for (size_t i = 0; i < active; ++i) value += skills[i]->*ofSkill;
        return std::to_string(value);
    };
    size_t row = 0;
    for (const GrowthAttr& attr : GrowthAttr::all())
        if (attr.isFor(role_.attr().category)) rows_[row++]->setValue(sum(look->*attr.item, attr.skill));
    power_->setString(sum(look->combatPower, &jinjie_skillRow::combat_power));
}

void RoleStrongerView::addSkills() {
    layout_.add(this, ui::newSpr("#role/xitongjineng.png"), "skillsName");
    const Vec2 first = layout_.at("skill"), step = layout_.at("skillStep");
    // Another's page has the names of the skills beside the icons, so just two fit in a line. With
    // five, the sixth skill has place 5 and begins the second line.
    const int inRow = role_.isOwn() ? 5 : 2;
    for (const jinjie_skillRow* skill : traits_.getSkills()) {
        const int number = int(skills_.size()) + 1;
        auto icon = ui::newCustomButton({"#role/" + std::string(skill->skill_icon) + ".png"});
        icon->setAnchorPoint({0.5f, 0.5f});
        icon->setName("skill" + std::to_string(number));
        icon->onClick([this, number] { pressSkill(number); });
        const int place = number - 1;
        const Vec2 at{first.x + step.x * float(place % inRow), first.y - step.y * float(place / inRow)};
        const Size size = icon->getContentSize();
        if (!role_.isOwn()) {
            const bool active = number <= role_.countSkills(system_);
            addChild(ui::newLabel(std::string(skill->skill_name),
                                  {.size = 18, .color = active ? ui::color::def : ui::color::tabOff}),
                     {at.x + size.width / 2 + 6, at.y})
                ->setAnchorPoint({0, 0.5f});
        }
        // skills_, marks_, locks_ and words_ grow together here, and refresh() uses one index for
        // all four, so a skill must add to each of them.
        skills_.push_back(addChild(std::move(icon), at));
        marks_.push_back(addChild(ui::newNode(size), at, 1));  // what does not grey with the icon
        marks_.back()->setAnchorPoint({0.5f, 0.5f});
        locks_.push_back(marks_.back()->addChild(ui::newSpr("#common/lock.png"), {size.width - 12, 13}));
        words_.push_back(addChild(ui::newLabel("可激活", {.size = 17, .color = ui::color::green}), {at.x, at.y - 44}));
    }
}

// With two skills active and the order far enough, number 2 opens the description, 3 the window to
// wake it, and 4 asks him to wake the third first. While the order is too low, he gets the
// description.
void RoleStrongerView::pressSkill(int number) {
    const jinjie_skillRow* skill = traits_.getSkills()[size_t(number) - 1];
    const int active = role_.countSkills(system_);
    const SystemSkillWindow what{{}, skill, order_};
    if (!role_.isOwn() || number <= active || order_ < skill->open_jiewei)
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ADVANCED_SYS_SKILL_TIP_VIEW, what);
    else if (number == active + 1)
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ADVANCED_SYS_SKILL_ACTIVITE_VIEW, what);
    else NotifyOnScreen::add("请先激活上一个技能！");
}

/// Granted with the eleventh order, without any luck.
void RoleStrongerView::addHeavenGift() {
    gift_ = layout_.add(this, ui::newCustomButton({"#tianci/skill_" + std::to_string(system_) + ".png"}), "gift",
                        {0.5f, 0.5f}, 2);
    gift_->onClick([this] {
        // The gift has no skill row, so nullptr goes along and system_ says whose gift is meant.
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ADVANCED_SYS_SKILL_TIP_VIEW,
                                  SystemSkillWindow{kOpen, nullptr, order_, system_});
    });
    layout_.add(this, ui::newLabel("天赐", {.size = 18, .color = ui::color::gold, .stroke = 2}), "giftName", 3);
    giftOrder_ = layout_.add(this,
                             ui::newLabel(std::to_string(SystemTraits::kGiftOrder) + "阶",
                                          {.size = 18, .color = ui::color::red, .stroke = 2}),
                             "giftOrder", 3);
    // The lock is a child of the order label, so refresh() hides both in one go. Its place
    // therefore has to be turned into an offset from the label: 22 to the right of the gift's
    // middle and 20 below it.
    const Vec2 corner = gift_->getPosition() + Vec2{22, -20} - layout_.at("giftOrder");
    giftOrder_->addChild(ui::newSpr("#common/lock.png"), giftOrder_->getBox().center() + corner);
}

/// Who is not that far yet may buy a finer one at once.
void RoleStrongerView::addShowcase() {
    constexpr std::tuple<int, Showcase::Kind, const char*> kSold[] = {
        {kMount, Showcase::Mounts, "极品坐骑"},
        {RoleModel::CHIBANGLOADPOSITION, Showcase::Wings, "极品翅膀"},
        {RoleModel::JUEWEILOADPOSITION, Showcase::Seals, "极品印绶"}};
    // A system that is not in the list leaves showcase_ null, which refresh() checks before it
    // uses sold_.
    for (const auto& [system, kind, text] : kSold)
        if (system == system_) {
            sold_ = kind;
            showcase_ = layout_.add(this, newShowcaseLink(kind, text), "showcase", {0.5f, 0.5f}, 2);
        }
}

// --- gift packs of the system's discount shop ---

int RoleStrongerView::getPackShop() const { return 8000 + traits_.discount; }
void RoleStrongerView::addPacks() {
    // With nobody listening for the discount window the button would do nothing, so packs_ stays
    // null and pointAtPacks() returns at once.
    if (!Dispatcher::hasListener(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW.name)) return;
    packs_ = layout_.add(this, ui::newCustomButton({"#tianci/packs.png"}), "packs", {0.5f, 0.5f}, 2);
    packs_->onClick([this] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW, DiscountWindow{kOpen, traits_.discount});
    });
    AnimationManager::showEffect(packs_, {.id = "shop_roll", .at = packs_->getBox().center(), .z = -1});
    layout_.add(this, ui::newLabel("折扣礼包", {.size = 18, .color = ui::color::gold, .stroke = 2}), "packsName", 3);
}
void RoleStrongerView::pointAtPacks() {
    if (!packs_) return;
    SystemGuideModule::removeGuideOnViewChild(packs_);
    const auto* record = myRole().getEquipUpgradeInfos(system_);
    const auto* row = record ? gameconfig::mount2[RoleModel::getAdvanceKey(system_, record->order)] : nullptr;
    const auto* last = gameconfig::mountMaxLevel[system_];
    const DiscountOffers& offers = DiscountOffers::getInstance();
    // An empty list counts as still for sale, since the answer to the request made in onEnter()
    // may not be here yet.
    const bool mayBuy = offers.of(getPackShop()).empty() || !offers.isSoldOut(getPackShop());
    // The hand shows while a higher order exists and the experience for it is still short. isDue()
    // stands last, so it is asked when all the rest already holds.
    if (row && last && record->order < last->propLevel && record->exp < row->needExp && mayBuy && offer_.isDue())
        SystemGuideModule::addGuideOnViewChild(
            packs_, {.text = offer_.getText(), .dir = GuideTip::Dir::Right, .touchDismiss = true, .levelCheck = false});
}
