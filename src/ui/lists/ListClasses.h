#pragma once

#include "ui/base/UIFramework.h"

namespace brinvale {

/// Lets view descriptions name the controls of this folder.
void addListClasses(UIFramework::ClassMap& classes);

}  // namespace brinvale
