#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/base/geometry.h"

namespace engine {
class Node;
}

namespace game {

// Where an alert's frame hangs on the screen; the last two say how its offset is counted.
enum class AlertDockMode : int {
    Left = 0,
    Top = 1,
    Right = 2,
    Bottom = 3,
    Center = 4,
    Value = 5,
    Margin = 6
};

// What an alert's content shows. Each kind of content has a model of its own.
struct BaseAlertComModel {
    virtual ~BaseAlertComModel() = default;
};

// Describes one pop-up: its frame, what is in it, and how it may be closed.
struct AlertPageModel {
    std::string title;
    engine::Rect range;  // size of the frame, and its offset as posMode counts it
    AlertDockMode dockMode = AlertDockMode::Center;
    AlertDockMode posMode = AlertDockMode::Value;
    // Carried for callers. The frame hangs as dockMode says and is as large as range says.
    engine::Vec2 frameAnchorMin{0.04f, 0.09f};
    engine::Vec2 frameAnchorMax{0.96f, 0.915f};
    engine::Vec2 frameOffsetMin;
    engine::Vec2 frameOffsetMax;

    std::shared_ptr<BaseAlertComModel> model;
    std::string bundleName;
    std::string templateName;

    bool hideCloseButton = false;  // then only its own content can close it
    // Draws the border, again when the player's level rises.
    std::function<void(engine::Node&)> boarderCallback;
    bool hasCurrencyBar = false;       // keeps clear of a phone's notch
    std::function<void()> closeEvent;  // in place of closing
    bool filterTutorial = false;
    bool ignoreReloadTitle = false;
};

// The size that questions and notices have in common.
AlertPageModel MakeStandardAlert(std::string title, std::string bundleName, std::string templateName,
                                 std::shared_ptr<BaseAlertComModel> model);

}  // namespace game
