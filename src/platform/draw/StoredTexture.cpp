#include "platform/draw/StoredTexture.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/draw/TextureStore.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include "platform/loop/Workers.h"
#include <algorithm>
#include <array>
#include <map>
#include <mutex>
#include <set>

namespace Quillmont::Platform {
namespace {

constexpr double REST = 2;         ///< seconds that a size is kept after somebody has needed it
constexpr double LEAVE = 1;        ///< seconds after which one that may go does so
constexpr double BRINGING = 0.008; ///< seconds of a frame for bringing textures to the graphics card
constexpr double NEVER = -1e9;

/// Textures that workers have read may end on any thread.
struct Known {
    std::mutex mutex;
    std::set<const StoredTexture*> textures;
};
Known& All() {
    static auto* known = new Known;
    return *known;
}

Pixels Shrunk(Pixels pixels, int halvings) {
    for (; halvings > 0; --halvings) pixels = TextureStore::Halve(pixels);
    return pixels;
}

} // namespace

/// Small copies of pages, in columns as wide as the widest page.
class StoredTexture::Sheet {
public:
    static constexpr int PAGE = 2048; ///< the largest side of a page

    struct Place {
        std::shared_ptr<Sheet> sheet;
        std::size_t column = 0;
        int y = 0;
    };

    explicit Sheet(int halvings)
        : _halvings(halvings),
          _texture("Small pictures", Pixels(PAGE, 2 * PAGE >> halvings)),
          _columns(std::size_t{1} << halvings) {
        _texture.KeepPixels();
    }

    /// In the first sheet with room for it.
    static Place Put(const Pixels& pixels, int halvings) {
        auto& sheets = Sheets();
        std::erase_if(sheets, [](const auto& sheet) { return sheet.expired(); });
        for (const std::weak_ptr<Sheet>& known : sheets) {
            const auto sheet = known.lock();
            if (sheet && sheet->_halvings == halvings)
                if (const auto place = sheet->Take(pixels)) return {sheet, place->first, place->second};
        }
        const auto sheet = std::make_shared<Sheet>(halvings);
        sheets.push_back(sheet);
        const auto place = sheet->Take(pixels);
        return {sheet, place->first, place->second};
    }

    void Free(const Place& place) { _columns[place.column].erase(place.y); }

    Copy CopyAt(const Place& place, const Pixels& pixels) const {
        const Vec2 size = _texture.Size();
        return {&_texture,
                {static_cast<float>(LeftOf(place.column)) / size.x, static_cast<float>(place.y) / size.y,
                 static_cast<float>(pixels.width) / size.x, static_cast<float>(pixels.height) / size.y}};
    }

private:
    static std::vector<std::weak_ptr<Sheet>>& Sheets() {
        static auto* sheets = new std::vector<std::weak_ptr<Sheet>>;
        return *sheets;
    }
    int LeftOf(std::size_t column) const { return static_cast<int>(column) * (PAGE >> _halvings); }

    std::optional<std::pair<std::size_t, int>> Take(const Pixels& pixels) {
        for (std::size_t column = 0; column < _columns.size(); ++column) {
            int y = 0;
            for (const auto& [from, to] : _columns[column]) {
                if (from - y >= pixels.height) break;
                y = to;
            }
            if (y + pixels.height > _texture.Height()) continue;
            _columns[column][y] = y + pixels.height;
            _texture.Change(LeftOf(column), y, pixels);
            return std::pair(column, y);
        }
        return {};
    }

    int _halvings;
    Texture _texture;
    std::vector<std::map<int, int>> _columns; ///< what is taken: from, to
};

struct StoredTexture::State {
    Source source;
    bool mayShrink = false, mayGo = false, isGone = false, isReading = false;
    int halvings = 0; ///< of what is held
    Pixels small;     ///< while it is halved
    Sheet::Place place;
    double changed = NEVER;
    /// When it was last drawn so that it might have been halved so often.
    std::array<double, MOST_HALVINGS + 1> seen{NEVER, NEVER, NEVER};

