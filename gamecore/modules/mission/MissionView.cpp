#include "gamecore/modules/mission/MissionView.h"

#include "engine/app/Screen.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MissionController.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

static constexpr float kCell = 85;

static std::string wordsOf(const missionVO& m) {
    const bool done = m.current_status == MissionConstant::STATUS_FINISH;
    std::string words(done ? m.config->completeNpcWorlds : m.config->targetNpcWorlds);
    constexpr std::string_view kHim = "#username#";
    const std::string name = HtmlUtil::plain(myRole().base.role_name);
    for (size_t at = 0; (at = words.find(kHim, at)) != words.npos; at += name.size())
        words.replace(at, kHim.size(), name);
    return words;
}

static int speakerOf(const missionVO& m) { return m.isFinished() ? m.config->completeNpcId : m.config->targetNpcId; }

/// "1|name": said when it is given; "2|name": when it is taken back.
static void speak(const missionVO& m) {
    const std::string voice(m.config->voice);
    const size_t bar = voice.find('|');
    const int moment = m.isFinished() ? 2 : m.current_status == MissionConstant::STATUS_ACCEPT ? 1 : 0;
    if (bar != voice.npos && moment && voice.substr(0, bar) == std::to_string(moment))
        GameMusicManager::playEffect("sounds/voice/" + voice.substr(bar + 1) + ".mp3");
}

MissionView::MissionView(const missionVO& m) : TalkLayer(speakerOf(m), wordsOf(m)), id_(m.id) {
    setName("MissionView");
    endsWithMapOf(speakerOf(m));
    speak(m);
    addRewards(m);
    addHint("点击跳过");
    if (DataGlobal().blackLayer) DataGlobal().blackLayer->setVisible(false);
}
MissionView::~MissionView() {
    if (DataGlobal().blackLayer) DataGlobal().blackLayer->setVisible(true);
}

void MissionView::addRewards(const missionVO& m) {
    Layout layout("MissionView");
    Node* beside = addChild(ui::newNode({}), {besideHim(), 0});
    Node* title = layout.add(beside, ui::newLabel("任务奖励：", {.size = 22, .color = ui::color::green, .stroke = 2}),
                             "jjj1", {0, 0.5f});
    Node* row = layout.add(beside, ui::newNode({}), "jjj2");
    std::vector<Node*> cells;
    const auto amount = [&](int64_t value, const char* icon) {
        if (value <= 0) return;
        Node* cell = cells.emplace_back(row->addChild(ui::newSpr("#common/goodsBj.png")));
        const Vec2 middle = cell->getBox().center();
        cell->addChild(ui::newSpr(icon), middle + Vec2{0, 8});
        Label* text = cell->addChild(
            ui::newLabel(GameUtil::expToOther(value), {.size = 18, .color = ui::color::green, .stroke = 2}));
        text->setAnchorPoint({0.5f, 0});
        text->setPosition(middle.x, 4);
    };
    const int64_t level = myRole().attr.level;  // side quests wait for him, and are worth it later, too
    amount(m.rewardData.expReward + m.config->levelExpReward * level, "#common/icon_exp.png");
    amount(m.rewardData.moneyReward + m.config->levelMoneyReward * level, "#common/icon_jb.png");
    amount(m.rewardData.xiuweiReward, "#common/icon_xw.png");
    for (const auto& item : m.rewardData.rewardArray) {
        cells.push_back(row->addChild(ui::newGoodsItem(item.typeid_, item.count)));
        cells.back()->setAnchorPoint({0.5f, 0.5f});
    }
    // a narrow screen has no room for all of them beside each other
    const int inRow = std::max(1, int((Screen::size().width - besideHim()) / kCell)), count = int(cells.size());
    const int rows = std::max(1, (count + inRow - 1) / inRow), each = std::max(1, (count + rows - 1) / rows);
    for (int i = 0; i < count; ++i)
        cells[size_t(i)]->setPosition(kCell * float(i % each + 1), kCell * float(rows - 1 - i / each));
    title->setPosition(title->getPosition() + Vec2{0, kCell * float(rows - 1)});
}

void MissionView::handle_mission() {
    const missionVO* mission = MissionModel::getInstance().getListMission(id_);
    const int status = mission ? mission->current_status : 0;
    if (status == MissionConstant::STATUS_ACCEPT || status == MissionConstant::STATUS_FINISH)
        MissionController::sendMissionDo(id_);
    removeSelf();
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
}
