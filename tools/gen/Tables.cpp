#include <algorithm>
#include <map>
#include <set>
#include <sstream>

#include "tools/gen/Text.h"

namespace gen {

namespace {

struct Column {
    std::string name, type;
};
struct Index {
    int line;
    std::string name, shape;              // map lists list set values
    std::vector<std::string> by, sort;    // columns; sort may end in " desc"
    std::vector<std::string> where;       // column=1|2, column!=0
    std::string pick;                     // values: of this column
};
struct Table {
    std::string file, name;
    std::vector<Column> columns;
    std::vector<Index> indexes;
    const Column* find(const std::string& column) const {
        for (const Column& c : columns)
            if (c.name == column) return &c;
        return nullptr;
    }
};

const std::map<std::string, std::string> kTypes = {
    {"int", "int32_t"},         {"long", "int64_t"},           {"num", "double"},   {"bool", "bool"},     {"text", "std::string_view"},
    {"ints", "std::vector<int32_t>"}, {"texts", "std::vector<std::string_view>"}, {"pairs", "std::vector<IdCount>"},
    {"literal", "CellLiteral"}, {"perClass", "PerClass"}};

/// %index NAME SHAPE [by A,B] [pick C] [where A=1|2 B!=0] [sort A,B desc]
Index parseIndex(const Table& t, int line, const std::vector<std::string>& w) {
    if (w.size() < 3) fail(t.file, line, "%index NAME map|lists|list|set|values by … where … sort …");
    Index index{line, w[1], w[2], {}, {}, {}, {}};
    static const std::set<std::string> kShapes = {"map", "lists", "list", "set", "values"};
    if (!kShapes.contains(index.shape)) fail(t.file, line, "no shape \"" + index.shape + "\"");
    std::string part;
    for (size_t i = 3; i < w.size(); ++i) {
        if (w[i] == "by" || w[i] == "where" || w[i] == "sort" || w[i] == "pick") {
            part = w[i];
            continue;
        }
        if (part == "sort" && w[i] == "desc" && !index.sort.empty()) {
            index.sort.back() += " desc";
            continue;
        }
        if (part == "where") {
            index.where.push_back(w[i]);
            continue;
        }
        if (part.empty()) fail(t.file, line, "\"" + w[i] + "\" is neither by, pick, where nor sort");
        for (const std::string& column : split(w[i], ',')) {
            if (column.empty()) continue;
            if (!t.find(column)) fail(t.file, line, "no column \"" + column + "\"");
            if (part == "by") index.by.push_back(column);
            else if (part == "sort") index.sort.push_back(column);
            else index.pick = column;
        }
    }
    for (const std::string& test : index.where)
        if (!t.find(test.substr(0, test.find_first_of("!=")))) fail(t.file, line, "no column in \"" + test + "\"");
    if ((index.shape == "map" || index.shape == "lists" || index.shape == "set") && index.by.empty()) fail(t.file, line, index.shape + " needs by");
    return index;
}

Table parse(const std::string& file) {
    Table t{file, stem(file), {}, {}};
    std::istringstream in(readFile(file));
    std::string text;
    int line = 0;
    while (std::getline(in, text)) {
        ++line;
        if (text.ends_with('\r')) text.pop_back();
        if (line == 1) {
            std::set<std::string> names;
            for (const std::string& cell : split(text, '\t')) {
                const size_t colon = cell.find(':');
                if (colon == cell.npos) fail(file, 1, "a column is name:type, not \"" + cell + "\"");
                const Column c{identifier(cell.substr(0, colon)), cell.substr(colon + 1)};
                if (!kTypes.contains(c.type)) fail(file, 1, "no type \"" + c.type + "\"");
                if (!names.insert(c.name).second) fail(file, 1, "two columns \"" + c.name + "\"");
                t.columns.push_back(c);
            }
            if (t.columns.empty()) fail(file, 1, "no columns");
            const std::string& key = t.columns[0].type;
            if (key != "int" && key != "long" && key != "text") fail(file, 1, "the first column is the key: int, long or text");
        } else if (text.starts_with("%index")) {
            t.indexes.push_back(parseIndex(t, line, words(text)));
        } else {
            break;  // rows are read when the game runs
        }
    }
    return t;
}

std::string keyType(const Table& t, const std::vector<std::string>& by) {
    std::string all;
    for (const std::string& column : by) all += (all.empty() ? "" : ", ") + kTypes.at(t.find(column)->type);
    return by.size() == 1 ? all : "std::tuple<" + all + ">";
}
std::string keyOf(const std::vector<std::string>& by) {
    std::string all;
    for (const std::string& column : by) all += (all.empty() ? "r." : ", r.") + column;
    return by.size() == 1 ? all : "{" + all + "}";
}

std::string condition(const Table& t, const std::vector<std::string>& where) {
    std::string all;
    for (const std::string& test : where) {
        const bool isNot = test.find("!=") != test.npos;
        const std::string column = test.substr(0, test.find_first_of("!=")), values = test.substr(test.find('=') + 1);
        const bool text = t.find(column)->type == "text";
        std::string any;
        for (const std::string& value : split(values, '|')) {
            const std::string v = text ? "\"" + value + "\"" : value;
            any += (any.empty() ? "" : isNot ? " && " : " || ") + ("r." + column) + (isNot ? " != " : " == ") + v;
        }
        all += (all.empty() ? "" : " && ") + ("(" + any + ")");
    }
    return all.empty() ? "true" : all;
}

void write(const Table& t, const std::string& out) {
    std::ostringstream h, cpp;
    const std::string row = t.name + "Row", keyed = kTypes.at(t.columns[0].type);
    h << "#pragma once\n#include \"gamecore/config/Table.h\"\n\nstruct " << row << " {\n";
    for (const Column& c : t.columns) h << "    " << kTypes.at(c.type) << " " << c.name << "{};\n";
    h << "    void read(Cells& cells);\n};\n\nnamespace gameconfig {\n";

    // an index may take over its table's name; the rows stay reachable through it
    bool taken = false;
    for (const Index& i : t.indexes) taken |= i.name == t.name;
    const std::string table = taken ? t.name + "Table" : t.name;
    h << "extern Table<" << row << ", " << keyed << "> " << table << ";\n";
    cpp << "#include \"gameconfig/" << t.name << ".h\"\n\nvoid " << row << "::read(Cells& cells) {\n";
    for (const Column& c : t.columns) cpp << "    cells.read(" << c.name << ");\n";
    cpp << "}\n\nnamespace gameconfig {\nTable<" << row << ", " << keyed << "> " << table << "(\"" << t.name << "\");\n";
    for (const Index& i : t.indexes) {
        std::string type;
        if (i.shape == "map") type = "MapIndex<" + row + ", " + keyType(t, i.by) + ">";
        if (i.shape == "lists") type = "ListsIndex<" + row + ", " + keyType(t, i.by) + ">";
        if (i.shape == "list") type = "ListIndex<" + row + ">";
        if (i.shape == "set") type = "SetIndex<" + row + ", " + keyType(t, i.by) + ">";
        if (i.shape == "values") type = "ValuesIndex<" + row + ", " + kTypes.at(t.find(i.pick)->type) + ">";
        h << "extern " << type << " " << i.name << ";\n";
        cpp << type << " " << i.name << "([] { return " << table << ".rowPointers(); }, [](const " << row << "& r) { (void)r; return "
            << condition(t, i.where) << "; }";
        if (!i.by.empty()) cpp << ",\n    [](const " << row << "& r) -> " << keyType(t, i.by) << " { return " << keyOf(i.by) << "; }";
        else if (i.shape == "values") cpp << ",\n    [](const " << row << "& r) { return r." << i.pick << "; }";
        if (!i.sort.empty()) {
            cpp << ",\n    [](const " << row << "* a, const " << row << "* b) {\n";
            for (const std::string& s : i.sort) {
                const std::string column = s.substr(0, s.find(' '));
                const char* less = s.ends_with(" desc") ? " > " : " < ";
                cpp << "        if (a->" << column << " != b->" << column << ") return a->" << column << less << "b->" << column << ";\n";
            }
            cpp << "        return false;\n    }";
        }
        cpp << ");\n";
    }
    h << "}  // namespace gameconfig\n";
    cpp << "}  // namespace gameconfig\n";
    writeIfChanged(out + "/gameconfig/" + t.name + ".h", h.str());
    writeIfChanged(out + "/gameconfig/" + t.name + ".cpp", cpp.str());
}

}  // namespace

void tables(const std::vector<std::string>& files, const std::string& out) {
    std::map<std::string, std::string> names;  // → file
    std::ostringstream all;
    all << "#pragma once\n// Everything at once: for tests and tools only.\n";
    for (const std::string& file : files) {
        const Table t = parse(file);
        if (!names.emplace(t.name, file).second) fail(file, 1, "a second table " + t.name);
        for (const Index& i : t.indexes)
            if (i.name != t.name && !names.emplace(i.name, file).second) fail(file, i.line, i.name + " is taken by " + names[i.name]);
        write(t, out);
        all << "#include \"gameconfig/" << t.name << ".h\"\n";
    }
    all << "\ntemplate <class Visit>\nvoid eachTable(Visit&& visit) {\n";
    for (const std::string& file : files) {
        const std::string name = stem(file);
        const Table t = parse(file);
        const bool taken = std::any_of(t.indexes.begin(), t.indexes.end(), [&](auto& i) { return i.name == name; });
        all << "    visit(\"" << name << "\", gameconfig::" << name << (taken ? "Table" : "") << ");\n";
    }
    all << "}\n";
    writeIfChanged(out + "/gameconfig/all.h", all.str());
}

}  // namespace gen
