#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "gameconfig/indexTest.h"
#include "gamecore/config/TableBench.h"
#include "gamecore/config/TableLoad.h"

namespace {

/// A folder of tables that only this test reads.
class Tables : public testing::Test {
protected:
    Tables() {
        std::filesystem::create_directories(root_ + "/gamecore/config/auto");
        gameconfig::setRoot(root_);
    }
    ~Tables() override { std::filesystem::remove_all(root_); }
    void write(const std::string& name, const std::string& text) const {
        std::ofstream(root_ + "/gamecore/config/auto/" + name + ".tsv", std::ios::binary) << text;
    }

    const std::string root_ = testing::TempDir() + "tables" + std::to_string(std::random_device()());
};

struct NamedRow {
    std::string_view name;
    int32_t value = 0;
    std::string_view text;
    void read(Cells& cells) { cells.read(name), cells.read(value), cells.read(text); }
};

}  // namespace

TEST_F(Tables, RowsComeAsTheFileHasThem) {
    write("named",
          "name:text\tvalue:int\ttext:text\r\n%index x map by name\r\n"
          "a b\t1\tone\\ntwo\r\n\r\nlast\t2\r\n%c\t-3\t\r\na b\t4\t100%");
    static const Table<NamedRow, std::string_view> named("named");
    EXPECT_EQ(named.allcount(), 4);
    ASSERT_EQ(named.rows().size(), 3u);  // a later row takes the place of the one before with its key
    EXPECT_EQ(named["a b"], &named.rows()[0]);
    EXPECT_EQ(named["a b"]->value, 4);
    EXPECT_EQ(named["a b"]->text, "100%");
    EXPECT_EQ(named["last"]->text, "");
    EXPECT_EQ(named["%c"]->value, -3);
    EXPECT_EQ(named["a"], nullptr);

    write("empty", "id:int\n");
    static const Table<NamedRow, std::string_view> empty("empty"), missing("missing");
    EXPECT_EQ(empty.allcount() + missing.allcount(), 0);
    EXPECT_EQ(empty[""], nullptr);
}

TEST_F(Tables, IndexesAgreeWithAPlainSearch) {
    std::ifstream head("gamecore/config/fixtures/indexTest.tsv");
    std::string text((std::istreambuf_iterator<char>(head)), {});
    std::mt19937 random(7);
    const auto below = [&](int n) { return int(random() % unsigned(n)); };
    for (int i = 0; i < 500; ++i) {
        for (const int cell : {below(400), below(9), below(9), below(99)}) text += std::to_string(cell) + '\t';
        text += std::string(1, char('a' + below(5))) + (below(2) ? "\ttrue\n" : "\tfalse\n");
    }
    write("indexTest", text);

    using namespace gameconfig;
    using Row = const indexTestRow*;
    const auto& rows = indexTestTable.rows();
    ASSERT_GT(rows.size(), 200u);
    EXPECT_EQ(&indexTest.rows(), &rows);
    const auto all = [&](auto keep) {
        std::vector<Row> found;
        for (const auto& row : rows)
            if (keep(row)) found.push_back(&row);
        return found;
    };
    const auto last = [](const std::vector<Row>& found) { return found.empty() ? nullptr : found.back(); };

    for (const auto& row : rows) EXPECT_EQ(indexTest[row.id], &row);
    std::vector<Row> firsts;
    for (int kind = -1; kind < 10; ++kind) {
        for (int level = 0; level < 10; ++level)
            EXPECT_EQ(byPlace(kind, level), last(all([&](auto& r) { return r.kind == kind && r.level == level; })));

        const auto shown = all([&](auto& r) { return r.kind == kind && r.isShown; });
        EXPECT_EQ(firstOfKind[kind], shown.empty() ? nullptr : shown[0]);
        if (!shown.empty()) firsts.push_back(shown[0]);

        int top = 0;
        for (Row row : all([&](auto& r) { return r.kind == kind; })) top = std::max(top, row->level);
        EXPECT_EQ(topLevel[kind], top);

        auto sorted = all([&](auto& r) { return r.kind == kind && r.price != 0 && r.price != 7; });
        std::ranges::sort(sorted, {}, [](Row r) { return std::pair(r->price, -r->id); });
        EXPECT_EQ(ofKind[kind], sorted);
        EXPECT_EQ(kinds.contains(kind), !all([&](auto& r) { return r.kind == kind && r.level < 3; }).empty());
    }
    std::ranges::sort(firsts);  // rows lie in the order of the file
    EXPECT_EQ(std::vector<Row>(firstOfKind.begin(), firstOfKind.end()), firsts);
    EXPECT_EQ(nextLevel[4], last(all([](auto& r) { return r.level == 3; }))->price);
    EXPECT_EQ(nextLevel[0], 0);
    EXPECT_EQ(ofKind.keys(), (std::vector{0, 1, 2, 3, 4, 5, 6, 7, 8}));

    std::vector<int> ids;
    for (Row row : all([](auto& r) { return r.name == "c"; })) ids.push_back(row->id);
    EXPECT_EQ(idsOfName["c"], ids);
    EXPECT_TRUE(idsOfName["z"].empty());
    auto best = all([](auto& r) { return r.price > 50 && (r.name == "a" || r.name == "b"); });
    std::ranges::stable_sort(best, std::greater(), [](Row r) { return r->name; });
    EXPECT_EQ(std::vector<Row>(dear.begin(), dear.end()), best);
    EXPECT_EQ(std::vector(names.begin(), names.end()), (std::vector<std::string_view>{"a", "b", "c", "d", "e"}));
}

