// A full board in motion, as a phone draws it: update and drawing, draw calls, and what a warm frame allocates.
#include "platform/AllocationCount.h"
#include "platform/device/Screen.h"
#include "platform/device/Window.h"
#include "platform/draw/Camera.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/draw/SortingGroup.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/loop/Loop.h"
#include "platform/particles/ParticleSystem.h"
#include "platform/scene/Scene.h"
#include <benchmark/benchmark.h>

namespace Quillmont::Platform {
namespace {

// Nine cells span 10.08, which fits in the 10.8 width of the background.
constexpr float CELL = 1.12f;

/// Sixteen round pictures side by side.
std::vector<std::shared_ptr<Sprite>> MakePictures() {
    // All pictures share one texture, 1792 by 112 pixels, so moving from one sprite to another
    // needs no change of texture.
    constexpr int SIDE = 112, COUNT = 16;
    Pixels pixels(SIDE * COUNT, SIDE);
    for (int y = 0; y < SIDE; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            // Offsets are taken from the middle of the pixel's own square: x = 168 is 56 into the
            // second square, so dx is 0. The radius of 50 leaves a gap to the neighbours.
            const int dx = x % SIDE - SIDE / 2, dy = y - SIDE / 2;
            if (dx * dx + dy * dy < 50 * 50) std::fill_n(pixels.At(x, y), 4, 255);
        }
    const auto sheet = std::make_shared<Texture>("Sheet", std::move(pixels));
    std::vector<std::shared_ptr<Sprite>> pictures;
    for (int i = 0; i < COUNT; ++i)
        pictures.push_back(
            std::make_shared<Sprite>("Picture", sheet, Rect{static_cast<float>(i) * SIDE, 0, SIDE, SIDE}));
    return pictures;
}

// Fills the scene in its constructor and keeps only plain pointers to the transforms it turns. The
// scene owns the objects, so Move must not be called once the scenes have been reset.
class Board {
public:
    explicit Board(int pictures) : _pictures(MakePictures()) {
        Scenes::Reset();
        Screen::SetSize({1080, 1920});
        SceneObject& eye = SceneObject::Create("MainCamera");
        auto& camera = eye.Add<Camera>();
        // Half of the height seen: 9.6 up and down makes the background's 19.2, and at 1080 by
        // 1920 the width is 10.8.
        camera.SetSize(9.6f);
        camera.settings.clears = true;
        AddBackground();
        // Layers 0 to 4 can hold pictures and layer 5 the sprays. Their orders are 1 to 6, so the
        // sprays are sorted above the pictures.
        for (int layer = 0; layer < 6; ++layer) {
            SceneObject& object = SceneObject::Create("Layer");
            object.Add<SortingGroup>().SetOrder(layer + 1);
            for (int cell = 0; cell < 81; ++cell) AddCell(object.GetTransform(), layer, cell, pictures);
        }
    }
    void Move() {
        ++_frame;
        // Every picture turns by 3 a frame and is offset by its index: in frame 10, picture 7
        // stands at 37.
        for (std::size_t i = 0; i < _moving.size(); ++i)
            _moving[i]->SetLocalAngles({0, 0, static_cast<float>(_frame * 3 + static_cast<int>(i))});
    }

private:
    void AddBackground() {
        auto& ground = SceneObject::Create("Ground").Add<SpriteRenderer>();
        ground.SetSprite(std::make_shared<Sprite>(Texture::White()));
        ground.SetMode(ESpriteMode::Sliced);
        ground.SetSize({10.8f, 19.2f});
    }
    void AddCell(Transform& layer, int depth, int cell, int pictures) {
        SceneObject& root = SceneObject::Create("Cell", &layer);
        // The grid is centred on the layer: cell 40 has column 4 and row 4 and lands at 0, 0,
        // while cell 0 lands at -4.48, -4.48.
        root.GetTransform().SetLocalPosition(
            {static_cast<float>(cell % 9 - 4) * CELL, static_cast<float>(cell / 9 - 4) * CELL});
        if (depth == 5) {
            if (cell % 8 == 0) AddSpray(root);
            return;
        }
        // The cell's object exists by now, so the number of cells stays the same whatever the
        // number of pictures; only the pictures in them vary.
        if (depth >= pictures) return;
        SceneObject& picture = SceneObject::Create("Picture", &root.GetTransform());
        // Neighbours differ, in the layer and in depth: cell 15 shows picture 15 in layer 0 and,
        // as 16 % 16 is 0, picture 0 in layer 1.
        picture.Add<SpriteRenderer>().SetSprite(_pictures[static_cast<std::size_t>(cell + depth) % _pictures.size()]);
        _moving.push_back(&picture.GetTransform());
    }
    void AddSpray(SceneObject& object) {
        // The object is switched off while the component is added and set up, so that it comes on
        // with its settings complete.
        object.SetActive(false);
        auto& spray = object.Add<ParticleSystem>();
        spray.settings.loops = true;
        spray.settings.rate = 20;
        spray.settings.sprites.assign(_pictures.begin(), _pictures.end());
        object.SetActive(true);
    }

    std::vector<std::shared_ptr<Sprite>> _pictures;
    std::vector<Transform*> _moving;
    int _frame = 0;
};

/// Pictures above one another in each of 81 cells, all turning, and ten sprays.
void DrawBoard(benchmark::State& state) {
    const Window window({.offscreen = true});
    Board board(static_cast<int>(state.range(0)));
    // Two seconds of frames let the sprays fill up and buffers grow before the allocations are
    // counted.
    for (int i = 0; i < 120; ++i) {
        board.Move();
        Loop::RunFrame(1 / 60.f, true);
    }
    const std::size_t before = AllocationCount();
    double update = 0, drawing = 0;
    for (auto _ : state) {
        board.Move();
        Loop::RunFrame(1 / 60.f, true);
        update += Loop::LastFrame().update;
        drawing += Loop::LastFrame().draw;
    }
    const auto frames = static_cast<double>(state.iterations());
    state.counters["update_ms"] = update / frames * 1000;
    state.counters["draw_ms"] = drawing / frames * 1000;
    state.counters["calls"] = GraphicsDevice::LastFrame().drawCalls;
    state.counters["allocations"] = static_cast<double>(AllocationCount() - before) / frames;
    // Comes after the last Move and while the window still exists, as the window was made first
    // and is destroyed last.
    Scenes::Reset();
}
BENCHMARK(DrawBoard)->Arg(1)->Arg(3)->Arg(5)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Quillmont::Platform
