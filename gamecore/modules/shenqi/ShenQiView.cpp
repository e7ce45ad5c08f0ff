// 远古之锤: the great hammer.
#include "gamecore/modules/shenqi/ShenQiView.h"

#include "engine/node/Action.h"
#include "gameconfig/thor.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/GameEffects.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/IntroduceView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shenqi/DiscountOffers.h"
#include "gamecore/modules/shenqi/PacksButton.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/modules/shenqi/ShenQiModel.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/ui/ui.h"
#include "proto/thor.h"

namespace {

constexpr Size kHall{528, 502}, kStep{362, 502};
constexpr int kPacks = 1, kPackShop = 8001;
constexpr const char* kQuestion = "shenqiyijianjin7";

ShenQiModel& model() { return ShenQiModel::getInstance(); }
// Integer division drops what is below a whole percent: 500 gives 5%, and so does 550.
std::string percent(int hundredths) { return std::to_string(hundredths / 100) + "%"; }

}  // namespace

// Builds the nodes once; refresh() later fills in what depends on the level, the VIP level and the
// bag. addSkills() must have run by then, since refresh() indexes skills_ by the rows of the skill
// config.
ShenQiView::ShenQiView() : BasePanel({.title = "#shenqi/title1.png"}), layout_("ShenQiView") {
    layout_.add(this, make<Stage>(kHall, Stage::Hall::Empty), "hall", -3);
    Node* light = layout_.add(this, ui::newNode({}), "hammer", -2);
    AnimationManager::showEffect(light, {.id = "leishenzhichui2", .at = {0, -20}, .blend = true});
    hammer_ = layout_.add(this, ui::newSpr("#shenqi/hammer1.png"), "hammer", -1);
    // The two moves cancel out, 10 up and 10 down, so after each cycle of 3.2 seconds the hammer
    // is back at its place and does not drift.
    hammer_->runAction(action::forever(
        action::sequence(action::moveBy(1.6f, {0, 10}, Ease::SineOut), action::moveBy(1.6f, {0, -10}, Ease::SineOut))));
    stage_ = layout_.add(
        this, ui::newLabel("", {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 2}), "stage");
    addSkills();
    addGifts();
    step_ = layout_.add(this,
                        make<GrowthStep>(GrowthStep::Options{
                            .size = kStep, .buttons = {{"升 阶", [this] { forge(); }}}, .top = "已满阶"}),
                        "step");
    step_->getButton()->setName("forge");
    bonus_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::plain}), "bonus", 1);
}

void ShenQiView::addSkills() {
    constexpr float kApart = 63;
    constexpr Size kSlot{60, 104};
    Node* strip = layout_.add(this, ui::newNode({}), "skills");
    const auto& all = ShenQiModel::getSkillConfig();
    for (size_t i = 0; i < all.size(); ++i) {
        // Centres the strip on its node: five skills would stand at -126, -63, 0, 63 and 126. Both
        // operands become float before the subtraction, because in size_t the left half would wrap
        // around instead of going negative.
        const Vec2 at{(float(i) - float(all.size() - 1) / 2) * kApart, 0};
        UIButton* slot = strip->addChild(ui::newHotArea(kSlot), at);
        slot->setAnchorPoint({0.5f, 42 / kSlot.height});
        slot->setName("skill" + std::to_string(i + 1));
        slot->onClick([this, i] { explain(int(i)); });
        const Vec2 middle{30, 54};
        slot->addChild(ui::newSpr("#common/skillbj2.png"), middle, -1)->setScale(0.82f);
        Sprite* icon = slot->addChild(ui::newSpr("icon/skill/2110" + std::to_string(all[i]->skill1) + ".png"), middle);
        icon->setScale(0.64f);
        // Padlock and stage number hang on one node, so refresh() hides or shows both with a
        // single call.
        Node* lock = slot->addChild(ui::newNode(kSlot), {}, 1);
        lock->addChild(ui::newSpr("#common/lock3.png"), middle);
        lock->addChild(ui::newLabel(std::to_string(all[i]->proplevel) + "阶", {.size = 17, .stroke = 2}), {30, 91});
        slot->addChild(
            ui::newLabel(std::to_string(all[i]->multiple) + "倍", {.size = 18, .color = ui::color::gold, .stroke = 2}),
            {30, 12});
        // Kept in the order of getSkillConfig(); refresh() and answered() find a slot by its index
        // in that list.
        skills_.push_back({icon, lock});
    }
}

