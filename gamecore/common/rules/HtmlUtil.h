#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

/// Builds the markup that HtmlLabel reads.
namespace HtmlUtil {
std::string font(std::string_view text, std::string_view colour = "#ffffff", int size = 22);
std::string font(std::string_view text, Color colour, int size = 22);
/// From one colour at the top to another at the bottom.
std::string fontGradient(std::string_view text, std::string_view first, std::string_view second, int size = 22);
struct Row {
    std::string text, colour, href;  // no colour: the text as it stands
};
std::string fontTable(const std::vector<Row>& rows, int size = 22);
std::string link(std::string_view text, std::string_view href, bool underline = false);  // href gets "event:" in front

/// As it stands, whatever it holds.
std::string plain(std::string_view text);

std::string convertToHexColorCode(Color colour);
Color convertToRgbColorCode(std::string_view code);

/// "$NN" or, when the text has any, "&NN" become emotes.
std::string createHtmlExpression(std::string_view text);
std::string replaceHtmlExpression(std::string_view text);  // "$NN" → "&NN", while a message is composed
/// Links of an item shown in chat lead to that item of its owner. Each link keeps its own item.
std::string createHtmlChatItem(std::string_view text, std::string_view owner, std::string_view firstColour = {},
                               std::string_view secondColour = {});
std::string getLinkHref(std::string_view markup);  // of the first single-quoted link with a ":"
std::string getLinkDesc(std::string_view markup);
}  // namespace HtmlUtil
