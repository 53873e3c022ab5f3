#pragma once
#include "platform/draw/ClipShape.h"
#include "platform/draw/DrawTree.h"

namespace Quillmont::Platform {

/// What one camera sees, on its way to the graphics card.
class DrawPass {
public:
    /// All active cameras, in their order.
    static void DrawAll();
    static void DrawOne(const Camera& camera);

private:
    friend class Painter;

    /// A mask as this camera sees it.
    struct SeenMask {
        bool isReady = false, isEmpty = false;
        ClipShape clip;
        int outerClip = -1; ///< the next mask up whose shape counts too
        int picture = -1;   ///< the nearest picture mask, itself included
        MaskChannel inside;
        std::optional<MaskChannel> outside; ///< once somebody wanted it
    };
    /// A texture that takes the shapes of picture masks, one in each channel; more where they do not touch.
    struct Sheet {
        std::shared_ptr<RenderTexture> texture;
        int depth = 0; ///< how many picture masks lie around those in it
        std::array<std::vector<Bounds>, 4> taken;
        Batches shapes;
    };
    /// What triangles become: colours on the target, an extent, or the shape of a mask.
    struct Brush {
        const Renderer* renderer = nullptr;
        PackedColor tint{};
        int mask = -1;
        Batches* output = nullptr;
        Bounds* extent = nullptr; ///< only measures
        int shapeChannel = -1;
        bool isHole = false;
    };

    void Run(const Camera& camera, DrawTree& tree);
    bool Sees(const DrawEntry& entry) const;
    void Draw(const DrawEntry& entry);
    void Call(Renderer& renderer);

    void Emit(const Mesh& mesh, const Matrix& place, const Texture* texture, PackedColor tint,
              const Material* material);
    int TakeMask(DrawState& state);
    bool CutByMasks(int clip, std::span<const Vertex>& vertices, std::span<const std::uint16_t>& indices,
                    Bounds& bounds);
    Bounds ToClipSpace(const Mesh& mesh, const Matrix& place, PackedColor tint);
    DrawState StateFor(const Texture* texture, const Material* material);
    float ReductionOf(const Texture& texture, std::span<const std::uint16_t> indices) const;
    const Texture* Choose(const Texture& texture, float reduction);
    bool IsCutOut(const DrawState& state) const;

    SeenMask& Prepare(int mask);
    void PreparePicture(int mask, SeenMask& seen);
    void Confine(SeenMask& seen, int parent);
    const MaskChannel& OutsideOf(int picture);
    void DrawShape(int mask, Brush brush);
    int DepthOf(int mask) const;
    std::pair<Sheet*, int> TakeChannel(int mask, const Bounds& bounds);
    void SubmitShapes(const Rect& area);

    const Camera* _camera = nullptr;
    const DrawTree* _tree = nullptr;
    Matrix _toClip;
    bool _isFlat = true;
    Vec3 _forward;
    float _cameraDepth = 0, _pixelArea = 1;

    Brush _brush;
    Batches _colors;
    std::vector<SeenMask> _masks;
    std::vector<std::unique_ptr<Sheet>> _sheets;
    std::vector<Vertex> _vertices;
    std::array<Mesh, 2> _clipped;
};

} // namespace Quillmont::Platform
