// 百服庆典: the game has a hundred servers, and all of them celebrate.
#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/baifu_all.h"
#include "gameconfig/baifu_choujiang.h"
#include "gameconfig/baifu_danri.h"
#include "gameconfig/baifu_denglu.h"
#include "gameconfig/baifu_hongbao.h"
#include "gameconfig/baifu_ji_zi.h"
#include "gameconfig/baifu_nobility.h"
#include "gameconfig/baifu_recharge_rank.h"
#include "gameconfig/baifu_wa_bao.h"
#include "gameconfig/compose.h"
#include "gameconfig/mergeServerGiftVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskOnce.h"
#include "gamecore/common/GameEffects.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/config/Materials.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/GiftPage.h"
#include "gamecore/events/PrizeRing.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/events/SpendingRank.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/baiFu/BaiFuEvents.h"
#include "gamecore/modules/login/ServerList.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/baifu.h"
#include "proto/forge.h"
#include "proto/ranking.h"

namespace {

enum Kind {
    Login = 1,
    DoubleExp,
    RedPacket,
    Siege,
    Boss,
    Keys,
    Characters,
    Marsh,
    DayRecharge,
    Lottery,
    Ranking,
    Rebate,
    Nobility = 99
};
constexpr int kDraw = 1, kCollect = 2;

struct BaiFu : EventModel {
    void ask(int type) override {
        if (type == Ranking)
            return ProtoManager::send(m_ranking_list_tos{.rank_key = RankingModel::KEY_RECHARGE}), void();
        ProtoManager::send(m_bf_info_tos{.type = type});
        if (type == Siege) ProtoManager::send(m_bf_info_tos{.type = Nobility});
    }
    void claim(int type, int id) override { ProtoManager::send(m_bf_fetch_tos{.type = type, .id = id}); }
    bool isOn() const override {
        return std::ranges::any_of(times, [](const auto& t) { return t.is_open; });
    }
    const p_bf_time* timeOf(int kind) const {
        const auto it = std::ranges::find(times, kind, &p_bf_time::id);
        return it == times.end() ? nullptr : &*it;
    }
    std::vector<p_bf_time> times;
    int drawsLeft() const { return get(Lottery).isKnown ? lottery.times : 0; }
    bool collect() { return collecting.send(m_bf_fetch_tos{.type = Lottery, .id = kCollect}); }
    m_bf_lottery_toc lottery;
    bool isRunning = false;  // the light, to the prize that was drawn
    AskOnce collecting;
};
BaiFu& celebration() { return singleton<BaiFu>(); }

using Goals::gift;
int prizeOf(int cell) {
    const auto* row = gameconfig::baifu_choujiang[cell];
    return row ? row->gold_count : 0;
}

std::vector<Goal> recharges(int) {
    std::vector<Goal> goals;
    for (const auto& row : gameconfig::baifu_danri.rows())
        goals.push_back({.id = row.activity,
                         .text = "当天充值" + std::to_string(row.gold) + "元宝",
                         .rewards = gift(row.reward_id)});
    return goals;
}

/// Twelve heaps of gold and a light that runs around them.
class LotteryPage : public EventPage {
public:
    explicit LotteryPage(const Place& place) : EventPage(place) {
        addChild(ui::newScene("#baiFu/towers.png", place.size), getBox().center(), -1);
        ring_ = addChild(make<PrizeRing>(PrizeRing::Options{
                             .size = {110, 92},
                             .cell =
                                 [](int cell) {
                                     const int gold = prizeOf(cell);
                                     return PrizeRing::newHeap(gold, gold ? std::to_string(gold) + "元宝" : "再接再厉");
                                 },
                             .collect =
                                 [](int won) {
                                     celebration().isRunning = false;
                                     if (celebration().lottery.is_reward && prizeOf(won)) celebration().collect();
                                 },
                             .stopped =
                                 [](int won) {
                                     const int gold = prizeOf(won);
                                     NotifyOnScreen::add(gold ? "恭喜你中奖了,获得" + std::to_string(gold) + "元宝！"
                                                              : "多谢抽奖，请再接再厉！");
                                 }}),
                         Vec2{place.size.width / 2, place.size.height / 2});
        ring_->setAnchorPoint({0.5f, 0.5f});
        Node& middle = *ring_->getMiddle();
        const Vec2 at{middle.getContentSize().width / 2, middle.getContentSize().height / 2};
        button_ = middle.addChild(ui::newRedButton("开始抽奖"), at + Vec2{0, 42});
        button_->setName("draw");
        button_->setCoolingTime(1);
        button_->onClick([this] { drawPrize(); });
        const Vec2 below = at - Vec2{0, 6};
        middle.addChild(ui::new9Spr("#common/countplate.png", {156, 34}), below);  // over the sign of the gate
        left_ = middle.addChild(ui::newLabel("", {.size = 19, .color = ui::color::yellow}), below);
        left_->setAnchorPoint({0.5f, 0.5f});
        auto* log = middle.addChild(ui::newBlueButton("抽奖记录", {130, 46}), at - Vec2{0, 54});
        log->setCoolingTime(1);
        log->onClick([] { ProtoManager::send(m_bf_log_tos{}); });
    }

private:
    void show(const EventRecord&) override {
        if (ring_->isSpinning()) return;
        auto& now = celebration().lottery;
        left_->setString("剩余" + std::to_string(celebration().drawsLeft()) + "次");
        if (const int drawn = std::exchange(now.reward_id, 0)) celebration().isRunning = true, ring_->spin(drawn);
    }
    void drawPrize() {
        const auto* time = celebration().timeOf(Lottery);
        if (!time || !time->is_open) return NotifyOnScreen::add("活动未开启");
        if (ring_->isSpinning()) return NotifyOnScreen::add("抽奖进行中，请耐心等待结果！");
        if (celebration().drawsLeft() <= 0) return NotifyOnScreen::add("抽奖次数不足！");
        claim(kDraw);
    }
    PrizeRing* ring_;
    UIButton* button_;
    Label* left_;
};

GiftPage packet() {
    const auto [least, most] =
        std::ranges::minmax_element(gameconfig::baifu_hongbao.rows(), {}, &baifu_hongbaoRow::gold);
    const std::string range = std::to_string(least->gold) + "-" + std::to_string(most->gold);
    return {.picture = "#jieRi/packet.png",
            .news =
                [] {
                    const EventRecord& now = celebration().get(RedPacket);
                    const int64_t today = now.goals.empty() ? 0 : now.goals[0].progress;
                    return "今日领取元宝：" + HtmlUtil::font(std::to_string(today), ui::color::yellow, 20) +
                           "　总共领取元宝：" + HtmlUtil::font(std::to_string(now.total), ui::color::yellow, 20);
                },
            .ready = "打开红包",
            .taken = "已领取",
            .promise = "绑定元宝",
            .example = {GiftPage::Example::kBoundIngots, range}};
}
GiftPage leading(std::string text, std::string way, std::function<void()> go, GoodsList goods = {},
                 bool leaves = true) {
    return {.picture = "#baiFu/towers.png",
            .text = std::move(text),
            .rewards = [goods = std::move(goods)] { return goods; },
            .way = std::move(way),
            .go = std::move(go),
            .leaves = leaves};
}
GiftPage boss() {
    constexpr int kBoss = 22001001, kMap = 51003;
    const auto* monster = gameconfig::monsterVO[kBoss];
    std::vector<IdCount> drops;
    for (const int id : monster ? monster->DropShowId : std::vector<int32_t>()) drops.push_back({id, 1});
    GiftPage page = leading(
        "超级首领" + (monster ? "【" + std::string(monster->displayName) + "】" : "") + "每日降临，人人有份。",
        "前往击杀", [] { SceneModule::startChangeMap(kMap, 24, 92); }, drops);
    page.picture.clear();
    page.monster = kBoss;
    page.beyond = 0.24f;
    return page;
}
GiftPage siege() {
    std::vector<int> gifts;
    for (const auto& row : gameconfig::baifu_nobility.rows()) gifts.push_back(row.reward_id);
    const auto take = [] { celebration().claim(Nobility, 0); };  // whose guild has won knows the server
    return {.rewards = [gifts] { return GoodsList(GameUtil::getGiftByCategory(gifts)); },
            .way = "领取奖励",
            .go = take,
            .claim = [take](int, int) { take(); }};
}
/// The lord chooses one of these; for members there is the page's own gift.
std::vector<Goal> lordly(int) {
    constexpr int kLordly = 14;
    std::vector<Goal> goals;
    for (const auto* row : gameconfig::mergeServerGiftVO_type[kLordly]) {
        const std::vector<Reward>* const own[] = {&row->categoryReward1, &row->categoryReward2, &row->categoryReward3};
        const auto& reward = *own[std::clamp(DataGlobal().myCategory, 1, 3) - 1];
        if (!reward.empty())
            goals.push_back({.id = reward[0].id,
                             .text = HtmlUtil::font(GameUtil::getItemName(reward[0].id), ui::color::gold, 18),
                             .rewards = reward});
    }
    return goals;
}
/// Members' gift above, what the lord may choose below.
class SiegePage : public EventPage {
public:
    explicit SiegePage(const Place& place) : EventPage(place) {
        constexpr float kHigh = 112;
        const Size size = place.size;
        addChild(giftPage(siege())({event, type, {size.width, kHigh}}), Vec2{0, size.height - kHigh});
        rows_ = addChild(make<RewardRows>(RewardRows::Options{.size = {size.width, size.height - kHigh - 6},
                                                              .way = "领 取",
                                                              .go = [this](const Goal& goal) { claim(goal.id); },
                                                              .tries = true,
                                                              .caption = "主宰装备",
                                                              .columns = 2}),
                         Vec2{0, 0});
    }

private:
    void show(const EventRecord&) override { rows_->show(lordly(type)); }
    RewardRows* rows_;
};

/// The characters that a chest takes, grey while the bag has none, and the chest.
class CharactersRow : public Node {
public:
    explicit CharactersRow(Size size) : Node(size) {
        text_ = addChild(make<HtmlLabel>("", HtmlLabel::Options{.width = size.width - 2 * kPad, .fontSize = 19}),
                         Vec2{kPad, size.height - 22});
        text_->setAnchorPoint({0, 0.5f});
        chest_ = addChild(make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true}),
                          Vec2{size.width - kPad - kButton.width - 54, kLow});
        Node* arrow = addChild(ui::newSpr("#common/xinshou_next_arrow.png"), Vec2{chest_->getPosition().x - 56, kLow});
        arrow->setScale(0.5f);
        button_ = addChild(ui::newGreenButton("兑 换", kButton), Vec2{size.width - kPad - kButton.width / 2, kLow});
        button_->setName("claim");
        button_->setCoolingTime(1);
        button_->onClick([this] { ProtoManager::send(m_item_compose_tos{.compose_id = chest(), .number = 1}); });
    }
    void show(const baifu_ji_ziRow& row) {
        constexpr float kMost = 0.9f, kBetween = 3;
        setName("chest" + std::to_string(row.typeId));
        std::string words(row.text);  // two weights in one line look like a fault
        for (const std::string_view tag : {"<b>", "</b>"})
            for (size_t at; (at = words.find(tag)) != words.npos;) words.erase(at, tag.size());
        text_->setString(std::move(words));
        if (chest() == row.typeId) return refresh();
        chest_->setGoods({.typeid_ = row.typeId, .num = 1});
        for (Node* old : std::exchange(characters_, {})) old->removeSelf();
        size_t most = 1;  // the longest word says how large all characters are
        for (const auto& other : gameconfig::baifu_ji_zi.rows()) most = std::max(most, charactersOf(other).size());
        const float room = chest_->getPosition().x - 76 - kPad,
                    step = std::min(room / float(most), GoodsItem::kSize * kMost + kBetween);
        float x = kPad + step / 2;
        for (const IdCount& material : charactersOf(row)) {
            characters_.push_back(
                addChild(ui::newGoodsItem(material.id, 1, (step - kBetween) / GoodsItem::kSize), Vec2{x, kLow}));
            x += step;
        }
        refresh();
    }
    /// Whoever lacks some hears it from the server.
    void refresh() {
        bool isWhole = true;
        for (GoodsItem* character : characters_) {
            const bool isThere =
                BagModel::getInstance().getGoodsNumByTypeId(character->getModel()->p_goods.typeid_) > 0;
            character->setGrey(!isThere);
            character->setNotShowEff(!isThere);
            isWhole = isWhole && isThere;
        }
        ui::setWhyGrey(*button_, !isWhole, "尚未集齐");
        ui::setRedPoint(*button_, isWhole);
    }

