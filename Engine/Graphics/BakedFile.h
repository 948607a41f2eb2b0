#pragma once
#include <cstdint>
#include <cstring>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// Shapes that take a while to make. The build bakes them into Content/Baked; what is not there, or no longer as its
/// source says, is made by the game and kept in the user's cache folder. May be used on any thread.
namespace BakedFile {

/// Tells two sources apart.
std::uint64_t Hash(std::string_view text);

/// Nothing if there is none that is whole and was made from this source.
std::optional<std::string> Read(const std::string& name, std::string_view source);
/// A cache that cannot be written costs time at the next start, and nothing else.
void Write(const std::string& name, std::string_view source, std::string_view content);

}    // namespace BakedFile

/// Packs plain values and lists of them, or unpacks them in the same order: one function describes both ways.
class Packer {
public:
    Packer() = default;
    explicit Packer(std::string_view packed) : _left(packed), _unpacks(true) {}

    template <class T>
        requires std::is_trivially_copyable_v<T>
    void operator()(T& value) { Bytes(&value, sizeof(T)); }
    void operator()(std::string& text) { List(text); }
    template <class T>
    void operator()(std::vector<T>& list) {
        if constexpr (std::is_trivially_copyable_v<T>) {
            List(list);
        } else {
            Resize(list);
            for (T& item : list) Pack(*this, item);
        }
    }

    bool Unpacks() const { return _unpacks; }
    const std::string& Packed() const { return _packed; }

private:
    template <class Items>
    void Resize(Items& list) {
        auto size = std::uint32_t(list.size());
        Bytes(&size, sizeof(size));
        if (_unpacks) list.resize(size);
    }
    template <class Items>
    void List(Items& list) {
        Resize(list);
        Bytes(list.data(), list.size() * sizeof(*list.data()));
    }
    void Bytes(void* data, std::size_t size) {
        if (size == 0) return;
        if (_unpacks) {
            std::memcpy(data, _left.data(), size);
            _left.remove_prefix(size);
        } else {
            _packed.append(static_cast<const char*>(data), size);
        }
    }

    std::string _packed;
    std::string_view _left;
    bool _unpacks = false;
};

/// What is stored under the name, or else what `make` returns, which is then stored. `Pack(Packer&, T&)` describes it.
template <class T, class Function>
std::shared_ptr<T> LoadOrBake(const std::string& name, std::string_view source, Function&& make) {
    auto value = std::make_shared<T>();
    if (const auto stored = BakedFile::Read(name, source)) {
        Packer packer(*stored);
        Pack(packer, *value);
        return value;
    }
    *value = make();
    Packer packer;
    Pack(packer, *value);
    BakedFile::Write(name, source, packer.Packed());
    return value;
}
