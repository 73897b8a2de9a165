/*
 * Keeps the page paths of the collection book in one place, so that callers opening or closing a
 * page share one string.
 */
#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Book = PAGE_PATH("ab_ui/Book/BookPage");
inline constexpr const char* BookOverview = PAGE_PATH("ab_ui/Book/BookOverviewPage");
inline constexpr const char* HeroBookDetail = PAGE_PATH("ab_ui/Book/HeroBookDetailPage");
inline constexpr const char* PetBookDetail = PAGE_PATH("ab_ui/Book/PetBookDetailPage");

}  // namespace game::PagePaths
