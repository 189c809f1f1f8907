namespace Vantor.UI;

partial class ItemRevealView
{
    Image[] beams = [];

    /// <summary>Creates the hidden view, which covers a whole layer. A tap closes it.</summary>
    public static ItemRevealView Build(SceneObject layer)
    {
        var home = layer.Child("item_reveal").Filling();
        return home.Add<ItemRevealView>(view =>
        {
            var window = home.Child("window").Filling();
            window.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Veil);
            view.beams = window.Rays(Colour.White);
            view.itemCard = window.LargeItemCard();
            view.itemCard.Rect.At(new(0.5f), ItemCards.LargeSize);
            window.Add<Button>().Clicked.Add(view.Close);
            view.groupTransition = home.Appearing(window, view.itemCard.Object);
        });
    }
}
