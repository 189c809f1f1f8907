namespace Vantor.UI;

partial class ItemRevealView
{
    Image[] rays = [];

    /// <summary>Creates the hidden view, which covers a whole layer. A tap closes it.</summary>
    public static ItemRevealView Build(SceneObject layer)
    {
        var home = layer.Child("item_reveal").FillParent();
        return home.Add<ItemRevealView>(view =>
        {
            var window = home.Child("window").FillParent();
            window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            view.rays = window.Rays(Colour.White);
            view.itemCard = window.LargeItemCard();
            view.itemCard.Rect.PlaceAt(new(0.5f), ItemCardFactory.LargeSize);
            window.Add<Button>().Clicked.Add(view.Close);
            view.groupTransition = home.AddWindowTransition(window, view.itemCard.Object);
        });
    }
}
