/*
 * Plays the chat the way a player uses it, from typing and tapping to following links and reading
 * announcements. A test client opens windows by events, feeds in server messages and taps controls
 * by their path; the tests then search the tree of what is on screen and look at the messages
 * sent. The later tests turn to the link and announcement code itself and walk through the whole
 * announcement table. Model, role and global data are shared singletons, which the tests change
 * directly to set up a case.
 */
#include <regex>

#include "gameconfig/npcBaseVo.h"
#include "gameconfig/showOff.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/modules/chat/ChatLinks.h"
#include "gamecore/modules/chat/ChatMarkup.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/chat/ShieldWords.h"
#include "gamecore/modules/chat/ShowOff.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "proto/family.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "proto/pay.h"
#include "tests/harness/TestClient.h"

namespace {

struct ChatWindowTest : testing::Test {
    void open(const ChatWindow& how = {}) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHAT_VIEW, how);
        client.frames();
    }
    // Enter ends the typing, so that the tap on the button meets a finished text.
    void write(const std::string& text) {
        client.type("ChatPage/input", text);
        client.play("key enter");
        client.tap("ChatPage/发 送");
    }
    // Searches the whole tree, so it finds names of windows as well as words, and also what lies
    // under another window.
    bool shows(const std::string& text) { return client.tree().find(text) != std::string::npos; }
    TestClient client{inGame(level(50))};
};

TEST_F(ChatWindowTest, SendsWhatIsLeftOfATextToTheWorld) {
    open();
    write("  ");
    // Two blanks count as nothing: the input shows its hint again and no message goes out.
    EXPECT_TRUE(shows("请在此输入您想说的话"));
    EXPECT_TRUE(client.allSent<m_chat_in_channel_tos>().empty());
    write("来 <b>打怪");
    const auto sent = client.sent<m_chat_in_channel_tos>();
    EXPECT_EQ(sent.channel_sign, "channel_world");
    // The blank is dropped and both angle brackets turn into stars.
    EXPECT_EQ(sent.msg, "来*b*打怪");
    std::string longest;
    // The limit is 30 characters, not bytes. Each 好 takes 3 bytes, and the "a" before them shifts
    // them all by one, so a cut at a multiple of three bytes would split one. What remains is the
    // "a" and 29 of them, 88 bytes.
    for (int i = 0; i < 31; ++i) longest += "好";
    write("a" + longest);
    EXPECT_EQ(client.sent<m_chat_in_channel_tos>().msg, "a" + longest.substr(0, 29 * 3)) << "no half characters";
}

TEST_F(ChatWindowTest, WhoIsTooYoungKeepsWhatHeHasWritten) {
    // One level below the 45 that the world asks for. The refused text must still stand in the
    // input, so that it need not be typed again.
    myRole().attr.level = 44;
    open();
    write("来打怪");
    EXPECT_TRUE(shows("世界频道发言需45级以上"));
    EXPECT_TRUE(shows("来打怪"));
    EXPECT_TRUE(client.allSent<m_chat_in_channel_tos>().empty());
}

TEST_F(ChatWindowTest, OrdinaryPlayersAnswerInPrivateButDoNotBegin) {
    Dispatcher::dispatchEvent(EventType::REQUEST_PRIVATE_CHAT, Somebody{{}, 5, "张三"});
    client.frames();
    EXPECT_TRUE(shows("对张三说："));
    write("在吗");
    // The same text is refused first and accepted after the other player has written, so it is his
    // line that opens the way, not the choice of a partner.
    EXPECT_TRUE(client.allSent<m_chat_in_pairs_tos>().empty());
    client.receive(m_chat_in_pairs_toc{.succ = true, .from_role_info = {.roleid = 5, .rolename = "张三"}, .msg = "在"});
    write("在吗");
    EXPECT_EQ(client.sent<m_chat_in_pairs_tos>().to_rolename, "张三");
}

TEST_F(ChatWindowTest, WhoBeginsATalkOverAnotherWindowSeesIt) {
    open();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
    client.frames();
    // A later place in the tree means lying further up: the bag covers the chat first, and the
    // request then lifts the open chat over it.
    EXPECT_LT(client.tree().find("ChatView"), client.tree().find("BagView"));
    Dispatcher::dispatchEvent(EventType::REQUEST_PRIVATE_CHAT, Somebody{{}, 5, "张三"});
    client.frames();
    EXPECT_GT(client.tree().find("ChatView"), client.tree().find("BagView"));
    EXPECT_TRUE(shows("对张三说："));
}

