namespace Vantor.UI;

partial class ItemRevealView
{
    const int Rays = 12;

    /// <summary>From end to end of the light behind the card.</summary>
    const float Reach = 1360;

    Image[] beams = [];

    /// <summary>Builds a hidden view over a whole layer; a tap ends it early.</summary>
    public static ItemRevealView Build(SceneObject layer)
    {
        var home = layer.Child("item_reveal").Filling();
        return home.Add<ItemRevealView>(view =>
        {
            var window = home.Child("window").Filling();
            window.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Veil);
            var rays = window.Child("rays").Pinned(new(0.5f), new(10));
            view.beams = [.. Enumerable.Range(0, Rays).Select(ray =>
            {
                var beam = rays.Icon("glow", Reach);
                beam.Object.Pinned(new(0.5f), new(Reach));
                beam.Object.LocalAngles = new Vector3(0, 0, ray * 360f / Rays);
                beam.Style = PictureStyle.Fit with { Filling = FillFrom.Circle };
                beam.Fill = 0.5f / Rays;
                return beam;
            })];
            rays.Add<Layer>();
            rays.Add<AutoRotate>(static light =>
            {
                light.rotation = Vector3.UnitZ;
                light.speed = 14;
            });
            view.itemCard = window.LargeItemCard();
            view.itemCard.Rect.At(new(0.5f), ItemCards.LargeSize);
            window.Add<Button>().Clicked.Add(view.Close);
            view.groupTransition = home.Appearing(window, view.itemCard.Object);
        });
    }
}
