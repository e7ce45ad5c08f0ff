// 红包排行: who has drawn most gold out of the holiday's red packets.
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/jieRi/JieRi.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

// The view keeps no ranking of its own. Entering asks for the first page of ten places, and the
// listener below passes the answer to show(), which fills the table.
class PacketRanksView : public BasePanel {
public:
    using Row = p_festival_packet;
    PacketRanksView() : BasePanel({.style = 2, .title = "红包排行"}) {
        const Rect room = getInner();
        addChild(ui::newPage({room.width, room.height}), room.center(), -1);
        // A row counts as the player's own when its role_id equals his and is not 0. Without the
        // first half of that test, rows with no id would be marked as his while his own id is
        // still 0.
        table_ =
            addChild(make<RankTable<Row>>(RankTable<Row>::Options{
                         .size = {room.width - 16, room.height - 12},
                         .columns = {{.title = "角色名",
                                      .text = [](const Row& row) { return row.role_name; },
                                      .sign = RankTableBase::Sign::Person},
                                     {.title = "领取元宝",
                                      .width = 150,
                                      .text = [](const Row& row) { return std::to_string(row.gold); },
                                      .icon = [](const Row&) { return "#common/gold.png"; }}},
                         .isOwn = [](const Row& row) { return row.role_id && row.role_id == myRole().base.role_id; }}),
                     room.center());
        table_->setAnchorPoint({0.5f, 0.5f});
    }
    void onEnter() override {
        BasePanel::onEnter();
        askAnew(scope, [] {
            constexpr int kFirstPage = 1, kPlaces = 10;
            ProtoManager::send(m_festival_hongbao_rank_tos{.index = kFirstPage, .account = kPlaces});
        });
    }
    // The rows go in as they arrive and nothing is sorted here, so their order is the sender's.
    void show(const std::vector<Row>& ranking) { table_->setRows(ranking); }

private:
    RankTable<Row>* table_;
};

}  // namespace

void showPacketRanks() { PanelManager::pushAnew(make<PacketRanksView>()); }

MODULE(jieRiPackets) {
    ProtoManager::addListenServer([](const m_festival_hongbao_rank_toc& m) {
        // The panel may be gone by the time the answer comes; getView then yields null and the
        // answer is dropped.
        if (auto* view = PanelManager::getView<PacketRanksView>()) view->show(m.list);
    });
}

SHOW_VIEW(PacketRanksView) {
    myRole().base.role_id = 77;
    showPacketRanks();
    std::vector<p_festival_packet> ranking;
    // Ten rows fall from 999 by 87 each, down to 216. The third takes id 77, the one given to the
    // player above, so that the table has an own row to mark.
    for (int i = 0; i < 10; ++i) ranking.push_back({i == 2 ? 77 : i + 1, ViewRegistry::somebody(i), 999 - 87 * i});
    PanelManager::getView<PacketRanksView>()->show(ranking);
}
