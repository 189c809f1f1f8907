using System.Numerics;
using Engine;
using Vantor.UI.Kit;

namespace Vantor.UI;

partial class ItemRevealView
{
    const int Rays = 14;

    /// <summary>Builds a hidden view over a whole layer; a tap ends it early.</summary>
    public static ItemRevealView Build(SceneObject layer)
    {
        var home = layer.Child("item_reveal").Filling();
        return home.Add<ItemRevealView>(view =>
        {
            var window = home.Child("window").Filling();
            window.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Veil);
            var rays = window.Child("rays").Pinned(new(0.5f), new(10));
            for (var ray = 0; ray < Rays; ray++)
            {
                var beam = rays.Child("ray");
                (beam.Rect!.Pivot, beam.Rect.SizeDelta) = (new(0.5f, 0), new(70, 560));
                beam.LocalAngles = new Vector3(0, 0, ray * 360f / Rays);
                beam.Add<Shape>(static shape => (shape.Style, shape.RaycastTarget) = (Theme.Ray, false));
            }
            rays.Add<Layer>();
            rays.Add<AutoRotate>(static light => (light.rotation, light.speed) = (Vector3.UnitZ, 14));
            view.itemCard = window.LargeItemCard();
            view.itemCard.Rect.At(new(0.5f), ItemCards.LargeSize);
            window.Add<Button>().Clicked.Add(view.Close);
            view.groupTransition = home.Appearing(window, view.itemCard.Object);
        });
    }
}
