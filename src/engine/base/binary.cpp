/*
 * Does the part of writing and reading that doesn't depend on a record's type: growth of the
 * buffer, text, and the errors that end a read.
 */
#include "engine/base/binary.h"

#include <algorithm>
#include <limits>

#include "engine/base/format.h"
#include "engine/base/utf8.h"

namespace engine::detail {

// Doubling keeps many small writes cheap, and used_ + size wins when one write needs more. The
// buffer is therefore longer than its content until Finish cuts it.
void BinaryWriter::Grow(size_t size) { bytes_.resize(std::max({size_t{256}, bytes_.size() * 2, used_ + size})); }

int32_t BinaryWriter::CheckedCount(size_t count) {
  if (count > std::numeric_limits<int32_t>::max()) throw BinaryError("a list is too long to be written");
  return static_cast<int32_t>(count);
}

void BinaryWriter::PutText(std::string_view text) {
  if (text.empty()) return Put(int32_t{0});
  // 5 bytes are written as -6. For a size of 1 or more the complement is -2 or less, so it can't
  // be mistaken for empty or absent.
  Put(~CheckedCount(text.size()));
  Put(static_cast<int32_t>(Utf16Length(text)));
  PutBytes(text.data(), text.size());
}

bool BinaryReader::TakeText(std::string& out) {
  const int32_t header = Take<int32_t>();
  if (header == -1) return false;
  if (header > 0) {  // units of UTF-16; the game itself never writes them
    const size_t size = size_t{2} * static_cast<size_t>(header);
    out = FromUtf16({TakeBytes(size), size});
  } else if (header < 0) {
    Take<int32_t>();  // the length in UTF-16
    const size_t size = static_cast<size_t>(~header);
    out.assign(TakeBytes(size), size);
    MendUtf8(out);
  } else {
    out.clear();
  }
  return true;
}

void BinaryReader::RefuseShort() { throw BinaryError("the data ends too early"); }
void BinaryReader::RefuseCount(int32_t count) const {
  throw BinaryError(Format("a count of {0} with {1} bytes left", count, end_ - at_));
}

void RefuseMembers(std::string_view record, size_t known, size_t found) {
  const std::string reason = Format("{0} has {1} members, not {2}", record, known, found);
  if (found > MostMembers) throw BinaryError(reason);  // no version writes that
  throw NewerRecordError(reason);
}
void RefuseInside(std::string_view record, const BinaryError& error) {
  const std::string reason = Format("{0}: {1}", record, error.what());
  // The kind of error is kept at each level outwards, so a caller can still tell a newer record
  // from damaged data.
  if (dynamic_cast<const NewerRecordError*>(&error)) throw NewerRecordError(reason);
  throw BinaryError(reason);
}

}  // namespace engine::detail
