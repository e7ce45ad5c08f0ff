#pragma once
#include <memory>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

#include "engine/node/Node.h"

struct LayoutTable;

/// Where a view's elements stand: the lines `<element> <x> <y>` of `<View>.layout` beside the view's source file.
/// Moving a button rebuilds nothing; on the desktop a changed file moves the elements of open views at once.
class Layout {
public:
    explicit Layout(std::string_view view, std::source_location beside = std::source_location::current());

    /// Adds it, names it after the element and puts its anchor point at the element's place.
    template <class T>
    T* add(Node* parent, Owned<T> child, std::string_view element, int z = 0) {
        T* plain = parent->addChild(std::move(child), z);
        if (plain) place(*plain, element);
        return plain;
    }
    template <class T>
    T* add(Node* parent, Owned<T> child, std::string_view element, Vec2 anchor, int z = 0) {
        if (child) child->setAnchorPoint(anchor);
        return add(parent, std::move(child), element, z);
    }
    void place(Node& node, std::string_view element);
    Vec2 at(std::string_view element) const;  // (0, 0) when it has no line

    /// What the test over all windows wants to know since it last asked.
    struct Used {
        std::vector<std::string> files;    // read from
        std::vector<std::string> missing;  // "<file>: <element>"
    };
    static Used takeUsed();

    /// For the editor of places: everybody on the screen who stands where a file says.
    struct Placed {
        Ref<> node;
        std::string element, file;
    };
    static std::vector<Placed> onScreen();
    /// Writes the new place of one element into its line; comments, order and everybody else's stay. One that
    /// has none yet gets it at the end. False when the file can't be written: then it is as it was.
    static bool save(const std::string& file, const std::string& element, Vec2 at);

private:
    std::shared_ptr<LayoutTable> table_;
};
