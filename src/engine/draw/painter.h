#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/draw/draw_list.h"
#include "engine/draw/picture_room.h"
#include "engine/draw/resample.h"
#include "engine/draw/stretch.h"

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Texture;
struct SDL_Window;

namespace engine {

// A sprite whose name ends in this is light: it brightens what lies below, instead of covering it.
inline constexpr char LIGHT_MARK = '+';

// Pixels that are ready to be drawn. Made by a painter, and only good for that one.
class Texture : public Remakable, public std::enable_shared_from_this<Texture> {
  public:
    ~Texture() override;
    int GetWidth() const { return m_width; }
    int GetHeight() const { return m_height; }

  private:
    friend class Painter;
    Texture() = default;
    bool IsAsLargeAs(const Rect& screenRect) const;  // pixel for pixel

    std::shared_ptr<SDL_Renderer> m_renderer;  // must outlive its textures
    int m_width = 0;
    int m_height = 0;
    bool m_isLight = false;
    // What a sprite is made of, when it's first seen.
    SpriteRef m_sprite;
    SpriteLook m_look;
    mutable bool m_isMade = false;
    mutable SDL_Texture* m_texture = nullptr;
    mutable WeighedPicture m_weighed;  // in place of SDL's, for a painter that fills the pixels by itself
    mutable Rect m_solid;              // in its middle, from 0 to 1: there it hides all that lies below
};
using TextureRef = std::shared_ptr<const Texture>;

// Draws textures on a window, or on a picture when there is no display: both look the same. Screen positions
// are pixels from the lower left corner, y growing upwards. It waits for the end of a picture: then all
// sprites that are new on it are made at once, on several threads. Where no display fills the pixels, it
// fills only those that differ from the picture before.
class Painter {
  public:
    static std::unique_ptr<Painter> ForWindow(SDL_Window* window);
    static std::unique_ptr<Painter> ForPicture(int width, int height);
    // Counts what it is asked to draw and fills no pixels: measures the game's own work.
    static std::unique_ptr<Painter> ForMeasuring(int width, int height);
    Painter(const Painter&) = delete;
    ~Painter();

    int GetWidth() const;
    int GetHeight() const;

    TextureRef MakeTexture(Pixels pixels);
    // A sprite made for the screen, shared by all that look alike. It gets its pixels when the picture is
    // shown.
    TextureRef GetSprite(const SpriteRef& sprite, const SpriteLook& look);

    void Clear(Color color);
    // Nothing is drawn outside of it; empty for the whole screen.
    void SetClip(std::optional<Rect> screenRect);
    // Lays the texture over a rectangle of its own space, which `toScreen` places. What arrives upright and
    // at its own size is copied pixel by pixel. `part` (0 to 1, from the lower left corner) draws only a part
    // of it.
    void Draw(const Texture& texture, const Rect& rect, const Transform2& toScreen, Color color,
              const Rect& part = {0, 0, 1, 1});
    void DrawTriangles(const Texture* texture, std::span<const Vertex> corners);
    void FillRect(const Rect& screenRect, Color color);

    void Present();
    Pixels ReadPicture();
    int CountDrawn() const { return m_drawn; }  // since the last Clear

  private:
    static constexpr size_t FEW_SPRITES = 1000;

    Painter();
    std::vector<TextureRef> FindNewSprites(bool isSeen) const;
    void Fill(const Texture& texture, Pixels pixels) const;
    SDL_Texture* MakeSdlTexture(const Pixels& pixels, bool isLight) const;
    void MakeNewSprites();
    void MakeSpritesBeside();
    static void Keep(const TextureRef& sprite);
    void ForgetGoneSprites();
    void FinishPicture();
    static bool Hides(const DrawnThing& thing, const Rect& area);
    void ClipNow(std::optional<Rect> screenRect);
    void DrawNow(const DrawnThing& thing);
    void DrawTextureNow(const Texture& texture, const Rect& rect, const Transform2& toScreen, Color color,
                        const Rect& part);
    void DrawTrianglesNow(const Texture* texture, std::span<const Vertex> corners);
    void FillNow(const Rect& screenRect, Color color);
    void DrawUpright(const Texture& texture, const Rect& screenRect, bool flipX, bool flipY, Color color,
                     const Rect& part);
    void DrawOnSurface(const Texture& texture, const Rect& rect, const Transform2& toScreen, Color color,
                       const Rect& part);
    // For writing pixels without SDL: finishes what it was asked to draw, and tells where pixels may go.
    PixelArea OpenSurface() const;
    ScreenPixels GetSurfacePixels() const;
    static void SetColor(const Texture& texture, Color color);

    struct SpriteKey {
        const Sprite* sprite;
        SpriteLook look;
        friend bool operator==(const SpriteKey&, const SpriteKey&) = default;
        struct Hash {
            size_t operator()(const SpriteKey& key) const;
        };
    };

    struct EarlySprite;

    std::shared_ptr<SDL_Renderer> m_renderer;
    SDL_Surface* m_surface = nullptr;
    bool m_isAccelerated = false;
    int m_width = 0;  // of a measuring painter
    int m_height = 0;
    int m_drawn = 0;
    std::vector<DrawnThing> m_picture, m_shown;  // the next one, and what can be seen
    Vec2 m_shownSize;
    Color m_ground{0, 0, 0, 255};
    std::optional<Rect> m_clip;
    std::unordered_map<SpriteKey, std::weak_ptr<const Texture>, SpriteKey::Hash> m_sprites;
    size_t m_mostSprites = FEW_SPRITES;  // before those that are gone are forgotten
    std::unique_ptr<EarlySprite> m_early;
};

}  // namespace engine
