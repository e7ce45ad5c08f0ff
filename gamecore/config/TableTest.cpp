/*
 * Checks how files become rows, how indexes pick from them and how single cells are parsed. The
 * fixture writes small files into a folder of its own and makes it the root; a table reads them on
 * first use, so each test writes before it asks. Table names differ from test to test, since what
 * is loaded stays. Index results are compared with plain searches over the same rows, cell results
 * with values written out by hand.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "gameconfig/indexTest.h"
#include "gamecore/config/TableBench.h"
#include "gamecore/config/TableLoad.h"
#include "gamecore/config/Written.h"

namespace {

/// A folder of tables that only this test reads.
class Tables : public testing::Test {
protected:
    Tables() {
        std::filesystem::create_directories(root_ + "/gamecore/config/auto");
        gameconfig::setRoot(root_);
    }
    ~Tables() override { std::filesystem::remove_all(root_); }
    // Names may hold slashes, for the parts of a table in a folder below it. Binary keeps the line
    // ends as the test wrote them on every platform.
    void write(const std::string& name, const std::string& text) const {
        const std::filesystem::path path = root_ + "/gamecore/config/auto/" + name + ".tsv";
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path, std::ios::binary) << text;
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
    // Has Windows line ends, a blank line, a line with a cell left out and a key that starts with
    // %, like the %index line. Four lines count; the head, the %index line and the blank one do
    // not.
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

TEST_F(Tables, SeveralFilesGiveTheRowsOfOneTable) {
    write("shared", "name:text\tvalue:int\ttext:text\n%index x map by name\na\t1\tone");
    // A part names its own columns, in its own order, and one it leaves out reads as 0 or empty:
    // this one has no value, so b and c get 0.
    write("shared/b", "name\ttext\r\nb\ttwo\\nlines\r\n\r\nc\r\n");
    // Between files the first one keeps a key, unlike within one file: a and c are refused here
    // with a message, d and e come in.
    write("shared/d", "name\ttext\tvalue:int\na\tagain\t9\nc\t\t9\nd\tfour\t4\ne\t\t5");
    write("shared/notes/b", "not a part");
    static const Table<NamedRow, std::string_view> shared("shared");
    // Must begin before the first use of the table, as loading is what prints the messages.
    testing::internal::CaptureStderr();
    std::string all;
    for (const auto& row : shared.rows())
        all += std::string(row.name) + std::to_string(row.value) + std::string(row.text) + ' ';
    EXPECT_EQ(all, "a1one b0two\nlines c0 d4four e5 ");
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "shared/d.tsv gives key a, which belongs to shared.tsv\n"
              "shared/d.tsv gives key c, which belongs to shared/b.tsv\n");
}

TEST_F(Tables, ADownloadedPackageBringsTablesAndParts) {
    write("updated", "name:text\tvalue:int\ttext:text\na\t1\told");
    write("updated/b", "name\ttext\nb\told");
    write("updated/c", "name\ttext\nc\told");
    gameconfig::addRoot(root_ + "/package");
    // The three steps up lead from the folder of the tables back to root_, so this lies below the
    // package root.
    write("../../../package/gamecore/config/auto/updated", "name:text\tvalue:int\ttext:text\na\t1\tnew");
    write("../../../package/gamecore/config/auto/updated/c", "name\ttext\nc\tnew");
    write("../../../package/gamecore/config/auto/updated/d", "name\ttext\nd\tnew");
    static const Table<NamedRow, std::string_view> updated("updated");
    std::string all;
    for (const auto& row : updated.rows()) all += std::string(row.name) + ' ' + std::string(row.text) + ' ';
    // Whole files are replaced by name: the table itself and c come from the package, b stays, d
    // is new.
    EXPECT_EQ(all, "a new b old c new d new ");
}

TEST_F(Tables, IndexesAgreeWithAPlainSearch) {
    std::ifstream head("gamecore/config/fixtures/indexTest.tsv");
    std::string text((std::istreambuf_iterator<char>(head)), {});
    std::mt19937 random(7);
    const auto below = [&](int n) { return int(random() % unsigned(n)); };
    for (int i = 0; i < 500; ++i) {
        // 500 keys drawn from 0 to 399 must repeat, which brings in rows that replace others. The
        // two small cells run from 0 to 8, the fourth from 0 to 98.
        for (const int cell : {below(400), below(9), below(9), below(99)}) text += std::to_string(cell) + '\t';
        text += std::string(1, char('a' + below(5))) + (below(2) ? "\ttrue\n" : "\tfalse\n");
    }
    write("indexTest", text);

    using namespace gameconfig;
    using Row = const indexTestRow*;
    const auto& rows = indexTestTable.rows();
    ASSERT_GT(rows.size(), 200u);
    EXPECT_EQ(&indexTest.rows(), &rows);
    // Goes over all rows and returns pointers in file order: the plain answer that an index has to
    // match.
    const auto all = [&](auto keep) {
        std::vector<Row> found;
        for (const auto& row : rows)
            if (keep(row)) found.push_back(&row);
        return found;
    };
    const auto last = [](const std::vector<Row>& found) { return found.empty() ? nullptr : found.back(); };

    for (const auto& row : rows) EXPECT_EQ(indexTest[row.id], &row);
    std::vector<Row> firsts;
    // The cells hold kinds 0 to 8, so -1 and 9 ask for keys without a row.
    for (int kind = -1; kind < 10; ++kind) {
        for (int level = 0; level < 10; ++level)
            EXPECT_EQ(byPlace(kind, level), last(all([&](auto& r) { return r.kind == kind && r.level == level; })));

        const auto shown = all([&](auto& r) { return r.kind == kind && r.isShown; });
        EXPECT_EQ(firstOfKind[kind], shown.empty() ? nullptr : shown[0]);
        if (!shown.empty()) firsts.push_back(shown[0]);

        // Starts at 0, which is also what the index returns for a kind without rows.
        int top = 0;
        for (Row row : all([&](auto& r) { return r.kind == kind; })) top = std::max(top, row->level);
        EXPECT_EQ(topLevel[kind], top);

        auto sorted = all([&](auto& r) { return r.kind == kind && r.price != 0 && r.price != 7; });
        // Cheaper first, and of equal prices the higher id: prices and ids (5, 3), (5, 9), (2, 1)
        // come as ids 1, 9, 3.
        std::ranges::sort(sorted, {}, [](Row r) { return std::pair(r->price, -r->id); });
        EXPECT_EQ(ofKind[kind], sorted);
        EXPECT_EQ(kinds.contains(kind), !all([&](auto& r) { return r.kind == kind && r.level < 3; }).empty());
    }
    // They were collected by kind, while the index keeps the order in which it met the kinds.
    std::ranges::sort(firsts);  // rows lie in the order of the file
    EXPECT_EQ(std::vector<Row>(firstOfKind.begin(), firstOfKind.end()), firsts);
    // The index files a row under its level plus one, so 4 asks for the rows of level 3; nothing
    // has level -1, so 0 finds no row.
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

TEST_F(Tables, ACellWrittenWhileTheGameRunsHoldsForItsRow) {
    write("tried", "name:text\tvalue:int\ttext:text\na\t1\tone\nb\t2\ttwo");
    using namespace gameconfig;
    static const Table<NamedRow, std::string_view> tried("tried");
    // Makes the table known by name to writeCell and the others. The lambdas become plain function
    // pointers and so cannot capture; they reach tried because it is static.
    static const Known known(
        "tried", [] { tried.rows(); }, [](std::string_view line) { return putRow(tried, line); });
    // Taken before the writes, to show that they go into the row itself and not into a new one.
    const NamedRow* a = tried["a"];
    EXPECT_EQ(writeCell("tried", "a", "value", "7"), Written::Changed);
    EXPECT_EQ(writeCell("tried", "a", "text", "a b"), Written::Changed);
    EXPECT_TRUE(a == tried["a"] && a->value == 7 && a->text == "a b") << "whoever holds it sees both";
    EXPECT_EQ(tried["b"]->value, 2);

    EXPECT_EQ(writeCell("tried", "a", "mark", "x"), Written::Noted);
    EXPECT_EQ(cellOf("tried", "a", "mark"), "x");
    EXPECT_EQ(cellOf("tried", "b", "mark"), std::nullopt);
    EXPECT_EQ(cellOf("tried", "a", "value"), "7");

    // The last cell is left out. The new row can be found and written to, while allcount stays at
    // the 2 lines of the file.
    EXPECT_EQ(addRow("tried", {"c", "3"}), Written::Added);
    ASSERT_TRUE(tried["c"]);
    EXPECT_EQ(writeCell("tried", "c", "value", "4"), Written::Changed);
    EXPECT_EQ(tried["c"]->value, 4);
    EXPECT_EQ(tried.allcount(), 2);

    EXPECT_EQ(addRow("tried", {"b", "9"}), Written::Refused);
    // In turn an unknown table, an unknown key and the key column itself, which cannot be written.
    for (const auto& [table, key, name] :
         {std::tuple{"none", "a", "value"}, {"tried", "d", "value"}, {"tried", "a", "name"}})
        EXPECT_EQ(writeCell(table, key, name, "9"), Written::Refused);
    EXPECT_EQ(writeCell("tried", "b", "value", "much"), Written::Refused);
    EXPECT_EQ(tried["b"]->value, 2);
}

TEST_F(Tables, ALargeTableLoadsAtOnce) {
    double took = gameconfig::benchTable(root_).milliseconds;
    for (int more = 0; more < 4; ++more)  // a busy machine may hold up one of them
        took = std::min(took, gameconfig::benchTable(root_).milliseconds);
    std::printf("5000 rows of 100 columns: %.1f ms\n", took);
#if !defined(__SANITIZE_ADDRESS__)
    EXPECT_LT(took, 20);
#endif
}

TEST(Cells, HoldSmallStructures) {
    Cells cells("5|6, 7\ta|b c\t2000179|1\t1,5|2, 6|3\t10|12|11\t8\t1\t0\t\t99999999999\t0\t4|1,5|2");
    std::vector<int32_t> ints;
    std::vector<std::string_view> texts;
    std::vector<IdCount> one, several, none, other;
    PerClass classes, same;
    // These four start as something other than what is expected, so a read that leaves one
    // untouched fails the test.
    bool yes = false, no = true;
    int32_t nothing = 1;
    int64_t large = 0;
    cells.read(ints), cells.read(texts), cells.read(one), cells.read(several), cells.read(classes), cells.read(same);
    cells.read(yes), cells.read(no), cells.read(nothing), cells.read(large), cells.read(none), cells.read(other);
    EXPECT_EQ(ints, (std::vector{5, 6, 7}));
    EXPECT_EQ(texts, (std::vector<std::string_view>{"a", "b c"}));
    // A bar alone parts id and count. Where commas and bars mix, either can part the pairs: 1,5|2,
    // 6|3 gives 1 and 5, 2 and 6, 3 and a count of 1, while 4|1,5|2 gives 4 and 1, 5 and 2.
    EXPECT_EQ(one, (std::vector<IdCount>{{2000179, 1}}));
    EXPECT_EQ(several, (std::vector<IdCount>{{1, 5}, {2, 6}, {3, 1}}));
    EXPECT_EQ(classes.values, (std::array{10, 12, 11}));
    EXPECT_EQ(same[3] + same[4], 8);
    EXPECT_TRUE(yes && !no && nothing == 0 && large == 99999999999);
    EXPECT_TRUE(none.empty());
    EXPECT_EQ(other, (std::vector<IdCount>{{4, 1}, {5, 2}}));
    EXPECT_TRUE(cells.fits());
}

// Reads one cell into a fresh value and checks that it fits, or does not, as expected; callers
// ignore the result of cells that should be refused.
template <class T>
static T readCell(std::string_view cell, bool fits = true) {
    Cells cells(cell);
    T value{};
    cells.read(value);
    EXPECT_EQ(cells.fits(), fits) << cell;
    return value;
}

TEST(Cells, ReadRewardsInEveryWayThatTablesWriteThem) {
    // An empty third member means that the cell gave no mark, which differs from a mark of false.
    const std::vector<Reward> plain = {{5, 2, {}}, {6, 1, {}}}, marked = {{5, 2, true}, {6, 1, false}};
    for (const char* cell : {"5,2|6,1", "5|2,6|1", "5|2,6", "{5,2},{6,1}", "{5, 2}, {6}", "[{5,2},{6,1}]"})
        EXPECT_EQ(readCell<std::vector<Reward>>(cell), plain) << cell;
    // An entry with the id 0 is dropped and a fourth number is passed over.
    for (const char* cell : {"5,2,1|6,1,0", "5|2|1,6|1|0", "5,2,true|6,1,false", "{5,2,1},{0,3,1},{6,1,0}",
                             "[{5,2,true,216},{6,1,false,360}]"})
        EXPECT_EQ(readCell<std::vector<Reward>>(cell), marked) << cell;
    EXPECT_EQ(readCell<std::vector<Reward>>("5|2"), (std::vector<Reward>{{5, 2, {}}}));
    EXPECT_EQ(readCell<std::vector<Reward>>("5"), (std::vector<Reward>{{5, 1, {}}}));
    for (const char* cell : {"", "0", " "}) EXPECT_TRUE(readCell<std::vector<Reward>>(cell).empty()) << cell;
    for (const char* cell : {"5,2,3", "5;2", "{5,2", "five"}) readCell<std::vector<Reward>>(cell, false);
}

TEST(Cells, ReadTimesAndDays) {
    // Seconds since midnight: 9:20:05 is 32400 + 1200 + 5 = 33605.
    EXPECT_EQ(readCell<TimeOfDay>("9:20:05"), 9 * 3600 + 20 * 60 + 5);
    EXPECT_EQ(readCell<TimeOfDay>("9:20"), 9 * 3600 + 20 * 60);
    EXPECT_EQ(readCell<TimeOfDay>("0:00:00"), 0);
    readCell<TimeOfDay>("25:00:00", false);
    readCell<TimeOfDay>("9 o'clock", false);

    struct Case {
        const char* cell;
        std::vector<int> holds;  // of the days 1, 4, 6, 7 and 100000
        bool merged;
    };
    // 6|999999 also holds 7 and 100000, so two numbers are the ends of a span. -1 holds no day; 0
    // and an empty cell hold each day asked for.
    for (const auto& [cell, holds, merged] : std::initializer_list<Case>{{"4|6", {4, 6}, false},
                                                                         {"{4,6}", {4, 6}, false},
                                                                         {"7", {7}, false},
                                                                         {"6|999999", {6, 7, 100000}, true},
                                                                         {"-1", {}, true},
                                                                         {"0", {1, 4, 6, 7, 100000}, true},
                                                                         {"", {1, 4, 6, 7, 100000}, true}}) {
        const auto days = readCell<ServerDays>(cell);
        for (const int day : {1, 4, 6, 7, 100000})
            EXPECT_EQ(days.holds(day, false), std::ranges::find(holds, day) != holds.end()) << cell << " " << day;
        // With true the days do not decide alone: 5 lies within 4|6 and gets no, but outside
        // 6|999999 and gets yes.
        EXPECT_EQ(days.holds(5, true), merged) << cell;
    }
    readCell<ServerDays>("6|4", false);
    readCell<ServerDays>("1|2|3", false);
}

/// A literal written out again: numbers, t, f, "-" for nothing, lists in brackets.
static std::string show(const CellLiteral& value) {
    switch (value.kind) {
        case CellLiteral::Kind::Nothing:
            return "-";
        case CellLiteral::Kind::Bool:
            return value.number ? "t" : "f";
        case CellLiteral::Kind::Number:
            // std::to_string writes six decimals and this cuts after the first: 2015.000000
            // becomes 2015.0.
            return std::to_string(value.number).substr(0, std::to_string(value.number).find('.') + 2);
        case CellLiteral::Kind::List:
            break;
    }
    std::string all = "(";
    for (const auto& each : value.list) all += (all.size() > 1 ? " " : "") + show(each);
    return all + ")";
}

TEST(Cells, LiteralsAreReadNeverRun) {
    // Bare names other than true and false read as nothing, and one comma may trail. Calls,
    // quotes, doubled commas and unclosed braces are refused. Nine levels of nesting pass; the
    // 100,000 open braces must be turned down without using up the stack.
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
    // An empty cell gives a literal that counts as false, whereas parseCellLiteral gives no value
    // at all for empty text.
    Cells("").read(empty);
    EXPECT_FALSE(empty);
}