TEST_F(ChatWindowTest, AChannelThatIsClosedIsNotChosen) {
    open();
    client.tap("ChatView/行  会");
    EXPECT_TRUE(shows("您尚未加入行会"));
    // The refused tap has left the former tab in place, so the line still goes to the world.
    write("大家好");
    EXPECT_EQ(client.sent<m_chat_in_channel_tos>().channel_sign, "channel_world");
    client.tap("ChatView/附  近");
    open({kClose});
    // None asks for the channel used last, here the one nearby, whose lines go out as bubbles.
    open({.index = ChatChannel::None});
    write("大家好");
    EXPECT_EQ(client.sent<m_bubble_send_tos>().msg, "大家好") << "opens where it was left";
    open({kClose});
    Dispatcher::dispatchEvent(EventType::REQUEST_COPY_NAME, Somebody{{}, 5, "张三"});
    client.frames();
    // Nothing is typed here: the copied name already stands in the input of the newly opened
    // window.
    client.tap("ChatPage/发 送");
    EXPECT_EQ(client.sent<m_bubble_send_tos>().msg, "张三") << "also for a copied name";
}

TEST_F(ChatWindowTest, WhoReadsEverythingHearsOfHisGuild) {
    open();
    // A guild's notice is kept out of the model's joint record, so the page that shows everything
    // has to take it in by another way.
    client.receive(m_chat_in_channel_toc{
        .succ = true, .channel_sign = "channel_family_52", .msg = "有人捐献", .system_flag = true});
    client.receive(m_broadcast_laba_toc{.type = 1, .content = "不是玩家"});
    client.frames();
    EXPECT_NE(client.tree("ChatView").find("有人捐献"), std::string::npos);
    EXPECT_EQ(client.tree("ChatView").find("#common/laba.png"), std::string::npos) << "no bubble without words";
}

TEST_F(ChatWindowTest, PausesBetweenLinesToOtherServers) {
    DataGlobal().is_cross_server = true;
    open();
    GameGlobal().serverTime = 1000;
    write("一");
    EXPECT_EQ(client.sent<m_chat_in_channel_tos>().channel_sign, "channel_cross");
    // Nine seconds after the first line the second is still held back. The first was already taken
    // out by sent(), so the empty list speaks of the second alone.
    GameGlobal().serverTime = 1009;
    write("二");
    EXPECT_TRUE(client.allSent<m_chat_in_channel_tos>().empty());
}

TEST_F(ChatWindowTest, ALoudspeakerTextHasThirtyCharacters) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHAT_LABA_VIEW, ItemWindow{.id = 7});
    client.frames();
    client.tap("ChatLaBaView/发 送");
    EXPECT_TRUE(shows("发送内容不能为空！"));
    client.type("ChatLaBaView/input", "$01来");
    client.play("key enter");
    // An emote counts as the three characters it is typed with: $01 and 来 make 4, which leaves 26
    // of 30.
    EXPECT_TRUE(shows("还可以输入26个字符"));
    // With 31 characters this is one too many. The input falls back to its former text, and that
    // is what the later tap sends.
    client.type("ChatLaBaView/input", std::string(31, 'a'));
    client.tap("ChatLaBaView/发 送");
    EXPECT_TRUE(client.allSent<m_broadcast_laba_tos>().empty()) << "the tap that ended the typing shouts nothing else";
    EXPECT_TRUE(shows("还可以输入26个字符")) << "too long: the former text stays";
    client.frames(60);
    client.tap("ChatLaBaView/发 送");
    const auto sent = client.sent<m_broadcast_laba_tos>();
    // The item that the window was opened for goes along as the loudspeaker's id.
    EXPECT_EQ(sent.laba_id, 7);
    EXPECT_EQ(sent.content, "&01来");
    EXPECT_FALSE(shows("ChatLaBaView"));
}

// Markup is taken out on both ways: the typed brackets become stars before sending, and a received
// text loses its tag as well. Emotes must be turned into their own tags without being caught by
// this, which the last line checks.
TEST_F(ChatWindowTest, NobodyShoutsMarkup) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHAT_LABA_VIEW, ItemWindow{.id = 7});
    client.frames();
    client.type("ChatLaBaView/input", "<b>");
    client.play("key enter");
    client.tap("ChatLaBaView/发 送");
    EXPECT_EQ(client.sent<m_broadcast_laba_tos>().content, "*b*");
    client.receive(m_broadcast_laba_toc{.role_info = {.roleid = 5, .rolename = "张三"}, .content = "<b>$01"});
    const std::string& shown = ChatModel::getInstance().getRecord(ChatChannel::Laba).back().contentmsg;
    EXPECT_EQ(shown.find("<b>"), shown.npos);
    EXPECT_NE(shown.find("<cs"), shown.npos) << "emotes stay";
}