private:
    static constexpr float kPad = 16, kLow = 52;
    static constexpr Size kButton{108, 50};
    static std::vector<IdCount> charactersOf(const baifu_ji_ziRow& row) {
        const auto& recipes = gameconfig::compose.rows();
        const auto recipe = std::ranges::find(recipes, row.typeId, &composeRow::composeId);
        return recipe == recipes.end() ? std::vector<IdCount>() : gameconfig::materialsOf(*recipe);
    }
    int chest() const { return chest_->getModel()->p_goods.typeid_; }
    HtmlLabel* text_;
    GoodsItem* chest_;
    UIButton* button_;
    std::vector<GoodsItem*> characters_;
};
class CharactersPage : public EventPage {
public:
    explicit CharactersPage(const Place& place) : EventPage(place) {
        constexpr float kGap = 4, kBar = 10;
        const auto& rows = gameconfig::baifu_ji_zi.rows();
        const float high = std::floor((place.size.height + kGap) / float(rows.size()) - kGap);
        const Size cell{place.size.width - kBar, std::min(high, 140.f)};
        list_ = addChild(ui::newSimpleTableview(
                             {.viewSize = {cell.width, place.size.height},
                              .cellSize = cell,
                              .gap = kGap,
                              .selected = 0,
                              .off = "#common/celBg1_1.png"},
                             [cell] { return make<CharactersRow>(cell); },
                             [&rows](CharactersRow& row, int i) { row.show(*std::next(rows.begin(), i - 1)); }),
                         Vec2{0, 0});
    }
    void onEnter() override {
        EventPage::onEnter();
        BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    }

private:
    void show(const EventRecord&) override { list_->flushView(int(gameconfig::baifu_ji_zi.rows().size())); }
    TableView* list_;
};

