// Assets of one kind by address, each loaded once in a run:
//
//   Ref<Song> Song::Load(std::string_view address) {
//     static PerRun<AssetTable<Song>> songs;   // at file scope
//     return songs->Get(address, [&](Song& song) { song.Read("songs/" + std::string(address) + ".json"); });
//   }
#pragma once
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/base/reference.h"

namespace engine {

template <class T>
class AssetTable {
 public:
  // `fill` reads it, and throws when it can't.
  template <class Fill>
  Ref<T> Get(std::string_view address, Fill&& fill) {
    const std::string key(address);
    if (const auto found = assets_.find(key); found != assets_.end()) {
      if (!found->second) throw std::runtime_error("\"" + key + "\" builds on itself");
      return Ref<T>(*found->second);
    }
    assets_[key];  // on its way
    try {
      auto asset = std::make_unique<T>();
      fill(*asset);
      return Ref<T>(*(assets_[key] = std::move(asset)));
    } catch (...) {
      assets_.erase(key);
      throw;
    }
  }

  template <class Call>
  void ForEach(Call call) {
    for (const auto& [address, asset] : assets_)
      if (asset) call(*asset);
  }

 private:
  std::unordered_map<std::string, std::unique_ptr<T>> assets_;
};

}  // namespace engine
