#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/scene/component.h"

namespace engine {

enum class CameraClear { Nothing, Depth, Color };

// Looks straight at the world and shows a part of it on the whole screen. Cameras draw one after the other,
// each the layers that it is told to.
class Camera : public Component {
  public:
    // Half the height of what it shows, in world units.
    float GetSize() const { return m_size; }
    void SetSize(float halfHeight);
    int GetOrder() const { return m_order; }
    void SetOrder(int order);
    uint32_t GetLayers() const { return m_layers; }
    void SetLayers(uint32_t mask);
    void ShowLayer(int layer) { SetLayers(m_layers | 1u << (layer & 31)); }
    void HideLayer(int layer) { SetLayers(m_layers & ~(1u << (layer & 31))); }
    CameraClear GetClear() const { return m_clear; }
    Color GetClearColor() const { return m_clearColor; }
    void SetClear(CameraClear clear, Color color = {0, 0, 0, 255});

    Transform2 GetWorldToScreen() const;
    float GetPixelsPerUnit() const;
    Vec2 WorldToScreen(Vec2 world) const { return GetWorldToScreen().Apply(world); }
    Vec2 ScreenToWorld(Vec2 screen) const { return GetWorldToScreen().Inverse().Apply(screen); }

    // The active ones, in the order in which they draw.
    static std::vector<Camera*> GetAll();

    void OnActivate() override;
    void OnDeactivate() override;

  private:
    void MarkChanged() const;

    float m_size = 5;
    int m_order = 0;
    uint32_t m_layers = 0xffffffff;
    CameraClear m_clear = CameraClear::Color;
    Color m_clearColor{0, 0, 0, 255};
};

}  // namespace engine
