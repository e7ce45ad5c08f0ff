#include "gamecore/modules/kfEscort/KFEscortInfoView.h"

#include "gameconfig/npcBaseVo.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/kfEscort/KFEscortController.h"
#include "gamecore/modules/kfEscort/KFEscortEvents.h"
#include "gamecore/modules/kfEscort/KFEscortModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

using Model = KFEscortModel;
static Model& model() { return Model::getInstance(); }
static constexpr const char *kStart = "start", *kEnd = "end", *kCart = "cart", *kRanking = "ranks";
static constexpr float kRanks = 32;  // how high their line is

static std::string link(const std::string& where, const std::string& words, Color colour = ui::color::green,
                        float size = 18) {
    return "<a href='" + where + "'><u>" + HtmlUtil::font(words, colour, size) + "</u></a>";
}
static std::string nameOf(int npc) {
    const auto* row = gameconfig::npcBaseVo[npc];
    return row ? std::string(row->name) : std::string();
}

static void follow(const std::string& where) {
    const auto isTo = [&](const char* what) { return where.starts_with(what); };
    if (isTo(kRanking)) return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_RANK_VIEW, kOpen);
    if (isTo(kCart) && model().info)
        return SkillModule::findOwnMonster(Model::kMap, model().info->pos.tx, model().info->pos.ty);
    if (isTo(kStart))
        return SkillModule::findNpc(model().startNpc(), [](int npc) {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_GET_VIEW, OpenCarts{.npcId = npc});
        });
    if (isTo(kEnd))
        SkillModule::findNpc(std::atoi(where.c_str() + std::string_view(kEnd).size()),
                             [](int npc) { KFEscortController::end(npc); });
}

KFEscortInfoView::KFEscortInfoView() : BossBaseView({.pad = -42, .title = "跨服押镖", .clock = "活动倒计时："}) {
    words_ =
        Layout("KFEscortInfoView")
            .add(getLayer(),
                 make<HtmlLabel>("", HtmlLabel::Options{.width = 280, .fontSize = 18, .stroke = 1.5f, .lineGap = 9},
                                 [](const std::string& where, Vec2) { follow(where); }),
                 "words", {0, 1});
    ranks_ = getLayer()->addChild(ui::newNode({kSize.width, kRanks}));
    ranks_->addChild(ui::newSpr("#kfEscort/ranks.png"), {26, kRanks / 2});
    ranks_
        ->addChild(make<HtmlLabel>(link(kRanking, "查看势力积分排名", ui::color::red, 20),
                                   HtmlLabel::Options{.fontSize = 20, .stroke = 1.5f},
                                   [](const std::string& where, Vec2) { follow(where); }),
                   {44, kRanks / 2})
        ->setAnchorPoint({0, 0.5f});
}

void KFEscortInfoView::onEnter() {
    constexpr float kLooks = 5, kAsks = 60;
    BossBaseView::onEnter();
    const auto watch = [this](auto field) { model().registerModelChanged(scope, field, [this] { refreshSoon(); }); };
    watch(&Model::info), watch(&Model::place);
    TimerManager::every(scope, kLooks, [this](float) { lookForCart(); });
    TimerManager::every(scope, kAsks, [](float) { KFEscortController::askPlaces(); });
    refresh();
}

void KFEscortInfoView::refresh() {
    const auto line = [](const std::string& caption, const std::string& value) {
        return HtmlUtil::font(caption, ui::color::yellow, 18) + value + "<br/>";
    };
    const auto plain = [](const std::string& words) { return HtmlUtil::font(words, ui::color::green, 18); };
    const auto& place = model().place;
    std::string text =
        line("个人贡献积分排名：", plain(place && place->rank_val ? std::to_string(*place->rank_val) : ""));
    if (model().isEscorting()) {
        text += line("押送奖励：", plain(Model::rewardOf(*model().info->task_type).text()));
        std::string before = "送至-";
        for (const int npc : model().endNpcs()) {
            text += line(before, link(kEnd + std::to_string(npc), nameOf(npc)));
            before = "或-";
        }
        if (isFar_) text += link(kCart, "离镖车过远，前往寻找", ui::color::red) + "<br/>";
    } else if (const int npc = model().startNpc()) {
        text += line("押送目标：", plain("无")) + line("前往-", link(kStart, nameOf(npc) + "接取镖车"));
    }
    words_->setString(text.substr(0, text.rfind("<br/>")));
    constexpr float kToEdge = 10;
    const float end = words_->getPosition().y - words_->getContentSize().height - 6 - kRanks;
    ranks_->setPosition(0, end);
    setBackgroundHeight(kSize.height - kHead - end + kToEdge);
}

/// A cart stands still while nobody is with it; where it stands is asked once until it is seen again.
void KFEscortInfoView::lookForCart() {
    if (!model().isEscorting()) return;
    const bool wasFar = std::exchange(isFar_, !ElementsManager::checkOwnMonsterInVisibleRange());
    if (isFar_) NotifyOnScreen::add("当前离镖车太远！");
    if (isFar_ && !wasFar) ProtoManager::send(m_cross_yabiao_monster_info_tos{});
    if (isFar_ != wasFar) refreshSoon();
}
