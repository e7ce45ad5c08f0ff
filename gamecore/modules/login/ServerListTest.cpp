/*
 * Checks how a reply of the server endpoint becomes a ServerList, how the servers are grouped for
 * the selection view, and what a player reads about a closed one. Replies are built here in both
 * forms, as JSON and as compact bytes, and go through a local parse() that fixes the draw, so a
 * weighted choice gives the same result on each run. Grouping is tested on bare counts. The last
 * test differs: it sets shared state, the current list and DataGlobal, before it asks whyClosed().
 */
#include "gamecore/modules/login/ServerList.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/modules/login/SelectServerView.h"
#include "tests/harness/TestClient.h"

// A string of the compact form: its length in two bytes, the high one first, then its bytes. "30"
// becomes 0, 2, '3', '0'.
static std::string text(std::string_view value) {
    return std::string{char(value.size() >> 8), char(value.size())} + std::string(value);
}

// The order is the format: a two-byte count of weights, that many pairs of name and weight, the
// default name, a two-byte count of servers, the maintenance text, then seven strings for each
// server. The number of servers goes into the low byte alone, so keep it below 256.
static std::string compact(const std::vector<std::pair<std::string, std::string>>& namesAndVersions) {
    std::string out = std::string{0, 2} + text("一区") + text("30") + text("二区") + text("50") + text("三区");
    out += std::string{0, char(namesAndVersions.size())} + text("&lt;维护&gt;");
    for (auto& [name, version] : namesAndVersions)
        out += text(name) + text("10.0.0.1") + text("7001") + text("0") + text("2026-03-05 08:00:00") + text(version) +
               text("");
    return out;
}
static const std::string kJson = R"({"default":"二区","weight":{"一区":100},"list":{
    "一区":{"ip":"10.0.0.1","port":7001,"status":"0","time":"2026-03-05 08:00:00"},
    "二区":{"ip":"10.0.0.2","port":"7002","status":"1","time":"2026-04-05 08:00:00","clientver":7540}}})";

// By default the version fits the 7540 in kJson, and a draw of 0 falls to the first weight.
static std::optional<ServerList> parse(std::string_view reply, std::string_view version = "1.0.0.7540",
                                       double drawn = 0) {
    return ServerList::parse(reply, version, [drawn] { return drawn; });
}

TEST(ServerLists, BothFormsAreReadNewestFirst) {
    const auto json = parse(kJson);
    ASSERT_TRUE(json);
    // The April server comes before the March one, though the reply lists it second. A port may be
    // a number or a string and ends up as text either way.
    EXPECT_EQ(json->servers, (std::vector<ServerEntry>{{"二区", "10.0.0.2", "7002", "1", "2026-04-05 08:00:00"},
                                                       {"一区", "10.0.0.1", "7001", "0", "2026-03-05 08:00:00"}}));
    // The weight of 100 covers the draw of 0, so the default, 二区, is not used.
    EXPECT_EQ(json->suggested, "一区");
    for (const char* before : {"\r\n", " ", "\ufeff", "\ufeff\n"})
        EXPECT_TRUE(parse(before + kJson)) << "some editors and servers write something before it";
    // The brace within the name must not make a compact reply pass for JSON.
    const auto binary = parse(compact({{"一区:{", ""}}));
    ASSERT_TRUE(binary);
    EXPECT_EQ(binary->servers, (std::vector<ServerEntry>{{"一区:{", "10.0.0.1", "7001", "0", "2026-03-05 08:00:00"}}));
    EXPECT_EQ(binary->maintainText, "<维护>");
}

