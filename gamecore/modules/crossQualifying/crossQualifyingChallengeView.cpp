#include "gamecore/modules/crossQualifying/crossQualifyingChallengeView.h"

#include "gameconfig/cross_rankmatch.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingModel.h"
#include "gamecore/modules/crossQualifying/TierPicture.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

using Model = CrossQualifyingModel;
static Model& model() { return Model::getInstance(); }
static constexpr Size kCard{216, 406};

static void askToBuy() {
    const auto* rules = gameconfig::cross_rankmatch[1];
    if (!rules) return;
    ui::createAlertView(
        {.btns = {{"取 消"},
                  {"确 定", [] { ProtoManager::send(m_cross_rankmatch_buy_refresh_num_tos{.buy_num = 1}); }}},
         .text = "是否确定花费" + std::to_string(rules->refresh_gold) + "元宝购买1次刷新对手次数？"});
}

crossQualifyingChallengeView::crossQualifyingChallengeView()
    : BasePanel({.title = "选择对手"}), layout_("crossQualifyingChallengeView") {
    layout_.add(this, ui::newPage({getInner().width, getInner().height}), "page", -1);
    const auto fact = [&](const char* caption, const char* place) {
        return layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{caption}, {"", ui::color::green}}), place);
    };
    challengeTimes_ = fact("今日挑战次数：", "challengeTimes");
    fact("我的战力：", "fight")->setString(std::to_string(myRole().fight.combat_power));
    freeTimes_ = fact("免费次数：", "freeTimes");
    clock_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::plain}), "clock", {0, 0.5f});
    layout_.add(this, ui::newBlueButtonSmall("换一批", {116, 44}), "changebtn")->setCoolingTime(1)->onClick([] {
        ProtoManager::send(m_cross_rankmatch_refresh_mirror_tos{});
    });
    addBtn_ = layout_.add(this, ui::newCustomButton({"#common/add_normal.png"}), "addBtn");
    addBtn_->setVisibleEnable(false);
    addBtn_->onClick(askToBuy);
}

void crossQualifyingChallengeView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &Model::offer, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_cross_rankmatch_mirror_info_tos{}); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    refresh();
}

void crossQualifyingChallengeView::tick() {
    if (!model().offer) return;
    const int64_t end = model().offer->auto_refresh_now, left = end - GameGlobal().serverTime;
    clock_->setString(GameUtil::getFormatTimes2(std::max<int64_t>(0, left)) + "后自动刷新对手");
    if (left <= 0 && std::exchange(askedAgain_, end) != end) ProtoManager::send(m_cross_rankmatch_mirror_info_tos{});
}

void crossQualifyingChallengeView::refresh() {
    if (cards_) cards_->removeSelf();
    cards_ = layout_.add(this, ui::newNode({}), "cards");
    const auto& offer = model().offer;
    if (!offer) return;
    challengeTimes_->setString(std::to_string(offer->free_challenge_num));
    challengeTimes_->setColor(offer->free_challenge_num > 0 ? ui::color::green : ui::color::red, 2);
    freeTimes_->setString(std::to_string(offer->free_mirror_num));
    addBtn_->setVisibleEnable(offer->free_mirror_num <= 0);
    const auto count = float(offer->mirror_list.size());
    for (float i = 0; const auto& mirror : offer->mirror_list)
        addMirror(mirror, {(i++ - (count - 1) / 2) * (kCard.width + 6), 0});
    tick();
}

void crossQualifyingChallengeView::addMirror(const p_ladder_mirror& mirror, Vec2 at) {
    Node* card = cards_->addChild(ui::newNode(kCard), at);
    card->setAnchorPoint({0.5f, 0.5f});
    card->setName("mirror");
    card->addChild(ui::new9Spr("#common/smallBj.png", kCard), card->getBox().center(), -1);
    const float middle = kCard.width / 2;
    const auto text = [&](const std::string& words, float size, Color colour, float y) {
        Node* label = card->addChild(ui::newLabel(words, {.size = size, .color = colour}), {middle, y});
        label->setScale(std::min(1.f, (kCard.width - 16) / std::max(1.f, label->getContentSize().width)));
    };
    text(mirror.role_name, 20, ui::color::def, kCard.height - 22);
    text(CrossHub::nameOf(mirror.server_name, ""), 17, ui::color::plain, kCard.height - 46);
    Stage* hall = card->addChild(make<Stage>(Size{kCard.width - 16, 212}), {middle, 236});
    const HeroLook armed = getClassLook(mirror.category, 8);
    hall->addChild(ui::createPlayerManager(armed.sex, armed.skin, 0.62f),
                   {hall->getContentSize().width / 2, hall->getFeet()});
    card->addChild(make<TierPicture>(Tier{mirror.dan, mirror.dan_level}, TierPicture::Look::Line), {middle, 108});
    card->addChild(make<MultiLabel>(MultiLabel::Parts{{"战力："}, {std::to_string(mirror.power), ui::color::green}},
                                    MultiLabel::Options{.fontSize = 18}),
                   {middle, 76})
        ->setAnchorPoint({0.5f, 0.5f});
    auto* button =
        card->addChild(ui::newRedSmallButton(mirror.is_challenge ? "已挑战" : "挑 战", {130, 44}), {middle, 36});
    button->setName("btn");
    button->enable(!mirror.is_challenge);
    button->onClick([this, id = mirror.role_id] { challenge(id); });
}

void crossQualifyingChallengeView::challenge(int64_t mirror) {
    if (!model().offer || model().offer->free_challenge_num <= 0)
        return NotifyOnScreen::add("今日挑战次数已用完，请明日再来！");
    asked_.send(m_cross_rankmatch_challenge_tos{.mirror_role_id = mirror});
}
