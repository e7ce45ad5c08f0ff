/*
 * Lists two places where children's experience can be gathered, each as a row with a picture, a
 * text and a button. The constructor builds all rows from one table. A tap travels to the row's
 * npc, then closes the main window and this one.
 */
#include "gamecore/modules/children/ChildrenGetItemView.h"

#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

ChildrenGetItemView::ChildrenGetItemView()
    : BasePanel({.style = 2, .size = {604, 320}, .title = "获取经验"}), layout_("ChildrenGetItemView") {
    constexpr int kChildren = 640012;
    const struct {
        const char* text;
        const char* picture;
        // A row that gives no page keeps 0, as the first one does.
        int npc, page = 0;
    } ways[] = {{"雾霾秘境、玛雅神殿、迷雾森林、死亡迷宫和兵戈圣地小怪掉落", "#common/way_fight.png", 10000204},
                {"材料副本-子女副本掉落经验丹", "#common/way_join.png", 10000231, DungeonModel::placeOf(kChildren)}};
    int i = 0;
    for (const auto& [text, picture, npc, page] : ways) {
        // Rows count from 1, so the layout is asked for "back1", "sign1", "way1" and "go1", then
        // for the same names with 2.
        const std::string n = std::to_string(++i);
        layout_.add(this, ui::newPage({584, 112}), "back" + n, -1);
        layout_.add(this, ui::newSpr(picture), "sign" + n);
        layout_.add(this, make<HtmlLabel>(text, HtmlLabel::Options{.width = 320, .fontSize = 20}), "way" + n,
                    Vec2{0, 0.5f});
        // The click copies both numbers, because the table is gone once the constructor ends.
        layout_.add(this, ui::newGreenButton("前 往", {130, 52}), "go" + n)->onClick([npc, page] {
            GameUtil::flyToNpcAndOpen(npc, page);
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHILDREN_MAIN_VIEW, ItemWindow{kClose});
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOTO_GET_ITEM_VIEW, kClose);
        });
    }
}
