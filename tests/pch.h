#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

#include "engine/pch.h"