SpendingRank ranking() {
    return {.prizes =
                [] {
                    std::vector<SpendingRank::Prize> prizes;
                    for (const auto& row : gameconfig::baifu_recharge_rank.rows())
                        prizes.push_back({row.rank, gift(row.reward_id)});
                    return prizes;
                },
            .goals = [] { return std::vector<Goal>(); },
            .recharge = [] { openRecharge(); },
            .vacant = "空缺",
            .isFramed = true};
}
void buyKeys() {
    constexpr int kOffer = 1008001;
    if (const auto* offer = gameconfig::shop3[kOffer])
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer});
}

EventPage::Maker pageOf(int kind) {
    constexpr int kHangUp = 10000213, kMarsh = 10000228, kFirstLevel = 80;
    const GoodsList present = std::vector<IdCount>{{604004, 1}};  // of both grounds
    const auto travel = [](int npc) { return [npc] { GameUtil::flyToNpcAndOpen(npc); }; };
    switch (kind) {
        case Login: {
            std::vector<int> gifts;
            for (const auto& row : gameconfig::baifu_denglu.rows()) gifts.push_back(row.reward_id);
            return giftPage({.picture = "#baiFu/towers.png",
                             .text = "百服同庆，每天一份贺礼。",
                             .rewards = [gifts] { return GoodsList(GameUtil::getGiftByCategory(gifts)); },
                             .claim = [](int, int) { celebration().claim(Login, 0); }});
        }
        case DoubleExp: {
            GiftPage page = leading("安全挂机地图全天双倍经验。", "前往挂机", travel(kHangUp), present);
            if (myRole().attr.level < kFirstLevel) page.way = "80级开启", page.closed = [] { return "80级开启"; };
            return giftPage(std::move(page));
        }
        case RedPacket:
            return giftPage(packet());
        case Siege:
            return EventPage::of<SiegePage>();
        case Boss:
            return giftPage(boss());
        case Keys: {
            const auto& row = *gameconfig::baifu_wa_bao.rows().begin();
            return giftPage(leading(std::string(row.content) + "：寻宝用的密钥，庆典特价。", "前往购买", buyKeys,
                                    row.reward, false));
        }
        case Characters:
            return EventPage::of<CharactersPage>();
        case Marsh:
            return giftPage(leading("古域台魔气翻涌，击退妖魔另有贺礼。", "前往挑战", travel(kMarsh), present));
        case DayRecharge:
            return rewardPage({.goals = recharges,
                               .rows = {.way = "立即充值", .go = [](const Goal&) { openRecharge(); }},
                               .total = "单日充值："});
        case Lottery:
            return EventPage::of<LotteryPage>();
        case Ranking:
            return spendingRank(ranking());
        default:
            return giftPage(leading(
                "庆典期间充值，元宝加倍奉还。", "立即充值", [] { openRecharge(); }, {}, false));
    }
}

