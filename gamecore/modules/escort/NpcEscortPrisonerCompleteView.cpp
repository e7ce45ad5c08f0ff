/*
 * Shows what a prisoner brings at the hand-over and sends the claim for it. The constructor reads
 * grade, times left and pay from the model once and listens for no change, so the model must be up
 * to date before the window is made. The claim buttons pass the chosen multiple to claim, which
 * sends it and closes the window.
 */
#include "gamecore/modules/escort/NpcEscortPrisonerCompleteView.h"

#include "gamecore/common/ClaimButtons.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/escort/EscortGifts.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

NpcEscortPrisonerCompleteView::NpcEscortPrisonerCompleteView(const EscortComplete& escort)
    : BasePanel({.style = 2, .title = "押 送 完 成"}) {
    constexpr int kExperience = 22800100;
    const auto& model = EscortModel::getInstance();
    // Whoever finished for gold led nobody, so the grade of the escort in the model says nothing
    // about his reward.
    const int grade = escort.isSwep ? EscortModel::kBest : model.escort.level;
    const sendNpcExpRow& pay = EscortModel::getPay();
    Layout layout("NpcEscortPrisonerCompleteView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    layout.add(this, ui::newLabel("押送囚犯可获得大量经验和宝石奖励", {.size = 20, .color = ui::color::def}), "text");
    const auto fact = [&](const char* caption, const std::string& value, Color color, const char* place) {
        layout.add(this, make<MultiLabel>(MultiLabel::Parts{{caption}, {value, color}}), place, {0.5f, 0.5f});
    };
    fact("当前囚犯等级：", EscortModel::getName(grade), ui::color::lightBlue, "grade");
    fact("您当前押送囚犯剩余次数：", std::to_string(model.remain) + "次", ui::color::green, "times");
    std::vector<p_goods> rewards{{.typeid_ = kExperience, .num = EscortModel::getExp(grade)}};
    // Grade 3 adds 6 bead pieces and 1 of the gems to the experience; grade 5 adds 10, 1 and the
    // extra reward of his level's row.
    for (const Reward& gift : escortGifts(pay, grade))
        rewards.push_back({.typeid_ = gift.id, .num = int(gift.count), .bind = gift.isBound()});
    layout.add(this, ui::newLabel("押送奖励：", {.size = 20, .color = ui::color::def}), "rewardsName");
    layout.add(this, ui::newRays(), "rewards", -1);
    layout.add(this, make<RewardRow>(rewards, RewardRow::Options{.width = 420, .centered = true}), "rewards");
    // This number labels the offer and comes back through claim, which tells 5 from 3 to choose
    // the type it sends.
    const int times = DungeonModel::isHaveCeleBrationActivity() ? 5 : 3;
    auto* claims =
        layout.add(this,
                   make<ClaimButtons>(ClaimButtons::Options{.offers = {{}, {.times = times, .gold = pay.tripleReward}},
                                                            .claim = [this](int n) { claim(n); },
                                                            .tooPoor = "元宝不足。",
                                                            .step = 260}),
                   "claim");
    // The best offer may be the free one, with a multiple of 1; the words and the side of the hand
    // follow from that.
    const int best = claims->getBest();
    SystemGuideModule::addGuideOnViewChild(claims->getButton(best),
                                           {.text = best > 1 ? "点击" + std::to_string(best) + "倍领取" : "免费领取",
                                            .dir = best > 1 ? GuideTip::Dir::AboveLeft : GuideTip::Dir::AboveRight,
                                            .levelCheck = false});
}

void NpcEscortPrisonerCompleteView::claim(int times) {
    enum { Once = 1, Threefold = 5, Fivefold = 6 };
    // The message wants a type, not the multiple: 1 stays 1, 3 becomes 5, and 5 becomes 6.
    ProtoManager::send(m_send_npc_end_tos{.type = times == 5 ? Fivefold : times > 1 ? Threefold : Once});
    onCloseClickedHandler();
}
