// Hears what the clips of its animator tell, before any operation of that name is called. So content can make up events.
#pragma once
#include <string_view>

namespace engine {

class ClipListener {
 public:
  virtual ~ClipListener() = default;
  virtual bool OnClipEvent(std::string_view event) = 0;  // false: it knows none of this name
};

}  // namespace engine