/// The siege is celebrated by one server alone, the last full hundred; where one develops by any.
bool isHundredth() {
    return GameGlobal().isDebug || int(serverlist().size()) / 100 * 100 == serverNumber(GameGlobal().server_name);
}
std::vector<EventTab> tabs() {
    constexpr const char* kTitles[] = {"登录贺礼", "双倍经验", "每日红包", "攻城盛典", "超级首领", "密钥特卖",
                                       "集字兑奖", "古域台",   "单日充值", "幸运抽奖", "充值排行", "充值返利"};
    std::vector<EventTab> tabs;
    for (const auto& row : gameconfig::baifu_all.rows()) {
        if (!celebration().isOn() || row.type < Login || row.type > Rebate || (row.type == Siege && !isHundredth()))
            continue;
        const auto* time = celebration().timeOf(row.type);
        std::string_view rules = row.rule;
        if (row.type == Ranking) rules = rules.substr(0, rules.find("<br/>"));  // a link to what stands below anyway
        tabs.push_back({.type = row.type,
                        .title = kTitles[row.type - 1],
                        .page = pageOf(row.type),
                        .rules = std::string(rules),
                        .start = time ? time->start_time : 0,
                        .end = time ? time->end_time : 0});
    }
    return tabs;
}
struct BaiFuView : EventWindow {
    BaiFuView() : EventWindow({.title = "百服庆典", .event = celebration(), .tabs = tabs, .takesTurns = true}) {}
};

