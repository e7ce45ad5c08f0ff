#include "engine/drive/Drive.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/mainUI/PkValueClearView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

TEST(PkValueClear, GoldIsOnlySpentOnWhatThereIsAndAfterAQuestion) {
    TestClient client{inGame(level(50))};
    myRole().base.pk_points = 0;
    PanelManager::push(make<PkValueClearView>());
    client.frames();
    client.tap("PkValueClearView/clearbtn");
    client.play("read 当前PK值为零 1");
    myRole().base.pk_points = 150;
    client.seconds(1.1);
    client.tap("PkValueClearView/clearbtn");
    client.play("read 您是否花费150元宝清空PK值？ 1");
    EXPECT_TRUE(client.allSent<m_role2_pkpoint_clean_tos>().empty());
    client.tap("AlertView/确 定");
    EXPECT_EQ(client.allSent<m_role2_pkpoint_clean_tos>().size(), 1u);
    myRole().base.pk_points = 0;
    client.receive(m_role2_pkpoint_clean_toc{});
    client.frames();
    EXPECT_EQ(Drive::find("PkValueClearView/pkvaluelabel")->getText(), "0");
}
