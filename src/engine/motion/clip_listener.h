// Hears events of its animator's clips that content has made up. Others call operations by their names.
#pragma once
#include <string_view>

namespace engine {

class ClipListener {
 public:
  virtual ~ClipListener() = default;
  virtual bool Hears(std::string_view event) const = 0;
  virtual void OnClipEvent(std::string_view event) = 0;
};

}  // namespace engine
