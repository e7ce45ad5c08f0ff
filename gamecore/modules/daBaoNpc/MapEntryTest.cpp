/*
 * Drives the entry panels from outside, through a test client. A case sets the player's grade, VIP
 * level, month card and perhaps a pass, opens a panel by its event, taps one button and then looks
 * at the transfer requests that were sent.
 */
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "tests/harness/TestClient.h"

using namespace EventType;

TEST(MapEntry, WhoMayPassIsLedToTheHighestMapThatHeReached) {
    constexpr int kTempleScroll = 20000711, kCavePass = 20000712;
    // The cases set a refusal beside an admission. At grade 6 without VIP the left button leads to
    // 61011, while the enter button of the same panel stays shut until VIP 1 opens 61004. The
    // temple is tried with the pass alone, with the grade alone and with both.
    const struct {
        const Event<OpenClose>& event;
        const char* button;
        int grade, vip;
        bool card;
        int pass;
        int map;  // 0: he is told why not
    } cases[] = {{OPEN_CLOSE_VIP_DABAO_FB_VIEW, "VipDaBaoFBView/enterBtn", 0, 0, false, 0, 0},
                 {OPEN_CLOSE_VIP_DABAO_FB_VIEW, "VipDaBaoFBView/enterBtn", 0, 1, false, 0, 810005},
                 {OPEN_CLOSE_YUEKADABAO_VIEW, "YueKaFBView/enterBtn", 0, 1, false, 0, 0},
                 {OPEN_CLOSE_YUEKADABAO_VIEW, "YueKaFBView/enterBtn", 0, 0, true, 0, 810011},
                 {OPEN_CLOSE_ANQUANGUAJI_FB_VIEW, "AnQuanGuaJiFBView/leftBtn", 0, 0, false, 0, 61008},
                 {OPEN_CLOSE_ANQUANGUAJI_FB_VIEW, "AnQuanGuaJiFBView/leftBtn", 6, 0, false, 0, 61011},
                 {OPEN_CLOSE_ANQUANGUAJI_FB_VIEW, "AnQuanGuaJiFBView/enterBtn", 6, 0, false, 0, 0},
                 {OPEN_CLOSE_ANQUANGUAJI_FB_VIEW, "AnQuanGuaJiFBView/enterBtn", 6, 1, false, 0, 61004},
                 {OPEN_CLOSE_ZHUAN_SHENG_FB_VIEW, "ZhuanShengFBView/enterBtn", 0, 0, false, kTempleScroll, 0},
                 {OPEN_CLOSE_ZHUAN_SHENG_FB_VIEW, "ZhuanShengFBView/enterBtn", 1, 0, false, 0, 0},
                 {OPEN_CLOSE_ZHUAN_SHENG_FB_VIEW, "ZhuanShengFBView/enterBtn", 1, 0, false, kTempleScroll, 810001},
                 {OPEN_CLOSE_XUKONGHAIYU_FB_VIEW, "XuKongHaiYuFBView/enterBtn", 6, 0, false, kCavePass, 820003}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.button) + " " + std::to_string(c.map));
        TestClient client{inGame(level(80))};
        // The role has to be ready before the panel opens, because the view chooses its map once,
        // in its constructor.
        myRole().attr.grade = c.grade;
        myRole().attr.super_vip_level = c.vip;
        DataGlobal().month_vip = c.card;
        // The pass comes in as a server message, so the bag learns of it in the same way as in
        // play.
        if (c.pass)
            client.receive(
                m_goods_update_toc{.goods = {{.id = 5, .typeid_ = c.pass, .num = 1, .bagid = 1, .position = 1}}});
        Dispatcher::dispatchEvent(c.event, kOpen);
        client.tap(c.button);
        // Takes the whole list, since a refusal is proved by its being empty.
        const auto trips = client.allSent<m_map_transfer_tos>();
        // An assertion that ends the test on failure, because the next step reads trips[0].
        ASSERT_EQ(trips.size(), c.map ? 1u : 0u);
        if (c.map) {
            EXPECT_EQ(trips[0].map_id, c.map);
        }
    }
}