TEST_F(Tables, ALargeTableLoadsAtOnce) {
    const double took = gameconfig::benchTable(root_).milliseconds;
    std::printf("5000 rows of 100 columns: %.1f ms\n", took);
#if !defined(__SANITIZE_ADDRESS__)
    EXPECT_LT(took, 20);
#endif
}

TEST(Cells, HoldSmallStructures) {
    Cells cells("5|6,7\ta|b c\t2000179|1\t1,5|2,6|3\t10|12|11\t8\t1\tno\t\t99999999999");
    std::vector<int32_t> ints;
    std::vector<std::string_view> texts;
    std::vector<IdCount> one, several;
    PerClass classes, same;
    bool yes = false, no = true;
    int32_t nothing = 1;
    int64_t large = 0;
    cells.read(ints), cells.read(texts), cells.read(one), cells.read(several), cells.read(classes), cells.read(same);
    cells.read(yes), cells.read(no), cells.read(nothing), cells.read(large);
    EXPECT_EQ(ints, (std::vector{5, 6, 7}));
    EXPECT_EQ(texts, (std::vector<std::string_view>{"a", "b c"}));
    EXPECT_EQ(one, (std::vector<IdCount>{{2000179, 1}}));
    EXPECT_EQ(several, (std::vector<IdCount>{{1, 5}, {2, 6}, {3, 1}}));
    EXPECT_EQ(classes.values, (std::array{10, 12, 11}));
    EXPECT_EQ(same[3] + same[4], 8);
    EXPECT_TRUE(yes && !no && nothing == 0 && large == 99999999999);
}

/// A literal written out again: numbers, t, f, "-" for nothing, lists in brackets.
static std::string show(const CellLiteral& value) {
    switch (value.kind) {
        case CellLiteral::Kind::Nothing:
            return "-";
        case CellLiteral::Kind::Bool:
            return value.number ? "t" : "f";
        case CellLiteral::Kind::Number:
            return std::to_string(value.number).substr(0, std::to_string(value.number).find('.') + 2);
        case CellLiteral::Kind::List:
            break;
    }
    std::string all = "(";
    for (const auto& each : value.list) all += (all.size() > 1 ? " " : "") + show(each);
    return all + ")";
}

TEST(Cells, LiteralsAreReadNeverRun) {
    const std::pair<std::string, std::string> cases[] = {
        {"{{2015,04,08},{0,0,0}}", "((2015.0 4.0 8.0) (0.0 0.0 0.0))"},
        {" { silver_unbind ,0 , } ", "(- 0.0)"},
        {"{true,false,nil,-1.5}", "(t f - -1.5)"},
        {"{}", "()"},
        {"7", "7.0"},
        {"", "bad"},
        {"{1,2", "bad"},
        {"{1}2", "bad"},
        {"{1,,2}", "bad"},
        {"{1 2}", "bad"},
        {"{f(1)}", "bad"},
        {"{\"a\"}", "bad"},
        {"1.", "bad"},
        {"--1", "bad"},
        {std::string(9, '{') + std::string(9, '}'), "((((((((()))))))))"},
        {std::string(100000, '{'), "bad"},
    };
    for (const auto& [text, expected] : cases) {
        const auto value = parseCellLiteral(text);
        EXPECT_EQ(value ? show(*value) : "bad", expected) << text.substr(0, 40);
    }
    // cells also write lists in brackets, or none around them
    for (const std::string cell : {"{{1,2},{3,4}}", "[{1,2},{3,4}]", "{1,2},{3,4}"}) {
        CellLiteral value;
        Cells(cell).read(value);
        EXPECT_EQ(show(value), "((1.0 2.0) (3.0 4.0))") << cell;
    }
    CellLiteral empty;
    Cells("").read(empty);
    EXPECT_FALSE(empty);
}
