/*
 * Packs and unpacks whole GZip streams in memory with zlib. Gzip needs one call, into a buffer
 * that is large enough from the start. Gunzip cannot know the length beforehand, so its buffer
 * grows until the stream ends or the caller's limit is passed.
 */
#include "engine/device/gzip.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace engine {
namespace {

constexpr int GzipFormat = 15 + 16;  // the largest window, with GZip's header and check sum

z_stream Over(std::string_view bytes) {
  z_stream stream{};
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));  // is only read
  stream.avail_in = static_cast<uInt>(bytes.size());
  return stream;
}

void CheckSize(std::string_view bytes) {
  // zlib counts in 32 bits, so the casts to uInt would cut off longer lengths.
  if (bytes.size() > 0x7FFF'FFFF) throw std::runtime_error("too long for GZip");
}

struct Inflating {
  explicit Inflating(std::string_view bytes) : stream(Over(bytes)) {
    if (inflateInit2(&stream, GzipFormat) != Z_OK) throw std::bad_alloc();
  }
  // Frees zlib's state also when Gunzip throws half-way.
  ~Inflating() { inflateEnd(&stream); }
  z_stream stream;
};

}  // namespace

std::string Gzip(std::string_view bytes) {
  CheckSize(bytes);
  z_stream stream = Over(bytes);
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipFormat, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  // The bound holds for the settings of deflateInit2, so it is asked for afterwards. With that
  // much room, one call with Z_FINISH packs everything.
  std::string packed(deflateBound(&stream, bytes.size()), '\0');
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

std::string Gunzip(std::string_view packed, size_t most) {
  CheckSize(packed);
  Inflating inflating(packed);
  z_stream& stream = inflating.stream;
  std::string bytes;
  int result = Z_OK;
  while (result != Z_STREAM_END) {
    const size_t done = bytes.size();
    if (done > most) throw std::runtime_error("the GZip stream unpacks to more than is allowed");
    // Doubles from 16 KiB, but never beyond one byte over the limit. That byte tells "too long"
    // from "just fits": with `most` 100 the buffer has 101 bytes, and a full one is refused.
    bytes.resize(std::min(std::max<size_t>(done * 2, 16 << 10), most + 1));
    stream.next_out = reinterpret_cast<Bytef*>(bytes.data() + done);
    stream.avail_out = static_cast<uInt>(bytes.size() - done);
    result = inflate(&stream, Z_NO_FLUSH);
    bytes.resize(bytes.size() - stream.avail_out);
    if (result != Z_OK && result != Z_STREAM_END) throw std::runtime_error("no whole GZip stream");
  }
  if (bytes.size() > most) throw std::runtime_error("the GZip stream unpacks to more than is allowed");
  return bytes;
}

uint32_t Crc32(std::string_view bytes) {
  return static_cast<uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

}  // namespace engine
