#pragma once
#include "ui/page_path.h"

// The pages that all rooms share.
namespace game::PagePaths {

inline constexpr const char* Alert = PAGE_PATH("ab_startup/Alert/AlertPage");
inline constexpr const char* TinyTips = PAGE_PATH("ab_startup/TinyTipsPage");
inline constexpr const char* ToolTips = PAGE_PATH("ab_startup/ToolTipsPage");
inline constexpr const char* RewardTips = PAGE_PATH("ab_startup/RewardTipsPage");
inline constexpr const char* WebView = PAGE_PATH("ab_ui/WebView/WebViewPage");
inline constexpr const char* CurrencyToolTips = PAGE_PATH("ab_startup/CurrencyToolTipsPage");
inline constexpr const char* WaitForResponse = PAGE_PATH("ab_startup/WaitForResponse/WaitForResponsePage");
inline constexpr const char* ClickAnim = PAGE_PATH("ab_ui/effects/ClickAnim");

}  // namespace game::PagePaths
