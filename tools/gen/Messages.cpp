/*
 * Turns message schemes into C++ structs that encode and decode themselves, and keeps a lock file
 * with the ids already shipped. readAll() parses each scheme into a Family, then number() gives
 * the requests and replies their method numbers, which the generated keys need. messages() checks
 * all families together, because a field may hold a record from another file, and then writes
 * headers and sources. ship() uses the same numbered families to bring the lock up to date. Errors
 * go to fail() with file and line, and the code after such a call relies on it not returning.
 */
#include <algorithm>
#include <map>
#include <set>
#include <sstream>

#include "tools/gen/Text.h"

namespace gen {

namespace {

struct Field {
    std::string name, type;  // type as the scheme writes it, without "[…]" and "?"
    bool isList = false, isOptional = false;
};
struct Message {
    enum Kind { Record, Request, Reply } kind;
    std::string name;  // p_goods, item_use
    std::vector<Field> fields;
    std::string file;
    // method is 0 until number() runs and stays 0 for a record. line is where the message opens,
    // so check() points there even for a field on a + line.
    int line = 0, method = 0;
    std::string structName() const { return kind == Record ? name : "m_" + name + (kind == Request ? "_tos" : "_toc"); }
};
struct Family {
    std::string file, name;
    int module = 0;
    std::vector<Message> messages;
};
using Records = std::map<std::string, const Family*>;  // where each stands

const std::map<std::string, std::string> kBasic = {
    {"i8", "int8_t"},    {"i16", "int16_t"},  {"i32", "int32_t"}, {"i64", "int64_t"}, {"u8", "uint8_t"},
    {"u16", "uint16_t"}, {"u32", "uint32_t"}, {"bool", "bool"},   {"num", "double"},  {"text", "std::string"}};
const std::map<std::string, Message::Kind> kKinds = {
    {"record", Message::Record}, {"request", Message::Request}, {"reply", Message::Reply}};

// Cuts at the first colon, then takes off ? before the brackets: items:[p_goods]? gives the type
// p_goods with both flags set. In [p_goods?] the ? stays in the type, for which check() then finds
// no record.
Field parseField(const std::string& file, int line, const std::string& word) {
    const size_t colon = word.find(':');
    if (colon == word.npos || colon == 0) fail(file, line, "a field is name:type, not \"" + word + "\"");
    Field f{word.substr(0, colon), word.substr(colon + 1)};
    if (f.type.ends_with('?')) f.isOptional = true, f.type.pop_back();
    if (f.type.starts_with('[') && f.type.ends_with(']')) f.isList = true, f.type = f.type.substr(1, f.type.size() - 2);
    return f;
}

// A module of 0 means that the head is still to come, which works because 0 is refused as a file's
// number. Field types are not looked up here, since their record may stand in a file parsed later.
Family parse(const std::string& file) {
    Family family{file, stem(file), 0, {}};
    int line = 0;
    for (const std::string& text : split(readFile(file), '\n')) {
        ++line;
        std::vector<std::string> w = words(text);
        if (w.empty()) continue;
        if (family.module == 0) {
            if (w[0] != "file" || w.size() < 3) fail(file, line, "the first line is: file NUMBER WHAT-IT-IS");
            family.module = std::atoi(w[1].c_str());
            if (family.module < 1 || family.module > 255) fail(file, line, "a file's number is 1 to 255");
            continue;
        }
        if (w[0] == "+" && !family.messages.empty()) {  // goes on with the fields of the line before
            w.erase(w.begin());
        } else {
            if (!kKinds.contains(w[0]) || w.size() < 2) fail(file, line, "record, request or reply NAME field:type …");
            family.messages.push_back({kKinds.at(w[0]), w[1], {}, file, line});
            w.erase(w.begin(), w.begin() + 2);
        }
        Message& m = family.messages.back();
        for (const std::string& word : w) {
            const Field f = parseField(file, line, word);
            for (const Field& other : m.fields)
                if (other.name == f.name) fail(file, line, "two fields \"" + f.name + "\" in " + m.name);
            m.fields.push_back(f);
        }
    }
    if (family.module == 0) fail(file, 1, "the first line is: file NUMBER WHAT-IT-IS");
    return family;
}

/// Whose records a family uses.
using Uses = std::map<const Family*, std::set<const Family*>>;
// Searches depth first and ends because check() asks here before it adds an edge, so the graph
// never gets a cycle. uses[from] may insert an empty set on the way; a std::map leaves its other
// entries in place.
bool leadsTo(Uses& uses, const Family* from, const Family* to) {
    return from == to ||
           std::any_of(uses[from].begin(), uses[from].end(), [&](auto* next) { return leadsTo(uses, next, to); });
}

/// Every name once, every type known, and every record above those that hold it, so that the structs compile.
Records check(const std::vector<Family>& families) {
    // The values point into families, so that vector has to outlive the result and must not grow
    // meanwhile.
    Records records;
    std::map<int, std::string> modules;
    std::map<std::string, std::string> structs, names;  // → file
    for (const Family& f : families) {
        const auto [module, isNewModule] = modules.emplace(f.module, f.file);
        if (!isNewModule) fail(f.file, 1, "number " + std::to_string(f.module) + " belongs to " + module->second);
        for (const Message& m : f.messages) {
            // Struct names are compared, not message names: a request and a reply may both be
            // item_use, two requests may not, and a record named m_item_use_tos would clash with
            // the request.
            const auto [other, isNew] = structs.emplace(m.structName(), m.file);
            if (!isNew) fail(m.file, m.line, m.structName() + " stands in " + other->second + " already");
            if (m.kind == Message::Record) {
                if (m.fields.empty()) fail(m.file, m.line, "a record has fields");
                records.emplace(m.name, &f);
            } else if (const std::string& file = names.emplace(m.name, m.file).first->second; file != m.file) {
                fail(m.file, m.line, m.name + " stands in " + file + "; a request and its reply share a file");
            }
        }
    }
    // The second pass needs the records of all families, because a field may name one from a file
    // further down the list.
    Uses uses;
    for (const Family& f : families) {
        std::set<std::string> above;
        for (const Message& m : f.messages) {
            for (const Field& field : m.fields) {
                const auto record = records.find(field.type);
                if (record == records.end()) {
                    if (!kBasic.contains(field.type)) fail(m.file, m.line, "no type \"" + field.type + "\"");
                    continue;
                }
                const Family* home = record->second;
                // A std::vector member may name the struct it stands in while that is still
                // incomplete. A plain or optional member may not, so a record can hold itself only
                // as a list.
                const bool isInItself = field.isList && field.type == m.name;
                if (home == &f && !above.contains(field.type) && !isInItself)
                    fail(m.file, m.line, field.type + " has to stand above " + m.name);
                // If file A already uses a record of B and a message in B now names a record of A,
                // the search from A reaches B and the circle is refused.
                if (home != &f && leadsTo(uses, home, &f))
                    fail(m.file, m.line, field.type + " stands in " + home->file + ", which uses records of this file");
                if (home != &f) uses[&f].insert(home);
            }
            // Added after its fields were checked, so a record does not count as standing above
            // itself.
            if (m.kind == Message::Record) above.insert(m.name);
        }
    }
    return records;
}

struct Id {
    int module, method;
};
std::map<std::string, Id> readLock(const std::string& lock) {
    std::map<std::string, Id> ids;
    int line = 0;
    for (const std::string& text : split(readFile(lock), '\n')) {
        ++line;
        const auto w = words(text);
        if (w.empty()) continue;
        if (w.size() != 3) fail(lock, line, "NAME FILE-NUMBER METHOD");
        ids[w[0]] = {std::atoi(w[1].c_str()), std::atoi(w[2].c_str())};
    }
    return ids;
}

/// Ids that were shipped stay; other names take the free numbers of their file in the order of the lines.
void number(std::vector<Family>& families, const std::map<std::string, Id>& shipped) {
    for (Family& f : families) {
        // Filled from the lock and not from the messages, so a name deleted from the files still
        // blocks its number and no new message inherits an old id.
        std::set<int> taken;
        for (const auto& [name, id] : shipped)
            if (id.module == f.module) taken.insert(id.method);
        std::map<std::string, int> methods;  // a request and its reply share one
        int next = 1;
        for (Message& m : f.messages) {
            if (m.kind == Message::Record) continue;
            // A name not met before starts at 0, which below means that it needs a number. The
            // second message of a request and reply pair finds the number of the first.
            int& method = methods[m.name];
            if (const auto it = shipped.find(m.name); it != shipped.end()) {
                if (it->second.module != f.module)
                    fail(m.file, m.line, m.name + " was shipped with file number " + std::to_string(it->second.module));
                method = it->second.method;
            } else if (method == 0) {
                while (taken.contains(next)) ++next;
                // With 1 and 3 taken, the first new name gets 2 and the second gets 4.
                method = next++;
            }
            m.method = method;
        }
    }
}

// The list is wrapped before the option: [p_goods]? becomes std::optional<std::vector<p_goods>>,
// so an absent list differs from an empty one.
std::string cppType(const Field& f) {
    const auto basic = kBasic.find(f.type);
    std::string type = basic == kBasic.end() ? f.type : basic->second;
    if (f.isList) type = "std::vector<" + type + ">";
    return f.isOptional ? "std::optional<" + type + ">" : type;
}

/// A record has a header of its own: a field there rebuilds only those who look into it.
void write(const Family& family, const Records& records, const std::string& out) {
    const std::string head = "#pragma once\n#include \"gamecore/proto/Message.h\"\n";
    const auto include = [](const std::string& name) { return "#include \"proto/" + name + ".h\"\n"; };
    // Gives the include lines for the records among the fields, each once. A record that lists
    // itself must not include its own header.
    const auto heldBy = [&](const Message& m) {
        std::set<std::string> held;
        for (const Field& f : m.fields)
            if (records.contains(f.type) && f.type != m.name) held.insert(include(f.type));
        return held;
    };
    // The family's header includes all its own records, even those that no message holds, and the
    // records of other families that its requests and replies hold.
    std::set<std::string> includes;
    for (const Message& m : family.messages) {
        if (m.kind == Message::Record) includes.insert(include(m.name));
        else includes.merge(heldBy(m));
    }
    std::ostringstream messages, cpp;
    messages << head;
    for (const std::string& line : includes) messages << line;
    cpp << include(family.name) << "\n#include \"gamecore/proto/Codec.h\"\n";
    for (const Message& m : family.messages) {
        const std::string name = m.structName();
        std::ostringstream record;
        // A record is written to a stream made afresh for it, while requests and replies gather in
        // the family's header.
        std::ostringstream& h = m.kind == Message::Record ? record : messages;
        if (m.kind == Message::Record) {
            h << head;
            for (const std::string& line : heldBy(m)) h << line;
        }
        h << "\nstruct " << name << " {\n";
        // Records get no key, as they travel inside messages. File 3 and method 2 make 3 * 65536 +
        // 2 = 196610; writeNames() works out the same sum, so both have to change together.
        if (m.kind != Message::Record)
            h << "    static constexpr uint32_t kKey = " << family.module << " * 65536 + " << m.method << ";\n"
              << "    static constexpr const char* kName = \"" << name << "\";\n";
        for (const Field& f : m.fields) h << "    " << cppType(f) << " " << identifier(f.name) << "{};\n";
        h << "    bool operator==(const " << name << "&) const;\n"
          << "    void encode(codec::Writer& out) const;\n    bool decode(codec::Reader& in);\n"
          << "    static void eachField(auto&& visit) {\n";
        if (m.fields.empty()) h << "        (void)visit;\n";
        for (const Field& f : m.fields)
            h << "        visit(\"" << f.name << "\", &" << name << "::" << identifier(f.name) << ");\n";
        h << "    }\n};\n";
        if (m.kind == Message::Record) writeIfChanged(out + "/proto/" + name + ".h", record.str());

        cpp << "\nbool " << name << "::operator==(const " << name << "&) const = default;\n"
            << "void " << name << "::encode(codec::Writer&" << (m.fields.empty() ? "" : " out") << ") const {\n";
        for (const Field& f : m.fields) cpp << "    codec::put(out, " << identifier(f.name) << ");\n";
        cpp << "}\nbool " << name << "::decode(codec::Reader& in) {\n";
        // Takes the fields in the order in which encode puts them. The generated calls pass no
        // field names, so the order in the scheme is part of the format, and moving a field
        // changes it.
        for (const Field& f : m.fields) cpp << "    codec::take(in, " << identifier(f.name) << ");\n";
        // The reader is asked once, after all fields, so a failed decode may leave some of them
        // filled.
        cpp << "    return in.good();\n}\n";
    }
    writeIfChanged(out + "/proto/" + family.name + ".h", messages.str());
    writeIfChanged(out + "/proto/" + family.name + ".cpp", cpp.str());
}

/// The names of all messages by their keys, for the log; and all of them at once, for tests and tools.
void writeNames(const std::vector<Family>& families, const std::string& out) {
    std::ostringstream all, names, list;
    // The index is the bool isRequest: replies at 0, requests at 1. The maps sort by key, so both
    // tables come out ascending whatever the order of the files.
    std::map<int, std::string> byKey[2];
    all << "#pragma once\n";
    for (const Family& f : families) {
        all << "#include \"proto/" << f.name << ".h\"\n";
        for (const Message& m : f.messages) {
            if (m.kind == Message::Record) continue;
            byKey[m.kind == Message::Request][f.module * 65536 + m.method] = m.structName();
            // The struct is passed as a template argument without a value, so the visitor has to
            // be something like []<class M>() { … }.
            list << "    visit.template operator()<" << m.structName() << ">();\n";
        }
    }
    all << "\nvoid eachMessage(auto&& visit) {\n" << list.str() << "}\n";
    names << "#include \"gamecore/proto/Message.h\"\n";
    for (const bool isRequest : {false, true}) {
        names << "\nstatic constexpr MessageName " << (isRequest ? "kRequests" : "kReplies") << "[] = {\n";
        for (const auto& [key, name] : byKey[isRequest]) names << "    {" << key << ", \"" << name << "\"},\n";
        names << "};\n";
    }
    names << "\nstd::span<const MessageName> ccprotoName::replies() { return kReplies; }\n"
          << "std::span<const MessageName> ccprotoName::requests() { return kRequests; }\n";
    writeIfChanged(out + "/proto/all.h", all.str());
    writeIfChanged(out + "/proto/names.cpp", names.str());
}

std::vector<Family> readAll(const std::vector<std::string>& files, const std::string& lock) {
    std::vector<Family> families;
    for (const std::string& file : files) families.push_back(parse(file));
    number(families, readLock(lock));
    return families;
}

}  // namespace

void messages(const std::vector<std::string>& files, const std::string& lock, const std::string& out) {
    const std::vector<Family> families = readAll(files, lock);
    const Records records = check(families);
    if (out.empty()) return;
    for (const Family& f : families) write(f, records, out);
    writeNames(families, out);
}

void ship(const std::vector<std::string>& files, const std::string& lock) {
    // Starts from the lock's own entries, so names that are gone from the files are written back
    // with their ids.
    auto ids = readLock(lock);
    for (const Family& f : readAll(files, lock))
        for (const Message& m : f.messages)
            if (m.kind != Message::Record) ids[m.name] = {f.module, m.method};
    std::ostringstream text;
    // readLock() accepts lines of three words or none, so words() has to yield nothing for this
    // one.
    text << "# Ids that clients and servers out there know. Written by `gen ship`, never by hand.\n";
    for (const auto& [name, id] : ids) text << name << " " << id.module << " " << id.method << "\n";
    writeIfChanged(lock, text.str());
}

}  // namespace gen
