// Names an asset, or a template by one of its components, in records that are read before it is needed.
//
//   struct RewardIcon { int itemId; Address<Sprite> icon; };
//   image->SetSprite(row->icon.Load());      // loaded at the first call
#pragma once
#include <string>

#include "engine/base/links.h"
#include "engine/base/log.h"
#include "engine/content/templates.h"

namespace engine {

template <class T>
struct Address {
  std::string text;

  explicit operator bool() const { return !text.empty(); }
  bool operator==(const Address&) const = default;

  // Empty for an empty address; one that leads nowhere is reported, and empty as well.
  Ref<T> Load() const {
    if (text.empty()) return {};
    try {
      if constexpr (LoadableAsset<T>)
        return T::Load(text);
      else if constexpr (std::is_same_v<T, SceneObject>)
        return Templates::Get(text);
      else
        return Templates::Get<T>(text);
    } catch (const std::exception&) {
      Log::Exception("loading " + text);
      return {};
    }
  }

  void ReadJson(const JsonValue& value, JsonReading&) { text = value.AsText(); }
  void WriteJson(std::string& out) const { WriteJsonText(out, text); }
};

}  // namespace engine
