/*
 * Draws a panel that lists the invaded maps in two columns, beside the needed level, the hours and
 * a hint. The constructor gathers the map ids from the invade table, and each cell fills itself
 * from the news that YiJieRuQinModel holds. Once entered, the panel asks the server for new
 * numbers and keeps asking at intervals; a change of the model's maps leads to refresh, which has
 * the list fill its cells again. A click in a cell ends in the static enter, which checks the
 * level before it sends the request.
 */
#include "gamecore/modules/yiJieRuQin/YiJieRuQinView.h"

#include "gameconfig/activity.h"
#include "gameconfig/invade.h"
#include "gameconfig/mapServerVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MapPicture.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/yiJieRuQin/YiJieRuQinModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/invade.h"

namespace {

constexpr int kInvasion = 55, kEnvoy = 10000237, kRules = 108, kForts = 8;

/// What each fort is known by: its gate, its tents, a tower …
struct Sight {
    int map, x, y;
};
// Where the picture of each map is centred. A map that is not listed here still gets a picture,
// since Fort::show then falls back to land_->show(mapId).
constexpr Sight kSights[] = {{850001, 34, 32}, {850002, 31, 34}, {850003, 32, 36}, {850004, 31, 36},
                             {850005, 41, 33}, {850006, 20, 14}, {850007, 20, 14}, {850008, 46, 28}};

int entryLevel() {
    // Without a row for this activity the level is 0, so the checks on this side hold nobody back.
    const auto* row = gameconfig::activity[kInvasion];
    return row ? row->level : 0;
}

/// One fort: its name over how many are there and what happens, the way in at the right.
class Fort : public Node {
public:
    explicit Fort(std::function<void(int)> enter) : Node({434, 84}) {
        Layout layout("YiJieRuQinView");
        land_ = layout.add(this, make<MapPicture>(Size{104, 72}), "fortLand");
        name_ = layout.add(this, ui::newLabel("", {.size = 22, .color = ui::color::def}), "fortName", {0, 0.5f});
        state_ = layout.add(this, ui::newLabel("", {.size = 18}), "fortState", {0, 0.5f});
        players_ =
            layout.add(this, ui::newLabel("", {.size = 17, .color = ui::color::plain}), "fortPlayers", {0, 0.5f});
        go_ = layout.add(this, ui::newBlueButtonSmall("进入地图"), "fortEnter");
        go_->setCoolingTime(1);  // he is on his way
        // The map is read from mapId_ at the click, not when the cell is built, so a cell that is
        // filled again for another row sends the map that it shows now.
        go_->onClick([this, enter = std::move(enter)] { enter(mapId_); });
    }
    // Runs again on every flush of the list, so each part that depends on the map is set anew
    // here, the colour and the button's face included.
    void show(int mapId) {
        struct State {
            const char* text;
            Color color;
        };
        static constexpr State kStates[] = {
            {"BOSS正在入侵", ui::color::green}, {"等待下次入侵", ui::color::grey}, {"所有入侵结束", ui::color::grey}};
        mapId_ = mapId;
        const auto* sight = std::ranges::find(kSights, mapId, &Sight::map);
        if (sight != std::end(kSights)) land_->lookAt(mapId, sight->x, sight->y, 2.2f);
        else land_->show(mapId);
        const auto& maps = YiJieRuQinModel::getInstance().maps;
        const auto it = maps.find(mapId);
        // A map that the server has told nothing about yet gets a default MapNews, and the cell
        // can still be filled.
        const YiJieRuQinModel::MapNews news = it == maps.end() ? YiJieRuQinModel::MapNews{} : it->second;
        const auto* rules = gameconfig::mapServerVO[mapId];
        name_->setString(rules ? std::string(rules->map_name) : std::string());
        players_->setString("地图人数:" + std::to_string(news.players) + "人");
        // States count from 1 and the array from 0: state 2 reads kStates[1], 等待下次入侵. The clamp
        // keeps the index within the three entries, so a state of 5 reads as 3.
        const State& state = kStates[std::clamp(news.state, 1, 3) - 1];
        state_->setString(state.text);
        state_->setColor(state.color);
        go_->changeBtnImg(ui::facesOf(news.state == 1 ? "redSmallBtn" : "blueSmallBtn"));
        // The same comparison stands in enter, which also tells the player in words which level is
        // needed.
        go_->setGrey(myRole().attr.level < entryLevel());
    }

private:
    MapPicture* land_;
    Label *name_, *state_, *players_;
    UIButton* go_;
    int mapId_ = 0;
};

}  // namespace