void told(const m_bf_info_toc& m) {
    if (m.type == Siege) return;  // what waits there is told as nobility
    EventRecord record{.total = m.pay_total};
    if (m.type == DayRecharge) {
        for (const int id : m.ids) {
            const int state = id > 0 && size_t(id) <= m.status.size() ? m.status[size_t(id) - 1] : 0;
            record.goals.push_back({.id = id,
                                    .state = state == 1   ? Goal::Ready
                                             : state == 2 ? Goal::Taken
                                                          : Goal::Ahead});
        }
    } else if (m.type == Login || m.type == Nobility) {
        const int state = m.status.empty() ? 0 : m.status[0];
        const bool isOver = m.type == Login || state == 2;  // for the gift of the siege anybody may ask
        record.goals = {{.id = 1, .state = state == 1 ? Goal::Ready : isOver ? Goal::Taken : Goal::Ahead}};
    }
    celebration().told(m.type == Nobility ? int(Siege) : m.type, std::move(record));
}
void packetTold(const m_bf_hongbao_toc& m) {
    const auto& before = celebration().get(RedPacket).goals;
    if (!before.empty() && before[0].state == Goal::Ready && !m.status && m.gold > 0) {
        GameEffects::showGoldEffect();
        celebration().claim(RedPacket, kCollect);
    }
    celebration().told(RedPacket,
                       {.goals = {{.id = kDraw, .state = m.status ? Goal::Ready : Goal::Taken, .progress = m.gold}},
                        .total = m.total_gold});
}
/// Other news of the lottery, and the same told twice, change nothing about the prize that the light still runs to.
/// Whoever has left before his draw was answered gets it all the same.
void drawn(const m_bf_lottery_toc& m) {
    auto& now = celebration().lottery;
    if (celebration().isRunning) return void(now.times = m.times);
    now = m;
    celebration().told(Lottery, {});
    const int unseen = std::exchange(now.reward_id, 0);
    if (unseen && now.is_reward && celebration().collect())
        NotifyOnScreen::add("恭喜你中奖了,获得" + std::to_string(prizeOf(unseen)) + "元宝！");
}
void ranked(int key) {
    const auto* board = key == RankingModel::KEY_RECHARGE ? RankingModel::getInstance().getBoard(key) : nullptr;
    if (!board) return;
    std::vector<::Ranked> ranking;
    for (const auto& row : board->rows)  // places and names alone, and which place is his own
        ranking.push_back({row.place, row.place == board->mine ? DataGlobal().myId : 0, row.name});
    celebration().ranked(Ranking, std::move(ranking));
}
std::string timeOf(int64_t moment) {
    const std::tm t = GameUtil::localTime(moment);
    using GameUtil::getFormatSec;
    return getFormatSec(t.tm_mon + 1) + "-" + getFormatSec(t.tm_mday) + " " + getFormatSec(t.tm_hour) + ":" +
           getFormatSec(t.tm_min);
}
/// The latest first.
void showLog(const m_bf_log_toc& m) {
    constexpr size_t kMost = 10;
    std::string text = m.baifu_log.empty() ? "还没有人中奖" : "";
    for (size_t i = m.baifu_log.size(); i-- > 0 && m.baifu_log.size() - i <= kMost;) {
        const auto& draw = m.baifu_log[i];
        text += (text.empty() ? "" : "<br/>") + HtmlUtil::font(timeOf(draw.time), ui::color::plain, 19) + " " +
                HtmlUtil::font(HtmlUtil::plain(draw.rolename), ui::color::green, 19) +
                HtmlUtil::font(" 抽到了", ui::color::plain, 19) +
                HtmlUtil::font(std::to_string(draw.rewards) + "元宝", ui::color::yellow, 19);
    }
    ui::createAlertView({.btns = {{"确 定"}}, .text = text});
}

}  // namespace