// Entering again as the same role keeps the private lines, while entering with another id empties
// both the channel's record and the list kept for the partner.
TEST_F(ChatWindowTest, AnotherRoleFindsNoPrivateLines) {
    ChatModel& model = ChatModel::getInstance();
    const auto enter = [] { Dispatcher::dispatchEvent(EventType::GAME_ENTER); };
    enter();
    client.receive(m_chat_in_pairs_toc{.succ = true, .from_role_info = {.roleid = 5, .rolename = "张三"}, .msg = "在"});
    enter();
    EXPECT_EQ(model.getRecord(ChatChannel::Private).size(), 1u) << "the same one comes back";
    RoleEntry(DataGlobal().myId + 1);
    enter();
    EXPECT_TRUE(model.getRecord(ChatChannel::Private).empty());
    EXPECT_FALSE(model.getMyPrivateList("张三"));
}

TEST_F(ChatWindowTest, LinksLeadToPlayersAndTheirThings) {
    const auto follow = [&](const std::string& href) {
        ChatLinks::open(href, {300, 300}, {});
        client.frames();
    };
    // The first four links must open nothing: the player himself, a name without an id, a link
    // without any parts, and an item whose id is 0.
    follow("event:somebody_张三_" + std::to_string(DataGlobal().myId));
    follow("event:somebody_张三");
    follow("event:link");
    follow("event:chat_item=0=5=1");
    EXPECT_FALSE(shows("DropDownMenu"));
    follow("event:somebody_张三_5");
    client.tap("DropDownMenu/送花");
    EXPECT_TRUE(shows("FlowerView"));
    client.tap("FlowerView/closeBtn");
    follow("event:somebody_张三_5");
    client.tap("DropDownMenu/复制人名");
    EXPECT_TRUE(shows("ChatView")) << "the name is written into the chat";
    // The parts are split by equals signs here; 9 is the item and 5 the role that owns it.
    // Followed twice in a row, the link may ask the server only once.
    follow("event:chat_item=9=5=1");
    follow("event:chat_item=9=5=1");
    const auto asked = client.allSent<m_chat_get_goods_tos>();
    ASSERT_EQ(asked.size(), 1u) << "a quick second tap brings no second card";
    EXPECT_EQ(asked[0].owns_role_id, 5);
    client.receive(m_chat_get_goods_toc{
        .succ = true, .goods_info = {.id = 9, .typeid_ = 910002, .roleid = 5}, .inlay_list = {811002, 811002, 811011}});
    // The server lists each stone singly, and the card counts equal ones: 811002 comes twice and
    // is shown as ×2.
    EXPECT_TRUE(shows("2级攻击灵玉 ×2")) << "its stones come along";
    EXPECT_TRUE(shows("1级防御灵玉 ×1"));
}

TEST_F(ChatWindowTest, AnAnnouncedPieceHasOnlyLevelsThatThereAre) {
    const auto show = [&](int announcement, std::vector<std::string> values) {
        ChatLinks::open("item_1011010", {}, {.showOff = announcement, .params = std::move(values)});
        client.frames();
        return shows("【神】");
    };
    // Reading the fifth value as a level whatever the announcement would take 1011010 for one.
    // This case goes first, because shows() looks through the whole tree, where the mark of the
    // other card could still stand.
    EXPECT_FALSE(show(10, {"张三", "5", "51002", "狂牛妖王", "1011010"})) << "the fifth value is the piece itself";
    EXPECT_TRUE(show(367, {"张三", "5", "1011010", "1", "2"}));
}

// The kind of the goods decides which card opens: this one must bring up its own view and not the
// common panel.
TEST_F(ChatWindowTest, AShownArtifactHasACardOfItsOwn) {
    client.receive(m_chat_get_goods_toc{
        .succ = true,
        .goods_info = {.id = 9, .typeid_ = 1420001, .bind = true, .roleid = 5, .reinforce_result = 1, .wuxing = 3}});
    EXPECT_TRUE(shows("HunQiGoodsTipView"));
    for (const char* text : {"盘古斧", "【已绑定】", "破击17", "20550", "(+0%)"}) EXPECT_TRUE(shows(text)) << text;
    EXPECT_FALSE(shows("GoodsTipPanel"));
    client.play("key c");
    EXPECT_FALSE(shows("HunQiGoodsTipView"));
}

