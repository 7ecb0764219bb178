#pragma once

class Node;
class ScrollView;

/// Makes the window of a short notice lower, so that its sheet doesn't stay empty below the text. `height` is what the
/// text needs. The window never grows: a longer text scrolls.
void fitToNotice(Node& window, ScrollView& sheet, float height);