bool isBaiFuOpen() { return celebration().isOn(); }

MODULE(baiFu) {
    celebration().start("");
    PanelManager::opens<BaiFuView>(EventType::OPEN_CLOSE_BAIFU_VIEW,
                                   {.may = [](auto&) { return celebration().isOn(); }});
    ProtoManager::addListenServer([](const m_bf_time_toc& m) {
        celebration().times = m.bf_info;
        celebration().tabsMayChange();
    });
    ProtoManager::addListenServer(told);
    ProtoManager::addListenServer(packetTold);
    ProtoManager::addListenServer(drawn);
    ProtoManager::addListenServer(showLog);
    ProtoManager::addListenServer([](const m_bf_fetch_toc& m) {  // the page is told anew
        if (m.type == Lottery) celebration().collecting.answered();
    });
    RankingModel::getInstance().rank_list.connect(ranked).keep();
}

namespace {
void show(int kind) {
    const int64_t now = GameGlobal().serverTime;
    m_bf_time_toc times;
    for (int i = Login; i <= Rebate; ++i) times.bf_info.push_back({i, true, now - 86400, now + 200000});
    celebration().times = times.bf_info;
    told({.type = kind, .status = {2, 1, 0}, .ids = {1, 2, 3}, .pay_total = 620});
    packetTold({.gold = 0, .total_gold = 88, .status = true});
    drawn({.times = 3});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAIFU_VIEW, OpenClose{.index = kind});
}
}  // namespace
SHOW_VIEW(BaiFuView) { show(Login); }
SHOW_VIEW(BaiFuPacket) { show(RedPacket); }
SHOW_VIEW(BaiFuSiege) {
    show(Siege);
    told({.type = Nobility, .status = {1}, .ids = {1}});
}
SHOW_VIEW(BaiFuBoss) { show(Boss); }
SHOW_VIEW(BaiFuCharacters) {
    constexpr int kFirst = 404101, kFound = 5;
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    for (int i = 1; i <= kFound; ++i)
        bag.addGoods({.id = i, .typeid_ = kFirst + i - 1, .num = 1, .bagid = 1, .position = i}, {.quiet = true});
    show(Characters);
}
SHOW_VIEW(BaiFuRecharge) { show(DayRecharge); }
SHOW_VIEW(BaiFuLottery) { show(Lottery); }
SHOW_VIEW(BaiFuRank) { show(Ranking); }