TEST_F(ChatWindowTest, NobodyIsBuriedUnderCards) {
    for (int id = 1; id <= 50; ++id)
        client.receive(m_chat_get_goods_toc{.succ = true, .goods_info = {.id = id, .typeid_ = 910002, .roleid = 5}});
    int taps = 0;
    // Every press closes what is on top. The bound of 50 ends the loop even if a card refuses to
    // close, and the check below then fails instead of the test hanging.
    for (; shows("GoodsTip") && taps < 50; ++taps) client.play("key c");
    EXPECT_LE(taps, 8);
}

TEST_F(ChatWindowTest, AGuildThatRecruitsIsAskedForAdmission) {
    // This id does not fit into 32 bits, so it must be read from the link as a 64-bit number; a
    // shorter type would ask the wrong guild.
    const int64_t guild = 100010000123;
    ChatLinks::open("link_《申请加入》_8_" + std::to_string(guild), {}, {});
    EXPECT_EQ(client.sent<m_family_request_tos>().family_id, guild);
    client.receive(m_family_request_toc{.succ = true, .return_self = true});
    EXPECT_TRUE(shows("申请成功发送"));
}

TEST_F(ChatWindowTest, GiftsThatAreTakenAreNotOfferedAgain) {
    Scope scope;
    int opened = 0;
    // Both links open their window by the same event, so one counter serves both and is set back
    // for each.
    Dispatcher::addEventListener(scope, Event<OpenClose>{"OPEN_SOME_FIRST_RECHARGE_VIEW"}, [&] { ++opened; });
    for (const auto& [link, type, taken] :
         {std::tuple{"link_《》_46", 1, "已领取过首充奖励！"}, {"link_《》_208", 5, "已领取过连充奖励！"}}) {
        opened = 0;
        client.receive(m_pay_rebate_info_toc{.pay_type = type});
        ChatLinks::open(link, {}, {});
        EXPECT_EQ(opened, 1) << link;
        // All three parts are taken before the link is followed again. It must then show its
        // notice and leave the counter at 1.
        for (const int part : {1, 2, 3}) client.receive(m_pay_rebate_fetch_toc{.pay_type = type, .pay_id = part});
        ChatLinks::open(link, {}, {});
        client.frames();
        EXPECT_EQ(opened, 1) << link;
        EXPECT_TRUE(shows(taken));
    }
}

// The name contains the sign that parts the link's pieces. Reading the id right after the first
// piece of the name would give 7; the id is the last piece, 5, and everything before it belongs to
// the name.
TEST_F(ChatWindowTest, ANameWithALineInItLeadsToItsOwnPlayer) {
    Somebody met;
    Scope scope;
    Dispatcher::addEventListener(scope, EventType::REQUEST_LOOKUP_PLAYER, [&](const Somebody& who) { met = who; });
    client.receive(m_chat_in_channel_toc{
        .succ = true, .channel_sign = "channel_world", .role_info = {.roleid = 5, .rolename = "风起_7"}, .msg = "在"});
    const std::string& title = ChatModel::getInstance().getRecord(ChatChannel::World).back().titlemsg;
    const size_t from = title.find("somebody_");
    // Cuts the link out of the title, from its first word up to the quote that closes it. It is
    // followed here without the "event:" in front, which open() accepts too.
    ChatLinks::open(title.substr(from, title.find('\'', from) - from), {300, 300}, {});
    client.frames();
    client.tap("DropDownMenu/查看");
    EXPECT_EQ(met.role_id, 5);
    EXPECT_EQ(met.role_name, "风起_7");
}

