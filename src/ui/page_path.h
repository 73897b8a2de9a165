#pragma once

// The asset path of a page or template, in the one form in which they are compared. Each room names its own
// pages in a page_paths.h:
//
//   namespace game::PagePaths {
//   inline constexpr const char* Gear = PAGE_PATH("ab_ui/Gear/GearPage");
//   }
#define PAGE_PATH(path) "Assets/_MarchlitQuest/Res/AssetBundles_BuildIn/" path ".prefab"
