/*
 * Builds placeholder shapes over the marked parts of a row or panel and removes them again as its
 * status changes. The root view hands its object to the instantiator, which measures the marked
 * parts and stacks their shapes in layers by sorting order. The root view keeps the outermost
 * layer, so that fading or destroying it takes in the whole skeleton.
 */
#include "game/ui/navigation/SkeletonLoading.h"

#include "engine/ui/Arrange.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Motion.h"

namespace Virazaz::SkeletonLoading {

ASSET(SkeletonElementConfig)
ASSET(SkeletonSpriteConfig)
COMPONENT(SkeletonElementView)
COMPONENT(SkeletonRootView)

namespace {

Engine::Object& AddLayer(Engine::Object& parent, int order) {
  Engine::Object& layer = *Engine::Object::New(Format("[Skeleton] Layer {0}", order), &parent);
  Engine::Rect::Of(layer).Fill();
  layer.Add<Engine::LayoutSize>()->SetIgnored(true);
  return layer;
}

// The shape starts as a child of its element to take over the padded area. Its size is then fixed
// around centred anchors, because stretching anchors would follow the layer's size after the move.
void AddShape(const SkeletonElementView& element, Engine::Object& layer) {
  Engine::Object& shape = *Engine::Object::New("[Skeleton] " + element.Object()->Name(), element.Object());
  Engine::Rect& rect = Engine::Rect::Of(shape);
  rect.Fill(element.Padding());
  // It keeps its size in the layer.
  const Vector2 size = rect.Size();
  rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect.SetSizeDelta(size);
  auto& image = *shape.Add<Engine::Image>();
  image.SetColor(element.Color());
  if (const SkeletonSpriteConfig* config = element.SpriteConfig()) {
    image.SetSprite(config->Sprite());
    image.SetKeepsAspect(config->PreserveAspect());
  }
  shape.SetParent(&layer, true);
}

}  // namespace

Engine::Object* SkeletonInstantiator::CreateSkeleton() const {
  auto elements = _parent->GetAllDownward<SkeletonElementView>(true);
  std::stable_sort(elements.begin(), elements.end(),
                   [](const auto* a, const auto* b) { return a->SortingOrder() < b->SortingOrder(); });
  // A row may be younger than the last layout.
  Engine::Rect::Of(*_parent).RebuildLayout();
  Engine::Object* root = nullptr;
  Engine::Object* layer = nullptr;
  for (std::size_t i = 0; i < elements.size(); ++i) {
    if (i == 0 || elements[i]->SortingOrder() != elements[i - 1]->SortingOrder()) {
      // Each layer is a child of the one before: orders 0, 0, 1 give two layers, with layer 1
      // inside layer 0.
      layer = &AddLayer(layer ? *layer : *_parent, elements[i]->SortingOrder());
      if (!root) root = layer;
    }
    AddShape(*elements[i], *layer);
  }
  return root;
}

void SkeletonRootView::OnCreated() {
  // Must come before the subscription, whose handler builds from this parent.
  _instantiator.SetParent(Object());
  _status.IsVisible() | Subscribe(Lifetime(), [this](bool visible) {
    if (_skeleton) _skeleton->Destroy();
    _skeleton = visible ? _instantiator.CreateSkeleton() : nullptr;
    // It breathes, so that a long wait doesn't look like an end.
    if (_skeleton) Engine::FadeTo(*_skeleton->Add<Engine::Group>(), 0.5f, 0.8).With(Engine::Ease::InOutSine).Swings(-1);
  });
}

}  // namespace Virazaz::SkeletonLoading