TEST_F(ChatWindowTest, LinksOfAnnouncementsKeepWhatTheySay) {
    // Also the value that shown starts with, so a case that expects it passes only if no event
    // brings another index.
    constexpr int kNothing = -1;
    const struct {
        const char *href, *event;
        int index;
        // The values of the announcement that held the link. They can outweigh the link's own
        // number: 267_2 leads to 2 alone, but to 1 with the values given here.
        std::vector<std::string> params = {};
    } cases[] = {{"link_《》_4_7", "OPEN_CLOSE_FORGE_VIEW", 5},
                 {"link_《》_4_0", "OPEN_CLOSE_FORGE_VIEW", 1},
                 {"link_《》_4", "OPEN_CLOSE_FORGE_VIEW", 1},
                 {"link_《》_23", "OPEN_CLOSE_RANKING_VIEW", 0},
                 {"link_《》_222", "OPEN_CLOSE_QUANMINGKUAFU_VIEW", 1},
                 {"link_《》_222_1", "OPEN_CLOSE_QUANMINGKUAFU_VIEW", 2},
                 {"link_《》_230_1_5", "OPEN_BOSS_SUBVIEW_FROM_CHAT", 0},
                 {"link_《》_250_4", "OPEN_CLOSE_OPEN_SERVER_ACT_VIEW", 4},
                 {"link_《》_252_2", "OPEN_CLOSE_CELEBRATION_VIEW", -3},  // the third tab
                 {"link_《》_267_2", "OPEN_CLOSE_COLLEGE_VIEW", 2},
                 {"link_《》_267_2", "OPEN_CLOSE_COLLEGE_VIEW", 1, {"张三", "5", "510101"}},
                 {"link_《》_97", "OPEN_CLOSE_DOMINATE_VIEW", kNothing},  // too early
                 {"link_《》_77", "OPEN_CLOSE_FORGE_VIEW", kNothing}};
    for (const auto& c : cases) {
        int shown = kNothing;
        Scope scope;
        Dispatcher::addEventListener(scope, Event<OpenClose>{c.event},
                                     [&](const OpenClose& how) { shown = how.index; });
        ChatLinks::open(c.href, {}, {.params = c.params});
        EXPECT_EQ(shown, c.index) << c.href;
    }
}

TEST_F(ChatWindowTest, EveryBoastLeadsWhereItSays) {
    // High enough that the windows behind the links do not refuse for want of a level; the player
    // of this fixture has only 50.
    myRole().attr.level = 120;
    const std::regex word("event:(link_[^']*)");
    std::map<int, std::string> links;
    // A missing value makes the whole text empty, so each template gets twenty of them. The text
    // is kept in a variable because the matches below point into it.
    for (const auto& row : gameconfig::showOff.rows()) {
        const std::string text = ShowOff::fill(row, std::vector<std::string>(20, "1")).full;
        for (std::sregex_iterator link(text.begin(), text.end(), word), end; link != end; ++link) {
            const std::string href = (*link)[1];
            links[row.id] = href;
            // The third piece is the number of the target: "link_《》_4_1" gives 4.
            const std::string type = ChatMarkup::split(href, '_').at(2);
            EXPECT_TRUE(Links::open(Links::Chat, std::atoi(type.c_str()), {1})) << row.id << ": " << href;
            client.frames();
            EXPECT_FALSE(shows("系统尚未开放")) << row.id << ": " << href;
            // Clears the screen for the next link, since shows() would otherwise find the words of
            // this one.
            PanelManager::clearView();
        }
    }
    constexpr int kStrengthened = 4, kFirstPage = 1;
    int page = 0;
    Scope scope;
    Dispatcher::addEventListener(scope, Event<OpenClose>{"OPEN_CLOSE_FORGE_VIEW"},
                                 [&](const OpenClose& how) { page = how.index; });
    ChatLinks::open(links[kStrengthened], {}, {});
    EXPECT_EQ(page, kFirstPage) << "others sublime there";
}

TEST_F(ChatWindowTest, WhoMayFlyIsCarriedToWhomALinkNames) {
    const auto& npc = gameconfig::npcBaseVo.rows().front();
    const std::string href = "link_《》_69_" + std::to_string(npc.id);
    // The link names an NPC. The first attempt, without the monthly VIP, must send nothing; the
    // second asks for the map the NPC stands on.
    ChatLinks::open(href, {}, {});
    EXPECT_TRUE(client.allSent<m_map_transfer_tos>().empty());
    DataGlobal().month_vip = true;
    ChatLinks::open(href, {}, {});
    EXPECT_EQ(client.sent<m_map_transfer_tos>().map_id, npc.mapid);
}

TEST_F(ChatWindowTest, MarksAdvertising) {
    // Five digits pass and six are marked, with ❶❷❸ counting as digits. The characters of 无限元宝 are
    // found even when scattered among others in another order, as in 宝物元气无穷限时. An empty text is
    // not suspicious.
    const struct {
        const char* text;
        bool suspicious;
    } cases[] = {{"晚上八点集合", false}, {"加我12345", false},       {"加我123456", true}, {"加我123❶❷❸", true},
                 {"无限元宝", true},      {"宝物元气无穷限时", true}, {"", false}};
    for (const auto& c : cases) EXPECT_EQ(ShieldWords::isSuspicious(c.text), c.suspicious) << c.text;
}