TEST(ServerLists, WhatIsCutShortIsNoList) {
    // Every shorter beginning of a good reply is tried, the empty one included. A list that lost
    // its tail must be refused as a whole, not shown with fewer servers.
    for (const std::string& whole : {kJson, compact({{"一区", ""}, {"二区", ""}})})
        for (size_t length = 0; length < whole.size(); ++length) EXPECT_FALSE(parse(whole.substr(0, length))) << length;
    for (const char* odd : {"{}", "[]", R"({"list":[]})", R"({"list":{"一区":5}})", "<html>404</html>"})
        EXPECT_FALSE(parse(odd)) << odd;
    // Half a million nested arrays would exhaust the stack of a parser that calls itself for each
    // level.
    const std::string depth = std::string(500'000, '[') + std::string(500'000, ']');
    EXPECT_TRUE(parse(R"({"list":{"一区":{"ip":)" + depth + "}}}")) << "a server without an address, no crash";
}

TEST(ServerLists, KeepServersForThisClient) {
    struct Case {
        const char *client, *meant;
        bool kept;
    };
    // The cases fit a distance of less than 20 between the last part of the client version and the
    // wanted number: 7540 - 7521 = 19 is kept, 20 either way is not. The third part counts in
    // millions, so 1.0.2.7540 stands for 2007540. A wanted version that is no number, or a client
    // version with too few parts, shuts nothing out. As the reply holds one server, dropping it
    // leaves no list at all.
    for (const Case& c : {Case{"1.0.0.7540", "7521", true},
                          {"1.0.0.7540", "7520", false},
                          {"1.0.0.7540", "7560", false},
                          {"1.0.0.7540", "", true},
                          {"1.0.0.7540", "any", true},
                          {"1.0.2.7540", "2007540", true},
                          {"1.0.2.7540", "7540", false},
                          {"1.0", "9", true}})
        EXPECT_EQ(parse(compact({{"一区", c.meant}}), c.client).has_value(), c.kept) << c.client << " " << c.meant;
}

TEST(ServerLists, WeightsArePerCentAndTheRestIsTheDefault) {
    const std::string three = compact({{"零区", ""}, {"一区", ""}, {"二区", ""}, {"三区", ""}});
    // Weights add up in the order of the reply and the upper bound belongs to the range: 一区 has up
    // to 30, 二区 up to 30 + 50 = 80, and what lies above goes to the default, 三区.
    for (const auto& [drawn, name] :
         {std::pair{0., "一区"}, {30., "一区"}, {31., "二区"}, {80., "二区"}, {90., "三区"}})
        EXPECT_EQ(parse(three, "", drawn)->suggested, name) << drawn;
    EXPECT_EQ(parse(compact({{"四区", ""}}))->suggested, "四区") << "the drawn one is not for this client";
}

TEST(ServerLists, GroupsOfEightCountFromTheOldest) {
    struct Case {
        size_t servers;
        std::vector<size_t> sizes;
        std::vector<const char*> labels;
    };
    // The servers come newest first, so the incomplete group stands at the front: 19 make 3, 8 and
    // 8, and index 0 is labelled 17 to 19. That way a full group keeps its numbers when new
    // servers open.
    for (const Case& c : {Case{0, {}, {}},
                          {8, {8}, {"1—8服"}},
                          {9, {1, 8}, {"9—9服", "1—8服"}},
                          {16, {8, 8}, {"9—16服", "1—8服"}},
                          {19, {3, 8, 8}, {"17—19服", "9—16服", "1—8服"}}}) {
        const auto groups = SelectServerView::groupsOf(std::vector<ServerEntry>(c.servers));
        ASSERT_EQ(groups.size(), c.sizes.size()) << c.servers;
        for (size_t i = 0; i < groups.size(); ++i) {
            EXPECT_EQ(groups[i].size(), c.sizes[i]) << c.servers;
            EXPECT_EQ(SelectServerView::groupLabel(c.servers, i), c.labels[i]);
        }
    }
}

TEST(ServerLists, ClosedServersSayWhy) {
    const TestClient client;
    DataGlobal().gamePlatForm = "store";
    DataGlobal().server_maintain_str = "停机维护中";
    ServerList::setCurrent({.servers = {{"开", "", "", "0"},
                                        {"修", "", "", "1"},
                                        {"新", "", "", "2", "2024-03-05 08:00:00"},
                                        {"近", "", "", "2", "2024-03-05"}}});
    EXPECT_EQ(whyClosed("开"), "");
    EXPECT_EQ(whyClosed("修"), "停机维护中");
    EXPECT_EQ(whyClosed("新"), "2024年3月5日8时0分开服");
    // A date without a time of day is not enough to announce the opening, so the general text is
    // given.
    EXPECT_EQ(whyClosed("近"), "服务器尚未开启");
    EXPECT_EQ(whyClosed("新", true), "服务器尚未开启");
    // A name that no list has told counts as under maintenance, not as open.
    EXPECT_EQ(whyClosed("不在列表"), "停机维护中");
    DataGlobal().gamePlatForm = "developer";
    // The platform is looked at on each call: "developer" opens servers that are listed but
    // closed, while an unknown name stays shut.
    EXPECT_EQ(whyClosed("修") + whyClosed("新"), "");
    EXPECT_EQ(whyClosed("不在列表"), "停机维护中");
}
