#pragma once

#include "framework/Behavior.h"

/// A page of the activity centre. To add one:
///
/// - `src/activity/actShareController.h` and `.cpp` hold its component, an ordinary `Behavior`. It is built when the
///   centre opens, after the server has listed the activities, and asks for whatever else it needs in `onEnter`.
/// - `res/asset/common/atlas/uiActivitySystem/uiActShare.json` is its layout, 960 x 480, on the sky of the centre. The
///   ribbon with the page's title covers the upper left of it, up to 430, 396.
/// - A row of the list in `ActivityPages.cpp` joins the two with the number of the activity.
/// - `art/activity.art` has the page's flag and its title already.
struct ActivityPage {
    int queueId;
    /// As in the names of its layout and pictures.
    const char* name;
    /// Puts the component on the page's layout.
    void (*fill)(Node& page);

    /// The number under which `ActivityMgr::getTipById` keeps the page's red dot.
    int key() const;
};

/// Gives nothing for an activity that has no page.
const ActivityPage* findPage(int queueId);