TEST_F(ChatWindowTest, AnnouncementsFillTheirTemplates) {
    // Bars part a template into words and placeholders, which use up the values from left to
    // right: in the first case role takes 张三 and 5, and roleLevel takes 80. The full text has
    // links, while the plain one has none and drops the closing invitation. A value that is
    // missing, or a map or skill that cannot be found, empties the whole text instead of leaving a
    // gap. An underscore inside ordinary words, as in 第1_2关, changes nothing.
    const struct {
        std::string_view text;
        std::vector<std::string> values;
        const char *full, *plain;
    } cases[] = {
        {"|role|升到|roleLevel|级|link_《我也要》_4_1|",
         {"张三", "5", "80"},
         "<font color='#0099ff'><u><a href='event:somebody_张三_5'>[张三]</a></u></font><font "
         "color='#fcfaaf'>升到</font>"
         "<font color='#ffdf5f'>80</font><font color='#fcfaaf'>级</font>"
         "<font color='#00ff00'><u><a href='event:link_《我也要》_4_1'>《我也要》</a></u></font>",
         "<font color='#0099ff'>[张三]</font><font color='#ffffff'>升到</font><font color='#ffdf5f'>80</font>"
         "<font color='#ffffff'>级</font>"},
        {"null|silver|null_|str",
         {"0", "x", "<b>"},
         "<font color='#ffdf5f'>*b*</font>",
         "<font color='#ffdf5f'>*b*</font>"},
        {"|role|在|mapId|", {"张三", "5", "-1"}, "", ""},
        {"|第1_2关|", {}, "<font color='#fcfaaf'>第1_2关</font>", "<font color='#ffffff'>第1_2关</font>"},
        {"|str|和|str|", {"甲"}, "", ""},
        {"|rank|第|ranking",
         {"105", "3"},
         "<font color='#ffff00'>等级榜</font><font color='#fcfaaf'>第</font><font color='#00ff00'>3</font>",
         "<font color='#ffff00'>等级榜</font><font color='#ffffff'>第</font><font color='#00ff00'>3</font>"},
        {"goods|强化",  // its levels are left out
         {"1011103"},
         "<font color='#ff7e00'><u><a href='event:goods_1011103_0'>破军·青锋长刀</a></u></font>"
         "<font color='#fcfaaf'>强化</font>",
         "<font color='#ff7e00'>破军·青锋长刀</font><font color='#ffffff'>强化</font>"},
        {"family",  // its long id says that there is one
         {"101000000001", "听雨楼", "的"},
         "<font color='#ffdf5f'>听雨楼</font>的",
         "<font color='#ffdf5f'>听雨楼</font>的"},
        {"zhanshen", {"-1"}, "", ""},
        {"upgradeSkill", {"1"}, "", ""},
    };
    for (const auto& c : cases) {
        const auto text = ShowOff::fill(showOffRow{.id = 1, .template_ = c.text}, c.values);
        EXPECT_EQ(text.full, c.full) << c.text;
        EXPECT_EQ(text.plain, c.plain) << c.text;
    }
    // Three or more Latin letters alone between two tags are taken for the name of a placeholder
    // that was printed instead of filled.
    const std::regex word(">[A-Za-z]{3,}<");
    constexpr int kActivityNotice = 5;  // its text is that of the activity
    for (const auto& row : gameconfig::showOff.rows()) {
        if (row.mobileShowType == kActivityNotice) continue;
        const std::string plain =
            ShowOff::fill(row, std::vector<std::string>(20, "100002")).plain;  // a map's number, too
        EXPECT_NE(plain, "") << row.id;
        EXPECT_FALSE(std::regex_search(plain, word)) << "a placeholder of template " << row.id << " shows its own name";
    }
    client.receive(m_broadcast_show_off_toc{.template_ = 13, .params = {"张三", "5", "80"}});
    // An unknown template adds no line, so the count stays at the one from the template before.
    // After the switch below, a valid one adds none either.
    client.receive(m_broadcast_show_off_toc{.template_ = -1});
    EXPECT_EQ(ChatModel::getInstance().getRecord(ChatChannel::System).size(), 1u);
    ChatModel::getInstance().setReceived(ChatChannel::System, false);
    client.receive(m_broadcast_show_off_toc{.template_ = 13, .params = {"张三", "5", "81"}});
    EXPECT_EQ(ChatModel::getInstance().getRecord(ChatChannel::System).size(), 1u);
}

}  // namespace
