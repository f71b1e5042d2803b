#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "engine/ui/UICanvas.h"
#include "game/foundation/Engine.h"
#include "game/foundation/logging/LogBuilder.h"

namespace Virazaz::Extensions {

namespace UIBehaviours {
// The layout of what is below it now, instead of at the end of the frame.
inline void Refresh(const Engine::Element& layout) { layout.Rect().RebuildLayout(); }
}  // namespace UIBehaviours

namespace Canvases {
inline void SetActive(Engine::Group& group, bool active) { group.SetShown(active); }
// The outermost one, itself included, on active objects only; null when there is none.
Engine::UICanvas* GetRootCanvas(const Object& sceneObject);
inline Engine::UICanvas* GetRootCanvas(const Component& component) { return GetRootCanvas(*component.Object()); }
}  // namespace Canvases

namespace RectTransforms {
// Its place and size, though not how it is turned and scaled.
inline void Copy(Engine::Rect& rect, const Engine::Rect& other) {
  rect.SetAnchors(other.AnchorMin(), other.AnchorMax());
  rect.SetAnchoredPosition(other.AnchoredPosition());
  rect.SetSizeDelta(other.SizeDelta());
}
}  // namespace RectTransforms

namespace UIComponents {
// Its opacity stays.
inline void SetRGB(Engine::Graphic& image, const Color& color) { image.SetColor(color.WithAlpha(image.Alpha())); }
}  // namespace UIComponents

}  // namespace Virazaz::Extensions

namespace Virazaz::Logging {

struct Logs {
  static const LogBuilder ScreenStack;
  static const LogBuilder InputBlocker;
  static const LogBuilder CanvasActivator;
};

}  // namespace Virazaz::Logging
