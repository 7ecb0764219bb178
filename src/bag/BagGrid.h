#pragma once

#include "bag/BagM.h"
#include "engine/ScrollView.h"
#include "uikit/UICommModule.h"

#include <functional>
#include <map>

/// Shows a page of the bag in a scroll view, three icons in a row. An icon is made when it is first seen, and serves
/// all pages from then on, so that a bag of any size opens and scrolls at once.
class BagGrid : public Owner {
public:
    /// Calls the function when the player taps an entry.
    BagGrid(ScrollView& view, std::function<void(int id)> chosen);

    /// Shows a page from its top.
    void open(BagM::Page page);
    /// Shows the new counts. Who sold or used up something keeps his place in the view.
    void refresh();
    /// Puts a bright frame round an entry. 0 takes it away.
    void mark(int id);
    bool isEmpty() const { return content_.empty(); }

private:
    struct Shown {
        Ref<Icon> icon;
        int id = 0, count = 0;
    };
    void place();
    void showRows(std::size_t first, std::size_t last);
    Icon& iconOf(std::size_t entry);

    ScrollView& view_;
    std::function<void(int id)> chosen_;
    BagM::Page page_ = BagM::All;
    std::vector<std::size_t> content_;        // of the page, as places in the list of all entries
    std::map<std::size_t, Shown> icons_;      // by the same places
    std::size_t firstRow_ = 0, lastRow_ = 0;  // that are shown
    int marked_ = 0;
    Ref<Node> frame_;
};