    void LeaveSheet() {
        if (place.sheet) place.sheet->Free(place);
        place = {};
    }
};

StoredTexture::StoredTexture(std::string name, Pixels pixels)
    : Texture(std::move(name), std::move(pixels)), _state(std::make_unique<State>()) {
    const std::lock_guard lock(All().mutex);
    All().textures.insert(this);
}

StoredTexture::~StoredTexture() {
    {
        const std::lock_guard lock(All().mutex);
        All().textures.erase(this);
    }
    _state->LeaveSheet();
}

const StoredTexture* StoredTexture::From(const Texture* texture) { return dynamic_cast<const StoredTexture*>(texture); }

void StoredTexture::SetSource(Source source) { _state->source = std::move(source); }

bool StoredTexture::MayShrink() const { return _state->mayShrink; }

void StoredTexture::SetMayShrink(bool mayShrink) const {
    constexpr int SIDE = 1 << MOST_HALVINGS;
    mayShrink = mayShrink && _state->source && _width % SIDE == 0 && _height % SIDE == 0 &&
                std::max(_width, _height) <= Sheet::PAGE;
    if (std::exchange(_state->mayShrink, mayShrink) != mayShrink) _state->changed = Time::UnscaledNow();
}

std::optional<StoredTexture::Copy> StoredTexture::Show(int halvings) const {
    State& state = *_state;
    state.seen[static_cast<std::size_t>(halvings)] = Time::UnscaledNow();
    if (state.isGone || halvings < state.halvings) Read(halvings);
    if (state.halvings == 0) {
        if (!state.mayShrink || Time::UnscaledNow() - state.seen[0] < REST) return {}; // somebody needs all of it
        // New, and seen from afar: most of it never has to go to the graphics card.
        Pixels whole = TextureStore::TakeNew(*this);
        if (whole.bytes.empty()) return {};
        Hold(Shrunk(std::move(whole), halvings), halvings);
    }
    if (!state.place.sheet) state.place = Sheet::Put(state.small, state.halvings);
    return state.place.sheet->CopyAt(state.place, state.small);
}

void StoredTexture::ExpectLarge() const {
    _state->seen[0] = Time::UnscaledNow();
    if (_state->halvings > 0) Read(0);
}

// ---- giving back, and reading again

void StoredTexture::SetMayGo(bool mayGo) const {
    _state->mayGo = mayGo && _state->source;
    if (!mayGo && _state->isGone) Read(0);
}

bool StoredTexture::IsThere() const { return !_state->isGone; }

void StoredTexture::Review() {
    const std::lock_guard lock(All().mutex);
    for (const StoredTexture* texture : All().textures) texture->GiveBack(Time::UnscaledNow());
}

bool StoredTexture::AreAnyComing() {
    const std::lock_guard lock(All().mutex);
    return std::ranges::any_of(All().textures, [](const StoredTexture* texture) { return texture->_state->isReading; });
}

void StoredTexture::GiveBack(double now) const {
    State& state = *_state;
    if (state.isGone || state.isReading) return;
    const double unseen = now - *std::ranges::max_element(state.seen);
    if (state.mayGo && unseen >= LEAVE) {
        Hold({}, 0);
        state.isGone = true;
    }
    if (!state.mayShrink || now - state.changed < REST) return;
    int halvings = 0;
    while (halvings < MOST_HALVINGS && now - state.seen[static_cast<std::size_t>(halvings)] >= REST) ++halvings;
    if (halvings > state.halvings) Read(halvings);
    if (unseen >= REST) state.LeaveSheet();
}

void StoredTexture::Read(int halvings) const {
    if (!_state->source || std::exchange(_state->isReading, true)) return;
    const auto pixels = std::make_shared<Pixels>();
    Loop::RunWorker([pixels, halvings, source = _state->source] { *pixels = Shrunk(source(), halvings); },
                    [pixels, halvings, weak = weak_from_this()] {
                        if (const auto texture = weak.lock()) texture->Receive(pixels, halvings);
                    });
}

/// Several that come at once are brought to the graphics card in several frames.
void StoredTexture::Receive(std::shared_ptr<Pixels> pixels, int halvings) const {
    static std::int64_t frame = 0;
    static double spent = 0;
    if (std::exchange(frame, Time::Frame()) != Time::Frame()) spent = 0;
    if (spent > std::max(BRINGING, Workers::FrameShare()))
        return Loop::Post([pixels, halvings, weak = weak_from_this()] {
            if (const auto texture = weak.lock()) texture->Receive(pixels, halvings);
        });
    const double begun = Time::RealNow();
    _state->isReading = false;
    if (!pixels->bytes.empty()) {
        Hold(std::move(*pixels), halvings);
    } else { // its file has gone
        _state->source = nullptr;
        _state->isGone = false;
    }
    if (_state->halvings == 0 && GraphicsDevice::IsRunning()) TextureStore::Get(*this);
    spent += Time::RealNow() - begun;
}

void StoredTexture::Hold(Pixels pixels, int halvings) const {
    State& state = *_state;
    state.LeaveSheet();
    state.isGone = false;
    state.halvings = halvings;
    state.changed = Time::UnscaledNow();
    const bool isWhole = halvings == 0;
    TextureStore::Renew(*this, isWhole ? std::move(pixels) : Pixels());
    state.small = isWhole ? Pixels() : std::move(pixels);
}

} // namespace Quillmont::Platform