YiJieRuQinView::YiJieRuQinView() : BasePanel({.title = "异邦入侵"}) {
    Layout layout("YiJieRuQinView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -1);
    const auto line = [&](const char* caption, const std::string& text, const char* place, Color color) {
        layout.add(this,
                   make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {text, color}},
                                    MultiLabel::Options{.fontSize = 20}),
                   place);
    };
    const int level = entryLevel();
    // Light blue once the role has reached the level, red below it; a role exactly at the level
    // may take part.
    line("参与等级:", std::to_string(level) + "级", "level",
         myRole().attr.level >= level ? ui::color::lightBlue : ui::color::red);
    line("活动时间:", GameUtil::getAcitityTimeByNpcType(kEnvoy, 3), "times", ui::color::lightBlue);
    layout.add(this, ui::newHelpButton(kRules), "helpBtn");
    Label* hint =
        layout.add(this,
                   ui::newLabel("提示：异邦BOSS每5分钟入侵一波，4分30秒内未能击杀，则BOSS逃脱，继续等待下一BOSS。",
                                {.size = 18, .color = ui::color::plain}),
                   "hint");
    hint->setAlign(Label::Align::Center);
    // Rows of the invade table are asked for by the ids 1 to 8, and missing ones are skipped. The
    // loop must come before the list is made, which takes its count from maps_.
    for (int i = 1; i <= kForts; ++i)
        if (const auto* plan = gameconfig::invade[i]) maps_.push_back(plan->map_id);
    // Rows are numbered from 1, hence i - 1: row 1 shows maps_[0]. Eight cells in two columns make
    // four lines, and 4 * 84 + 3 * 4 = 348 fills the height of the view exactly.
    list_ = layout.add(
        this,
        ui::newSimpleTableview(
            {.count = int(maps_.size()),
             .viewSize = {876, 348},
             .cellSize = {434, 84},
             .gap = 4,
             .columns = 2,
             .selected = 0,
             .off = "#common/celBg1_1.png"},
            [] { return make<Fort>(enter); }, [this](Fort& fort, int i) { fort.show(maps_[size_t(i) - 1]); }),
        "forts");
}

void YiJieRuQinView::onEnter() {
    BasePanel::onEnter();
    // The listener is in place before the first request goes out, so the answer finds it.
    YiJieRuQinModel::getInstance().registerModelChanged(scope, &YiJieRuQinModel::maps, [this] { refreshSoon(); });
    const auto ask = [] { ProtoManager::send(m_invade_role_num_tos{}); };
    askAnew(scope, ask);
    constexpr float kAsks = 10;  // a wave comes, a boss falls, and all have gone
    TimerManager::every(scope, kAsks, [ask](float) { ask(); });
}
// Only the cells are filled again; the lines for level and hours keep what the constructor wrote.
void YiJieRuQinView::refresh() { list_->flushView(); }

// Static, so the cells can call it without holding a pointer to the panel.
void YiJieRuQinView::enter(int mapId) {
    if (myRole().attr.level < entryLevel())
        return NotifyOnScreen::add("需人物等级达到" + std::to_string(entryLevel()) + "才能进入该地图");
    ProtoManager::send(m_invade_enter_tos{.map_id = mapId});
}