void ShenQiView::addGifts() {
    UIButton* packs = layout_.add(this, ui::newCustomButton({"#shenqi/packs.png"}), "packs", {0.5f, 0.5f});
    ui::addPacksLight(*packs);
    packs->onClick([] {
        const DiscountOffers& offers = DiscountOffers::getInstance();
        // As long as the shop has no entry in byShop, nothing is known about its stock, and the
        // window opens all the same. Only a shop that is known and sold out is answered with a
        // notice.
        if (offers.byShop.contains(kPackShop) && offers.isSoldOut(kPackShop))
            return NotifyOnScreen::add("今日限购礼包数量不足");
        // Type 1 leads ShenQiZheKouView to shop 8000 + 1, the same one that was tested above as
        // kPackShop.
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW, DiscountWindow{kOpen, kPacks});
    });
}

void ShenQiView::onEnter() {
    BasePanel::onEnter();
    // Three things change what refresh() draws: the level, the role's VIP level, which decides
    // whether the bonus counts, and the goods in the bag, which decide whether the cost can be
    // paid. The direct refresh() further down draws what the model already holds, without waiting
    // for the answers to the requests.
    model().registerModelChanged(scope, &ShenQiModel::level, [this] { refresh(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, [this] { refresh(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    refresh();
    askAnew(scope, [] {
        ProtoManager::send(m_thor_upgrade_info_tos{});
        ShopController::requestShopItems(kPackShop);
    });
}

void ShenQiView::refresh() {
    // Either row may be null. Without a present row the attributes count from 0; without a next
    // row the hammer is at its top, and costs, chance and bonus are left out.
    const auto *now = model().getNow(), *next = model().getNext();
    const std::string stage = std::to_string(model().level) + "阶";
    stage_->setString("远古之锤 · " + stage);
    constexpr int kGrows = 6;  // every so many stages it is forged anew
    // The picture changes every 6 levels and stays at the fourth: levels 0 to 5 show hammer1, 6 to
    // 11 hammer2, 12 to 17 hammer3, and 18 and above hammer4.
    ui::changeSpr(hammer_, "#shenqi/hammer" + std::to_string(std::min(model().level / kGrows + 1, 4)) + ".png");
    GrowthStep::Content content{
        .now = stage, .next = next ? std::to_string(model().level + 1) + "阶" : "", .isTop = !next};
    // The member pointer names the column, so one lambda serves all attributes. At the top the
    // present value goes in as text with an empty second one, as there is nothing to compare it
    // with.
    const auto add = [&](const char* name, int32_t thorRow::*value) {
        const int has = now ? now->*value : 0;
        if (next) content.attributes.emplace_back(name, has, next->*value);
        else content.attributes.emplace_back(name, std::to_string(has), "");
    };
    add("暴击率：", &thorRow::crit);
    add("暴击值：", &thorRow::crit_damage);
    // Toughness is left out while the next stage gives none; at the top it is listed whatever its
    // value.
    if (!next || next->tough) add("韧性：", &thorRow::tough);
    bonus_->setVisible(next != nullptr);
    if (next) {
        const bool has = myRole().attr.super_vip_level >= next->vip;
        content.costs = {{next->needitem, next->neednumber}};
        // The config counts in hundredths of a percent, and the VIP part is added only for a role
        // that has reached next->vip: 3000 with a bonus of 500 gives 35, without it 30. Dividing
        // by 100. instead of 100 keeps fractions, so 1250 stays 12.5.
        content.chance = (next->front_end_success + (has ? next->vip_front_end_success : 0)) / 100.;
        content.room = 48;  // for that, and why the button is grey
        bonus_->setString("VIP" + std::to_string(next->vip) + "成功率加成" + percent(next->vip_front_end_success));
        // The bonus line is shown to everyone while there is a next stage; green means that it is
        // already part of the chance above.
        bonus_->setColor(has ? ui::color::green : ui::color::plain);
    }
    step_->show(content);
    // Comes after show(), which hands the step the costs that canPay() judges. At the top there
    // are no costs, so the button is left alone.
    if (next) ui::setWhyGrey(*step_->getButton(), !step_->canPay(), "材料不足");
    const auto& all = ShenQiModel::getSkillConfig();
    for (size_t i = 0; i < all.size(); ++i) {
        // A skill wakes at its own proplevel, not one above it. explain() draws the same boundary;
        // change both together, or a slot without its lock would still answer with the prompt for
        // a sleeping skill.
        const bool isAwake = all[i]->proplevel <= model().level;
        skills_[i].icon->setGrey(!isAwake);
        skills_[i].lock->setVisible(!isAwake);
    }
}

// The index counts from 0 and is the one captured when the slot was built. A sleeping skill gets
// just the prompt from its row, an awake one the full description.
void ShenQiView::explain(int skill) {
    const auto& row = *ShenQiModel::getSkillConfig()[size_t(skill)];
    if (model().level < row.proplevel) return NotifyOnScreen::add(std::string(row.prompt));
    ui::createIntroduceView(
        "技能说明", std::string(row.skillname) + "<br/>当前等级: <font color='#ffdf5f'>已满级</font><br/>技能效果: " +
                        std::string(row.skill1_desc) + "<br/><font color='#ffdf5f'>当前技能已激活</font>");
}

void ShenQiView::forge() {
    const auto* next = model().getNext();
    if (!next) return NotifyOnScreen::add("神器已满阶");
    // Needing 20 and having 14 leaves 6 missing; at a diamond_good of 5 the question then names 30
    // gold. With enough or more the result is 0 or below, and the request goes out at once with
    // op_type 1, without a question.
    const int missing = next->neednumber - BagModel::getInstance().getGoodsNumByTypeId(next->needitem);
    if (missing <= 0) return send(false);
    ui::createAlertView({.btns = {{},
                                  {.action =
                                       [view = Ref(this)] {
                                           // The question may still be open when the window is
                                           // gone, so the reference is tested first; without a
                                           // window nothing is sent. With one, the request goes
                                           // out with op_type 2, which pays gold for the missing
                                           // material.
                                           if (view) view->send(true);
                                       }}},
                         .text = "材料不足，是否自动花费<font color='#ffdf5f' size='24'>" +
                                 std::to_string(missing * next->diamond_good) + "元宝</font><br/>购买" +
                                 std::to_string(missing) + "个材料进阶？",
                         .alertTag = kQuestion,
                         .silence = AlertView::Silence::Offer});
}

/// One tap pays one try: the next stage costs more than he was told.
void ShenQiView::send(bool isCostGold) { asking_.send(m_thor_upgrade_up_tos{.op_type = isCostGold ? 2 : 1}); }

// Called by the listener for m_thor_upgrade_up_toc once the model holds the new level, on which
// getNowOpenIndex() depends. A refused request and a try that did not succeed both arrive as false
// and show nothing.
void ShenQiView::answered(bool rises) {
    if (!rises) return;
    GameEffects::showRise(this, layout_.at("hammer"));
    // Counts from 1, and 0 stands for no skill opened by this stage. The event carries the number
    // as it is, while skills_ needs one less.
    const int skill = model().getNowOpenIndex();
    if (!skill) return;
    SystemOpened news{kOpen, SystemOpened::ArtifactSkill};
    news.number = skill;
    const Node* icon = skills_[size_t(skill) - 1].icon;
    // The centre of the skill's icon is converted from the icon's own coordinates to those of the
    // screen, since the receiver of the event knows nothing of this panel's nodes.
    news.endPoint = icon->toScreen()(icon->getBox().center());
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW, news);
}

// Ties the hammer to the rest of the game. The server's answers go into ShenQiModel::level, and
// from there the change reaches both the window and the HUD entry; the listeners therefore work
// whether or not the window is open.
MODULE(shenqiHammer) {
    PanelManager::opens<ShenQiView>(EventType::OPEN_CLOSE_SHENQISYSTEM_VIEW, {.may = [](const OpenClose&) {
                                        return GameUtil::mayOpen(GameUtil::LaterSystem::Artifact);
                                    }});
    forgetWithRole([] { model().setModel(&ShenQiModel::level, 0, true); });
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        // An empty reason means that the system is open to this role. Asking on entering the game
        // gives the HUD notice a level to judge before the window is first opened.
        if (GameUtil::whyClosed(GameUtil::LaterSystem::Artifact).empty()) ProtoManager::send(m_thor_upgrade_info_tos{});
    });
    ProtoManager::addListenServer(
        [](const m_thor_upgrade_info_toc& m) { model().setModel(&ShenQiModel::level, m.level, true); });
    ProtoManager::addListenServer(
        [](const m_thor_upgrade_up_toc& m) {
            const bool isHeard = Helper::errorHandler(m.err_code, m.reason);
            // The level is taken from every answer that passes the error check, also when the try
            // itself did not succeed; after an error the model keeps what it had.
            if (isHeard) model().setModel(&ShenQiModel::level, m.level, true);
            // The pending request belongs to the view's type, not to one window, so it is settled
            // here for refusals too and even if the window was closed meanwhile. The window is
            // looked up afterwards and told only if it exists.
            askOnceOf<ShenQiView>().answered();
            if (auto* window = PanelManager::getView<ShenQiView>()) window->answered(isHeard && m.is_upgrade_up_succ);
        },
        ProtoManager::Refusals::Heard);

    HudEntries::provide("shenqi", {.notice = [] { return model().getNotice(); }});
    const auto changed = [] { HudEntries::noticeChanged("shenqi"); };
    // Static, so the two registrations below last as long as the program and not only until this
    // function returns. They cover the level and the stock of iron; a change of either makes the
    // HUD entry's notice be judged again.
    static Scope always;
    model().registerModelChanged(always, &ShenQiModel::level, changed);
    BagModel::getInstance()
        .getKindOfGoodsModelByTypeid(ShenQiModel::kIron)
        .registerModelChanged(always, &GoodsModel::p_goods, changed);
}
