#pragma once

class MainUIView;

namespace MainUIController {
/// Nothing before the first map.
MainUIView* getMainUIView();
}  // namespace MainUIController
