#include <algorithm>
#include <map>
#include <set>
#include <sstream>

#include "tools/gen/Text.h"

namespace gen {

namespace {

struct Field {
    std::string name, type;  // type as written, without "[…]" and "?"
    bool list = false, optional = false;
};
struct Message {
    enum Kind { Record, Request, Reply } kind;
    std::string name;  // item_use, p_goods
    std::vector<Field> fields;
    std::string file;
    int line = 0, method = 0;
    std::string structName() const { return kind == Record ? name : "m_" + name + (kind == Request ? "_tos" : "_toc"); }
};
struct Family {
    std::string file, name;
    int module = 0;
    std::vector<Message> messages;
};

const std::map<std::string, std::string> kBasic = {{"i8", "int8_t"},   {"i16", "int16_t"}, {"i32", "int32_t"}, {"i64", "int64_t"},
                                                   {"u8", "uint8_t"},  {"u16", "uint16_t"}, {"u32", "uint32_t"}, {"bool", "bool"},
                                                   {"text", "std::string"}, {"num", "double"}};

Field parseField(const std::string& file, int line, const std::string& word) {
    const size_t colon = word.find(':');
    if (colon == word.npos || colon == 0) fail(file, line, "a field is name:type, not \"" + word + "\"");
    Field f{identifier(word.substr(0, colon)), word.substr(colon + 1)};
    if (f.type.ends_with('?')) f.optional = true, f.type.pop_back();
    if (f.type.starts_with('[') && f.type.ends_with(']')) f.list = true, f.type = f.type.substr(1, f.type.size() - 2);
    return f;
}

Family parse(const std::string& file) {
    Family family{file, stem(file)};
    int line = 0;
    for (const std::string& text : split(readFile(file), '\n')) {
        ++line;
        std::vector<std::string> w = words(text);
        if (w.empty()) continue;
        if (w[0] == "file") {
            if (w.size() < 3) fail(file, line, "file NUMBER NAME");
            family.module = std::atoi(w[1].c_str());
            if (family.module < 1 || family.module > 255) fail(file, line, "a file's number is 1 to 255");
            continue;
        }
        const std::map<std::string, Message::Kind> kinds = {{"record", Message::Record}, {"request", Message::Request}, {"reply", Message::Reply}};
        if (w[0] == "+" && !family.messages.empty()) {  // goes on with the fields of the line before
            w.erase(w.begin());
        } else {
            if (!kinds.contains(w[0]) || w.size() < 2) fail(file, line, "record, request or reply NAME field:type …");
            family.messages.push_back({kinds.at(w[0]), w[1], {}, file, line});
            w.erase(w.begin(), w.begin() + 2);
        }
        Message& m = family.messages.back();
        for (const std::string& word : w) {
            Field f = parseField(file, line, word);
            for (const Field& other : m.fields)
                if (other.name == f.name) fail(file, line, "two fields \"" + f.name + "\" in " + m.name);
            m.fields.push_back(std::move(f));
        }
    }
    if (family.module == 0) fail(file, 1, "the first line is: file NUMBER NAME");
    return family;
}

std::string cppType(const Field& f) {
    const auto basic = kBasic.find(f.type);
    const std::string one = basic == kBasic.end() ? f.type : basic->second;
    const std::string all = f.list ? "std::vector<" + one + ">" : one;
    return f.optional ? "std::optional<" + all + ">" : all;
}

/// Ids that were shipped stay; new names take the next free numbers of their file.
void number(std::vector<Family>& families, const std::string& lock) {
    std::map<std::string, std::pair<int, int>> locked;
    int line = 0;
    for (const std::string& text : split(readFile(lock), '\n')) {
        ++line;
        const auto w = words(text);
        if (w.empty()) continue;
        if (w.size() != 3) fail(lock, line, "NAME FILE-NUMBER METHOD");
        locked[w[0]] = {std::atoi(w[1].c_str()), std::atoi(w[2].c_str())};
    }
    for (Family& f : families) {
        std::set<int> taken;
        for (auto& [name, id] : locked)
            if (id.first == f.module) taken.insert(id.second);
        std::map<std::string, int> given;  // a request and its reply share one
        int next = 1;
        for (Message& m : f.messages) {
            if (m.kind == Message::Record) continue;
            const auto it = locked.find(m.name);
            if (it != locked.end()) {
                if (it->second.first != f.module) fail(m.file, m.line, m.name + " moved to another file; its shipped number is " + std::to_string(it->second.first));
                m.method = it->second.second;
                continue;
            }
            if (int& method = given[m.name]; method == 0) {
                while (taken.contains(next)) ++next;
                taken.insert(method = next);
            }
            m.method = given[m.name];
        }
    }
}

void writeFamily(const Family& family, const std::map<std::string, const Family*>& records, const std::string& out) {
    std::ostringstream h, cpp;
    std::set<std::string> includes;
    for (const Message& m : family.messages)
        for (const Field& f : m.fields)
            if (const auto it = records.find(f.type); it != records.end() && it->second != &family) includes.insert(it->second->name);
    h << "#pragma once\n#include <cstdint>\n#include <optional>\n#include <string>\n#include <vector>\n\n"
         "#include \"gamecore/proto/Message.h\"\n";
    for (auto& name : includes) h << "#include \"proto/" << name << ".h\"\n";
    h << "\n";
    cpp << "#include \"proto/" << family.name << ".h\"\n\n#include \"gamecore/proto/Codec.h\"\n\n";
    for (const Message& m : family.messages) {
        const std::string name = m.structName();
        h << "struct " << name << " {\n";
        if (m.kind != Message::Record)
            h << "    static constexpr uint32_t kKey = " << family.module << " * 65536 + " << m.method << ";\n"
              << "    static constexpr const char* kName = \"" << name << "\";\n";
        for (const Field& f : m.fields) h << "    " << cppType(f) << " " << f.name << "{};\n";
        h << "    bool operator==(const " << name << "&) const = default;\n"
          << "    void encode(Writer& out) const;\n    bool decode(Reader& in);\n"
          << "    template <class Visit>\n    static void eachField(Visit&& visit) {\n        (void)visit;\n";
        for (const Field& f : m.fields) h << "        visit(\"" << f.name << "\", &" << name << "::" << f.name << ");\n";
        h << "    }\n};\n";
        cpp << "void " << name << "::encode(Writer& out) const {\n    (void)out;\n";
        for (const Field& f : m.fields) cpp << "    codec::put(out, " << f.name << ");\n";
        cpp << "}\nbool " << name << "::decode(Reader& in) {\n";
        for (const Field& f : m.fields) cpp << "    codec::take(in, " << f.name << ");\n";
        cpp << "    return in.good();\n}\n\n";
    }
    writeIfChanged(out + "/proto/" + family.name + ".h", h.str());
    writeIfChanged(out + "/proto/" + family.name + ".cpp", cpp.str());
}

}  // namespace

void messages(const std::vector<std::string>& files, const std::string& lock, const std::string& out) {
    std::vector<Family> families;
    for (const std::string& file : files) families.push_back(parse(file));

    std::map<std::string, const Family*> records;
    std::map<int, const Family*> modules;
    std::set<std::string> structs;
    std::map<std::string, const Family*> names;
    for (const Family& f : families) {
        if (const auto [it, isNew] = modules.emplace(f.module, &f); !isNew) fail(f.file, 1, "number " + std::to_string(f.module) + " belongs to " + it->second->file);
        for (const Message& m : f.messages) {
            if (!structs.insert(m.structName()).second) fail(m.file, m.line, m.structName() + " is there twice");
            if (m.kind == Message::Record) records.emplace(m.name, &f);
            else if (const auto [it, isNew] = names.emplace(m.name, &f); !isNew && it->second != &f)
                fail(m.file, m.line, m.name + ": request and reply stand in one file, the other is in " + it->second->file);
        }
    }
    for (const Family& f : families) {
        std::set<std::string> before;  // a record holds only records above it
        for (const Message& m : f.messages) {
            for (const Field& field : m.fields) {
                const auto record = records.find(field.type);
                if (!kBasic.contains(field.type) && record == records.end()) fail(m.file, m.line, "no type \"" + field.type + "\"");
                if (record != records.end() && record->second == &f && !before.contains(field.type) && !(field.list && field.type == m.name))
                    fail(m.file, m.line, field.type + " has to stand above " + m.name);
            }
            if (m.kind == Message::Record) before.insert(m.name);
        }
    }
    number(families, lock);

    std::ostringstream all, registry;
    all << "#pragma once\n// Everything at once: for tests and tools only.\n";
    registry << "#include \"gamecore/proto/Message.h\"\n\nextern const MessageName kMessageNames[];\nextern const size_t kMessageCount;\nconst MessageName kMessageNames[] = {\n";
    std::ostringstream list;
    size_t count = 0;
    for (const Family& f : families) {
        writeFamily(f, records, out);
        all << "#include \"proto/" << f.name << ".h\"\n";
        for (const Message& m : f.messages) {
            if (m.kind == Message::Record) continue;
            ++count;
            registry << "    {" << f.module << " * 65536 + " << m.method << ", " << (m.kind == Message::Request) << ", \"" << m.structName() << "\"},\n";
            list << "    visit((" << m.structName() << "*)nullptr);\n";
        }
    }
    registry << "    {0, false, \"\"}};\nconst size_t kMessageCount = " << count << ";\n";
    all << "\ntemplate <class Visit>\nvoid eachMessage(Visit&& visit) {\n" << list.str() << "}\n";
    writeIfChanged(out + "/proto/all.h", all.str());
    writeIfChanged(out + "/proto/names.cpp", registry.str());
}

}  // namespace gen
