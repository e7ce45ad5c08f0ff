// 命令行: a developer's wishes, typed.
#include "gamecore/modules/gm/CmdView.h"

#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/node/EditBox.h"
#include "gameconfig/cmdConfig.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/DropDownMenu.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/gm/GmEvents.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/gm.h"

namespace {

/// What was entered last, by command.
struct Entered {
    // choice counts from 0 and picks the same position in the row's name and index columns. typed
    // has one text for each default value.
    struct Values {
        size_t choice = 0;
        std::vector<std::string> typed;
    };
    // Held in a singleton and not in the panel, so the values outlast its closing.
    std::map<int, Values> of;
};
// Fills in the defaults on first use, so typed[i] exists for every i below row.def.size(). The
// reference stays good while other commands are added, since a std::map doesn't move its entries.
Entered::Values& entered(const cmdConfigRow& row) {
    auto& values = singleton<Entered>().of[row.id];
    if (values.typed.empty())
        for (const auto text : row.def) values.typed.emplace_back(text);
    return values;
}

/// "set_soul 2 99999": the word, the choice, what was typed.
std::string lineOf(const cmdConfigRow& row) {
    const auto& values = entered(row);
    std::string line(row.gm);
    // What is sent is the number from the index column, not the position: with index {1, 2},
    // choice 1 sends 2.
    if (!row.index.empty()) line += " " + std::to_string(row.index[values.choice]);
    for (const std::string& typed : values.typed) line += " " + typed;
    return line;
}

// One command: its name, a choice if it has one, a box for each value, and the button that sends
// it. The row holds no values of its own; the widgets write to entered(), and lineOf() reads from
// there.
class CommandRow : public Node {
public:
    CommandRow(const cmdConfigRow& row, float width) : row_(row) {
        constexpr float kNames = 200, kGap = 8, kButton = 128, kHigh = 44;
        setContentSize({width, 60});
        setName(std::string(row.gm));
        addChild(ui::new9Spr("#common/smallBj.png", {width, 56}), getBox().center(), -1);
        addChild(ui::newLabel(std::string(row.lab), {.color = ui::color::def}), {14, 30})->setAnchorPoint({0, 0.5f});
        // what is chosen or typed shares the room between the name and the button
        const size_t count = row.def.size() + (row.index.empty() ? 0 : 1);
        // At a width of 800, one choice and one box get (800 - 200 - 128) / 2 = 236 each. The
        // max() keeps a command without values from dividing by zero.
        const float each = (width - kNames - kButton) / float(std::max<size_t>(count, 1));
        float x = kNames + each / 2;
        if (!row.index.empty()) {
            choice_ = addChild(ui::newCommonButton("", {each - kGap, kHigh}), {x, 30});
            choice_->addChild(ui::newSpr("#common/morebelow.png"), {each - kGap - 26, kHigh / 2}, 1);
            choice_->onClick([this] { choose(); });
            x += each;
        }
        for (size_t i = 0; i < row.def.size(); ++i, x += each) {
            // There may be fewer tips than values; the rest get an empty one.
            const std::string tip(i < row.tips.size() ? row.tips[i] : "");
            auto* box = addChild(ui::newEditBox({.size = {each - kGap, kHigh - 2},
                                                 .text = entered(row).typed[i],
                                                 .placeholder = tip,
                                                 .fontSize = 20}),
                                 {x, 30});
            // Stored on each event of the box, so the button finds the current text without a
            // separate step to take it over.
            box->onEvent = [this, i, box](EditBox::Event) { entered(row_).typed[i] = box->getString(); };
            // A box that already holds its default shows no placeholder, so the tip also stands
            // beside it in grey, unless it would just repeat the default.
            if (tip != row.def[i])
                addChild(ui::newLabel(tip, {.size = 18, .color = ui::color::grey}), {x + each / 2 - 18, 30}, 1)
                    ->setAnchorPoint({1, 0.5f});
        }
        auto* go = addChild(ui::newBlueButtonSmall("执 行", {104, 44}), {width - 66, 30});
        go->setName("go");
        // The line is put together at the click, so it carries the latest choice and texts.
        go->onClick([this] { ProtoManager::send(m_gm_command_tos{.text = lineOf(row_)}, true); });
        show();
    }

private:
    void show() {
        if (choice_) choice_->setString(std::string(row_.name[entered(row_).choice]));
    }
    void choose() {
        DropDownMenu::Options menu;
        for (const auto name : row_.name) menu.names.emplace_back(name);
        // The menu hangs on the window layer and not on this row, so it may still be there when
        // the row is gone; the Ref tells whether it is.
        menu.listener = [self = Ref<CommandRow>(this)](int picked) {
            if (!self) return;
            // The menu counts from 1, choice from 0.
            entered(self->row_).choice = size_t(picked) - 1;
            self->show();
        };
        Node* layer = LayerManager().windowLayer;
        auto view = make<DropDownMenu>(std::move(menu));
        const Size size = view->getContentSize();
        const Vec2 at = choice_->toScreen()({0, 0});
        // The menu hangs down from the lower left corner of the button and is pushed back if it
        // would leave the screen. With the corner at y 100 and a menu 300 high, 100 - 300 = -200
        // becomes 0.
        layer->addChild(
            std::move(view),
            layer->fromScreen({at.x, std::clamp(at.y - size.height, 0.f, Screen::size().height - size.height)}),
            PanelManager::getNextOrder());
    }

    // Refers to the row in the config table without a copy, so that row has to outlive this node.
    const cmdConfigRow& row_;
    UIButton* choice_ = nullptr;
};

/// The groups of the catalogue: one value, a choice, both, two values.
Owned<Node> page(Size room, std::vector<int> groups) {
    constexpr float kStep = 62;
    std::vector<const cmdConfigRow*> rows;
    for (const auto& row : gameconfig::cmdConfig.rows())
        if (std::count(groups.begin(), groups.end(), int(row.group))) rows.push_back(&row);
    auto list = ui::newNode({room.width - 24, kStep * float(rows.size())});
    // The y axis points up, so the first command gets the highest place: of three, row 0 stands at
    // 2 * 62 = 124 and row 2 at 0.
    for (size_t i = 0; i < rows.size(); ++i)
        list->addChild(make<CommandRow>(*rows[i], room.width - 24), Vec2{0, kStep * float(rows.size() - 1 - i)});
    auto page = ui::newNode(room);
    page->addChild(ui::newPage(room), page->getBox().center(), -1);
    page->addChild(
        ui::newScrollview(std::move(list), {room.width - 20, room.height - 16}, ScrollArea::Direction::Vertical, true),
        {10, 8});
    return page;
}

}  // namespace

// The first tab takes group 1 and the second groups 2 to 4. A command with another group number
// appears in neither, so a new group has to be added here.
CmdView::CmdView()
    : UITabBasePanel({.title = "命 令 行"},
                     {{"一个数值", [](Size room) { return page(room, {1}); }}, {"其他命令", [](Size room) {
                                                                                    return page(room, {2, 3, 4});
                                                                                }}}) {}

MODULE(cmdView) {
    // Without debug mode neither the window nor the HUD entry is registered.
    if (!GameGlobal().isDebug) return;
    PanelManager::opens<CmdView>(EventType::OPEN_CLOSE_CMD_VIEW);
    HudEntries::provide("gm", {.isOpen = [] { return true; }});
}

SHOW_VIEW(CmdView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CMD_VIEW, kOpen); }
SHOW_VIEW(CmdViewOthers) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CMD_VIEW, OpenClose{.index = 2}); }
