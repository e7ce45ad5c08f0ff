/*
 * Turns the heads and %index lines of tab-separated tables into C++: a row struct with its reader,
 * a table object and an object for each index. parse() reads a file down to its first row and
 * resolves the columns of an index at once, which works because the head comes first. tables()
 * parses all files before it compares names and checks the files that add rows, and writes after
 * that. write() takes the text of each index from writeIndex(), which relies on parseIndex()
 * having checked shapes and columns.
 */
#include <algorithm>
#include <charconv>
#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <sstream>

#include "tools/gen/Text.h"

namespace gen {

namespace {

struct Column {
    std::string name, type;  // type as the table writes it
    bool isServers = false;  // only the game server reads it: phones skip its cells
    // These types hold a single comparable value. Index keys, sort columns and conditions are
    // limited to them through findSimple(); pick may take other types.
    bool isSimple() const {
        return type == "int" || type == "long" || type == "num" || type == "bool" || type == "text" || type == "time";
    }
};

struct Condition {
    Column column;
    std::string test;                 // = != < >
    std::vector<std::string> values;  // as C++ literals
};

/// %index NAME SHAPE by A,B pick C where A=1|2 B!=0 sort A,B desc
struct Index {
    int line;
    std::string name, shape;
    std::vector<std::pair<Column, std::string>> by;  // with what is added: "+1" or nothing
    std::vector<std::pair<Column, bool>> sort;       // true: descending
    std::vector<Condition> where;
    std::optional<Column> pick;
};

struct Table {
    std::string file, name;
    std::vector<Column> columns;
    std::vector<Index> indexes;

