#include <gtest/gtest.h>

#include "Precompiled.h"
