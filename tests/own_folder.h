#pragma once
#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>
#include <string>

// A folder for one test alone: empty at first, and gone afterwards. Tests that run side by side never meet in
// it.
struct OwnFolder {
    OwnFolder() {
        std::string name = (std::filesystem::path(testing::TempDir()) / "test_XXXXXX").string();
        if (mkdtemp(name.data())) path = name;
        EXPECT_FALSE(path.empty()) << "there is no room for " << name;
    }
    OwnFolder(const OwnFolder&) = delete;
    ~OwnFolder() {
        std::error_code error;
        if (!path.empty()) std::filesystem::remove_all(path, error);
    }

    std::filesystem::path path;
};