    // Used for columns that end up in index code. The row struct has no member for a server
    // column, so naming one there would not compile.
    const Column& find(const std::string& column, int line) const {
        const Column& c = find(column, file, line);
        if (c.isServers) fail(file, line, "\"" + column + "\" is the server's");
        return c;
    }
    // Finds server columns too, which checkPart() needs, as added rows may fill them. Stored names
    // went through identifier(), so the name asked for has to as well.
    const Column& find(const std::string& column, const std::string& from, int line) const {
        for (const Column& c : columns)
            if (c.name == identifier(column)) return c;
        fail(from, line, "no column \"" + column + "\"");
    }
    const Column& findSimple(const std::string& column, int line) const {
        const Column& c = find(column, line);
        if (!c.isSimple()) fail(file, line, "\"" + column + "\" is a column of " + c.type + ", which has no order");
        return c;
    }
    /// An index may take over its table's name.
    std::string handle() const {
        // If goods.tsv has an index named goods, the index gets that name and the table object
        // becomes goodsTable.
        const bool taken = std::any_of(indexes.begin(), indexes.end(), [&](auto& i) { return i.name == name; });
        return taken ? name + "Table" : name;
    }
};

// The keys are the types that a head may name. parse() refuses others, so the later kTypes.at()
// calls find their entry.
const std::map<std::string, std::string> kTypes = {{"int", "int32_t"},
                                                   {"long", "int64_t"},
                                                   {"num", "double"},
                                                   {"bool", "bool"},
                                                   {"text", "std::string_view"},
                                                   {"ints", "std::vector<int32_t>"},
                                                   {"texts", "std::vector<std::string_view>"},
                                                   {"pairs", "std::vector<IdCount>"},
                                                   {"literal", "CellLiteral"},
                                                   {"time", "TimeOfDay"},
                                                   {"days", "ServerDays"},
                                                   {"rewards", "std::vector<Reward>"},
                                                   {"perClass", "PerClass"}};

// Gives the value as C++ source. The number is parsed as a check and then returned as it was
// spelled, so 1.50 stays 1.50. A time is checked as a number too: 10:30 stops at the colon and
// fails.
std::string literal(const Table& t, int line, const Column& column, const std::string& value) {
    if (column.type == "text") return '"' + value + '"';
    if (column.type == "bool" && (value == "true" || value == "false")) return value;
    double number = 0;
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    // std::from_chars reports success for 12x but stops at the x, so the end has to be compared as
    // well. A bool gets here when it is neither true nor false.
    if (column.type == "bool" || error != std::errc() || end != value.data() + value.size())
        fail(t.file, line, "\"" + value + "\" is no " + column.type);
    return value;
}

Condition parseCondition(const Table& t, int line, const std::string& word) {
    const size_t at = word.find_first_of("!=<>");
    if (at == word.npos) fail(t.file, line, "where COLUMN=VALUE, not \"" + word + "\"");
    // The test in B!=0 is two characters long, that in A<5 one. A<=5 is read as < with the value
    // =5, which literal() refuses for a number.
    const std::string test = word.substr(at, word.compare(at, 2, "!=") == 0 ? 2 : 1);
    Condition condition{t.findSimple(word.substr(0, at), line), test, {}};
    for (const std::string& value : split(word.substr(at + test.size()), '|'))
        condition.values.push_back(literal(t, line, condition.column, value));
    return condition;
}

// A keyword sets part, and the words after it belong to that part until the next keyword, so the
// parts may come in any order.
Index parseIndex(const Table& t, int line, const std::vector<std::string>& w) {
    static const std::set<std::string> kShapes = {"map", "first", "set", "lists", "list", "values"};
    if (w.size() < 3 || !kShapes.contains(w[2])) fail(t.file, line, "%index NAME map|first|set|lists|list|values …");
    Index index{line, identifier(w[1]), w[2], {}, {}, {}, {}};
    std::string part;
    for (size_t i = 3; i < w.size(); ++i) {
        if (w[i] == "by" || w[i] == "pick" || w[i] == "where" || w[i] == "sort") {
            part = w[i];
        } else if (part == "where") {
            index.where.push_back(parseCondition(t, line, w[i]));
        } else if (part == "sort" && w[i] == "desc" && !index.sort.empty()) {
            // Turns the column just before it, so in "sort A,B desc" A still ascends. Right after
            // sort, with no column yet, desc is taken as a column's name.
            index.sort.back().second = true;
        } else if (part == "pick") {
            index.pick = t.find(w[i], line);
        } else if (part == "by" || part == "sort") {
            for (const std::string& column : split(w[i], ',')) {
                // Level+1 splits into Level and +1; without a plus sign the second half is empty.
                // literal() gets the 1 alone, as std::from_chars accepts no leading plus.
                const std::string name = column.substr(0, column.find('+')), plus = column.substr(name.size());
                const Column& c = t.findSimple(name, line);
                if (!plus.empty()) literal(t, line, c, plus.substr(1));
                if (part == "by") index.by.emplace_back(c, plus);
                else index.sort.emplace_back(c, false);
            }
        } else {
            fail(t.file, line, "\"" + w[i] + "\" stands before by, pick, where or sort");
        }
    }
    if (index.shape == "values") {  // each cell once
        if (!index.pick) fail(t.file, line, "values needs pick");
        // The picked column becomes the key in place of any by, so equal cells meet under one key.
        // That is why it has to be simple here.
        index.by = {{t.findSimple(index.pick->name, line), ""}};
    }
    if (index.by.empty() != (index.shape == "list"))
        fail(t.file, line, index.shape + (index.by.empty() ? " needs by" : " has no by"));
    return index;
}

Table parse(const std::string& file) {
    Table t{file, stem(file), {}, {}};
    int line = 0;
    for (std::string& text : split(readFile(file), '\n')) {
        ++line;
        if (text.ends_with('\r')) text.pop_back();
        if (line == 1) {
            for (const std::string& cell : split(text, '\t')) {
                const size_t colon = cell.find(':');
                if (colon == cell.npos || colon == 0) fail(file, 1, "a column is name:type, not \"" + cell + "\"");
                Column c{identifier(cell.substr(0, colon)), cell.substr(colon + 1)};
                // gold:int:server becomes type int with isServers set. On the first column the
                // ending stays in the type, which then fails as unknown: the key can't be the
                // server's alone.
                if (constexpr std::string_view kServer = ":server"; c.type.ends_with(kServer) && !t.columns.empty())
                    c.isServers = true, c.type.resize(c.type.size() - kServer.size());
                if (!kTypes.contains(c.type)) fail(file, 1, "no type \"" + c.type + "\"");
                for (const Column& other : t.columns)
                    if (other.name == c.name) fail(file, 1, "two columns \"" + c.name + "\"");
                t.columns.push_back(c);
            }
            const std::string& key = t.columns[0].type;
            if (key != "int" && key != "long" && key != "text")
                fail(file, 1, "the first column is the key: int, long or text");
        } else if (text.starts_with('%')) {
            // Index lines have to follow the head directly, since the first line without a %, even
            // an empty one, ends the reading.
            const auto w = words(text);
            if (w[0] != "%index") fail(file, line, "\"" + w[0] + "\" is not %index");
            t.indexes.push_back(parseIndex(t, line, w));
        } else {
            break;  // rows are read when the game runs
        }
    }
    return t;
}

/// A file of the folder `NAME/` adds rows to its table; its head names the columns that it fills.
void checkPart(const Table& t, const std::string& file) {
    const std::string text = readFile(file);
    std::string head = text.substr(0, text.find('\n'));
    if (head.ends_with('\r')) head.pop_back();
    std::set<std::string> seen;
    for (const std::string& cell : split(head, '\t')) {
        // The type may be left out: Count and Count:int both fit an int column. For a server
        // column the type is compared without its :server ending.
        const std::string name = cell.substr(0, cell.find(':'));
        const Column& c = t.find(name, file, 1);
        if (seen.empty() && &c != &t.columns[0]) fail(file, 1, "the key \"" + t.columns[0].name + "\" comes first");
        if (name != cell && cell.substr(name.size() + 1) != c.type)
            fail(file, 1, "\"" + name + "\" is a column of " + c.type + " in " + t.file);
        if (!seen.insert(name).second) fail(file, 1, "two columns \"" + name + "\"");
    }
    // The whole file is searched, so a row whose key starts with % is refused too.
    if (text.find("\n%") != text.npos) fail(file, 2, "an %index stands in " + t.file);
}

// A=1|2 gives (row.A == 1 || row.A == 2), bracketed because writeIndex() joins conditions with &&.
// B!=0|5 gives row.B != 0 && row.B != 5, since with || every value would pass.
std::string condition(const Condition& c) {
    std::string all;
    for (const std::string& value : c.values)
        all += (all.empty()      ? ""
                : c.test == "!=" ? " && "
                                 : " || ") +
               ("row." + c.column.name) + " " + (c.test == "=" ? "==" : c.test) + " " + value;
    return c.values.size() > 1 && c.test != "!=" ? "(" + all + ")" : all;
}

/// The index as C++: its type, and the rule it is made by.
struct IndexText {
    std::string type, rule;
};
// For goods with "map by A,B+1" and two int columns, the type is MapIndex<goodsRow,
// std::tuple<int32_t, int32_t>> and the key is std::tuple<int32_t, int32_t>(row.A, row.B+1).
IndexText writeIndex(const Table& t, const Index& index) {
    const std::string row = t.name + "Row";
    std::string key, keyValue;
    for (const auto& [column, plus] : index.by) {
        key += (key.empty() ? "" : ", ") + kTypes.at(column.type);
        keyValue += (keyValue.empty() ? "" : ", ") + ("row." + column.name) + plus;
    }
    if (index.by.size() > 1) key = "std::tuple<" + key + ">", keyValue = key + "(" + keyValue + ")";
    const std::string item = index.pick ? kTypes.at(index.pick->type) : "const " + row + "*";

    IndexText text;
    // map, first, set and values share MapIndex; first and values are told apart from the other
    // two by isFirst below.
    text.type = (index.shape == "list"    ? "ListIndex<"
                 : index.shape == "lists" ? "ListsIndex<"
                                          : "MapIndex<") +
                row + (key.empty() ? "" : ", " + key) + (index.pick ? ", " + item : "") + ">";
    const std::string take = "[](const " + row + "& row)";
    // These lines are designated initializers, which C++ accepts only in the order of the members'
    // declaration, so keep their order. The trailing return type makes the lambda hand out a
    // reference where plain deduction would copy the rows.
    text.rule = "    .rows = []() -> const auto& { return " + t.handle() + ".rows(); },\n";
    if (!key.empty()) text.rule += "    .by = " + take + " -> " + key + " { return " + keyValue + "; },\n";
    text.rule += "    .item = " + take + " { return " + (index.pick ? "row." + index.pick->name : "&row") + "; },\n";
    if (!index.where.empty()) {
        std::string all;
        for (const Condition& c : index.where) all += (all.empty() ? "" : " && ") + condition(c);
        text.rule += "    .keep = " + take + " { return " + all + "; },\n";
    }
    if (!index.sort.empty()) {
        std::string left, right;
        // A descending column swaps a and b: "sort A,B desc" gives std::tie(a.A, b.B) <
        // std::tie(b.A, a.B).
        for (const auto& [column, isDown] : index.sort) {
            left += (left.empty() ? "" : ", ") + std::string(isDown ? "b." : "a.") + column.name;
            right += (right.empty() ? "" : ", ") + std::string(isDown ? "a." : "b.") + column.name;
        }
        text.rule += "    .less = [](const " + row + "& a, const " + row + "& b) { return std::tie(" + left +
                     ") < std::tie(" + right + "); },\n";
    }
    if (index.shape == "first" || index.shape == "values") text.rule += "    .isFirst = true,\n";
    return text;
}

void write(const Table& t, const std::string& out) {
    const std::string row = t.name + "Row", type = "Table<" + row + ", " + kTypes.at(t.columns[0].type) + ">";
    std::ostringstream h, cpp;
    h << "#pragma once\n#include \"gamecore/config/Table.h\"\n\nstruct " << row << " {\n";
    cpp << "#include \"gameconfig/" << t.name << ".h\"\n\n#include \"gamecore/config/TableLoad.h\"\n\n"
        << "void " << row << "::read(Cells& cells) {\n";
    // Counts neighbouring server columns, so that one loop skips them before the next column is
    // read. Those at the end of the head get no loop, because nothing is read after them.
    int skipped = 0;
    for (const Column& c : t.columns) {
        if (c.isServers) {
            ++skipped;
            continue;
        }
        if (skipped)
            cpp << "    for (auto [i, cell] = std::pair(0, std::string_view()); i < " << skipped
                << "; ++i) cells.read(cell);\n";
        skipped = 0;
        h << "    " << kTypes.at(c.type) << " " << c.name << "{};\n";
        cpp << "    cells.read(" << c.name << ");\n";
    }
    h << "    void read(Cells& cells);\n};\n\nnamespace gameconfig {\nextern " << type << " " << t.handle() << ";\n";
    // constinit makes the compiler refuse an object that would need code at startup, so tables and
    // indexes don't depend on the order in which source files are initialized.
    cpp << "}\n\nnamespace gameconfig {\nconstinit " << type << " " << t.handle() << "(\"" << t.name << "\");\n";
    // A set, because two indexes may have the same type and a template may be explicitly
    // instantiated only once for it.
    std::set<std::string> types = {type};
    for (const Index& index : t.indexes) {
        const IndexText text = writeIndex(t, index);
        types.insert(text.type);
        h << "extern " << text.type << " " << index.name << ";\n";
        cpp << "constinit " << text.type << " " << index.name << "({\n" << text.rule << "});\n";
    }
    h << "}  // namespace gameconfig\n";
    cpp << "static const Known " << t.name << "IsKnown(\"" << t.name << "\", [] { " << t.handle()
        << ".rows(); }, [](std::string_view line) { return putRow(" << t.handle() << ", line); });\n";
    cpp << "}  // namespace gameconfig\n\n";
    for (const std::string& each : types) cpp << "template class " << each << ";\n";
    writeIfChanged(out + "/gameconfig/" + t.name + ".h", h.str());
    writeIfChanged(out + "/gameconfig/" + t.name + ".cpp", cpp.str());
}

}  // namespace

void tables(const std::vector<std::string>& files, const std::string& out) {
    // All tables and indexes land in the namespace gameconfig, so a name has to be unique across
    // all files.
    std::map<std::string, std::string> taken;  // name → file
    const auto take = [&](const std::string& name, const std::string& file, int line) {
        const auto [it, isNew] = taken.emplace(name, file);
        if (!isNew) fail(file, line, "the name " + name + " belongs to " + it->second);
    };
    std::vector<Table> all;
    std::set<std::filesystem::path> folders;
    for (const std::string& file : files) {
        const Table& t = all.emplace_back(parse(file));
        folders.insert(std::filesystem::path(file).parent_path());
        take(t.name, file, 1);
        if (t.handle() != t.name) take(t.handle(), file, 1);
    }
    // Runs after the tables took their names, so a clash with a table is reported at the index. An
    // index named like its own table is passed over, as that name is already entered.
    for (const Table& t : all)
        for (const Index& index : t.indexes)
            if (index.name != t.name) take(index.name, t.file, index.line);
    for (const auto& folder : folders)
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            // config/goods/event.tsv has the home config/goods and so adds to config/goods.tsv,
            // which has to be in files with the same spelling. Files directly in the folder are
            // passed over.
            const auto file = entry.path(), home = file.parent_path();
            if (file.extension() != ".tsv" || home == folder) continue;
            const auto t = std::ranges::find(all, home.string() + ".tsv", &Table::file);
            if (t == all.end()) fail(file, 1, "there is no table " + home.string() + ".tsv");
            checkPart(*t, file);
        }
    // Without an output folder the call ends here, after all the checks.
    if (out.empty()) return;
    for (const Table& t : all) write(t, out);
}

}  // namespace gen
