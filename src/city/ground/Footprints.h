#pragma once

#include <set>
#include <tuple>

#include "util/CommonUtil.h"

struct RectOrder {
  bool operator()(const RectInt& a, const RectInt& b) const {
    return std::tie(a.x, a.y, a.width, a.height) < std::tie(b.x, b.y, b.width, b.height);
  }
};

// The tiles that objects of the city cover.
using Footprints = std::set<RectInt, RectOrder>;
