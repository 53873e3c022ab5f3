#pragma once
#include "platform/draw/Texture.h"
#include <functional>
#include <optional>

namespace Quillmont::Platform {

/// A texture of a bundle. It can be read again, so memory need not hold what nobody sees:
///
/// - one that may shrink is held at a half or a quarter of its size while nobody draws it larger. Such small copies lie
///   side by side in a common texture, and are drawn together;
/// - one that may go leaves the memory once nobody has drawn it for a moment, and is read again when it no longer may,
///   or when somebody draws it after all.
///
/// All but making and destroying it is for the main thread.
class StoredTexture final : public Texture, public std::enable_shared_from_this<StoredTexture> {
public:
    using Source = std::function<Pixels()>; ///< called by workers

    StoredTexture(std::string name, Pixels pixels);
    ~StoredTexture() override;
    /// Null when it is of another kind.
    static const StoredTexture* From(const Texture* texture);

    /// Without one, it stays as it is.
    void SetSource(Source source);
    bool MayShrink() const;
    void SetMayShrink(bool mayShrink) const;
    /// It will be shown large soon: it is sharp by then.
    void ExpectLarge() const;

    void SetMayGo(bool mayGo) const;
    bool IsThere() const;

    /// Where a small copy of it lies.
    struct Copy {
        const Texture* sheet = nullptr;
        Rect uv;
    };
    /// Somebody draws it, and would not see a difference if it were halved so often. None: it is drawn as it is.
    std::optional<Copy> Show(int halvings) const;

    static constexpr int MOST_HALVINGS = 2;
    /// Once a frame: gives back what nobody has needed for some seconds.
    static void Review();
    /// Whether something that is needed is still being read.
    static bool AreAnyComing();

private:
    struct State;
    class Sheet;

    void GiveBack(double now) const;
    void Read(int halvings) const;
    void Receive(std::shared_ptr<Pixels> pixels, int halvings) const;
    void Hold(Pixels pixels, int halvings) const;

    const std::unique_ptr<State> _state;
};

} // namespace Quillmont::Platform
