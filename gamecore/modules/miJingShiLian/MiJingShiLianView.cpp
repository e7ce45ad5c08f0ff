#include "gamecore/modules/miJingShiLian/MiJingShiLianView.h"

#include "gameconfig/mapServerVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/TeamCard.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/ContestEntry.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

using Model = MiJingShiLianModel;
static Model& model() { return Model::getInstance(); }

MiJingShiLianView::MiJingShiLianView(const OpenClose& how) { showIndex(std::max(1, how.index)); }

void MiJingShiLianView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] {
        if (GameGlobal().map.mapId == contest_->map) onCloseClickedHandler();
    });
}

/// Who fights only each other stands before the city: masked ones in the dark, else one of each class.
static void addFighters(Node& picture, const Model::Contest& contest) {
    constexpr float kStep = 140, kStaff = 14, kFoot = 32, kScale = 0.80f;
    constexpr struct {
        float aside;
        int category;
        float near, up;
    } kPlaces[] = {{-1, 2, 1, 30}, {1, 3, 1, 30}, {0, 1, 1.16f, 0}};
    const float middle = picture.getContentSize().width / 2 + kStaff;  // which reaches out to the left
    const bool isMasked = &contest == &Model::kMasked;
    for (const auto& [aside, category, near, up] : kPlaces)
        picture.addChild(
            isMasked ? TeamCard::newShade(category, kScale * near) : TeamCard::newFigure(category, kScale * near),
            {middle + aside * kStep, kFoot + up}, 1);
}

void MiJingShiLianView::showIndex(int style) {
    const auto& contest = style == Model::kHonour.style   ? Model::kHonour
                          : style == Model::kMasked.style ? Model::kMasked
                                                          : Model::kTrial;
    if (std::exchange(contest_, &contest) == &contest) return;
    if (page_) page_->removeSelf();
    const Rect inner = getInner();
    setTitleLabel(contest.title);
    page_ = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    page_->addChild(ui::newPage({inner.width, inner.height}), page_->getBox().center());
    const char* place = &contest == &Model::kMasked ? "#crossServer/masked.png" : "#crossServer/arena.png";
    auto* entry = page_->addChild(
        make<ContestEntry>(Size{inner.width, inner.height}, ContestEntry::Options{.activities = {contest.activity},
                                                                                  .rules = contest.rules,
                                                                                  .enter = [this] { enter(); },
                                                                                  .monster = contest.beast,
                                                                                  .picture = contest.beast ? "" : place,
                                                                                  .door = "进入地图"}));
    if (Node* picture = entry->getPicture()) addFighters(*picture, contest);
}

void MiJingShiLianView::enter() const {
    const auto* rules = gameconfig::mapServerVO[contest_->map];
    if (rules && myRole().attr.level < rules->enter_level)
        return NotifyOnScreen::add("等级不足，" + std::to_string(rules->enter_level) + "级才可参加");
    ProtoManager::send(m_race_join_tos{.activity_id = contest_->race});
}

SeeMjslRankView::SeeMjslRankView() : BasePanel({.style = 2, .size = {520, 520}, .title = "积分排名"}) {
    using Table = RankTable<p_race_rank>;
    const Rect inner = getInner();
    addChild(
        make<Table>(Table::Options{
            .size = {inner.width, inner.height},
            .columns = {{.title = "玩家", .text = [](auto& r) { return r.role_name; }, .sign = Table::Sign::Person},
                        {.title = "积分", .width = 130, .text = [](auto& r) { return std::to_string(r.score); }}},
            .isOwn = [](auto& r) { return r.role_id == myRole().base.role_id; }}),
        inner.center())
        ->setRows(model().ranks);
}

class FinalRanks : public RankTable<p_race_place> {
public:
    using RankTable::RankTable;
};

MjslRankView::MjslRankView() : BasePanel({.title = "秘境试炼排行榜"}) {
    const Rect inner = getInner();
    const auto number = [](int64_t p_race_place::*field) {
        return [field](const p_race_place& r) { return std::to_string(r.*field); };
    };
    table_ = addChild(
        make<FinalRanks>(FinalRanks::Options{
            .size = {inner.width, inner.height},
            .columns =
                {{.title = "玩家", .text = [](auto& r) { return r.role_name; }, .sign = FinalRanks::Sign::Person},
                 {.title = "等级", .width = 120, .text = [](auto& r) { return std::to_string(r.lv); }},
                 {.title = "战力", .width = 180, .text = number(&p_race_place::fight_power)},
                 {.title = "积分", .width = 140, .text = [](auto& r) { return std::to_string(r.score); }}},
            .place = [](auto& r) { return PlaceRange(r.rank); },
            .isOwn = [](auto& r) { return r.role_id == myRole().base.role_id; }}),
        inner.center());
}
void MjslRankView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &Model::places, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_race_rank2_tos{.activity_id = Model::kTrial.race}); });
    refresh();
}
void MjslRankView::refresh() { table_->setRows(model().places); }
