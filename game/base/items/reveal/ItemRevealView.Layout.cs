namespace Vantor.UI;

partial class ItemRevealView
{
    Image[] rays = [];

    /// <summary>Creates the view, which is hidden at first. It covers the whole layer, and a tap closes it.</summary>
    public static ItemRevealView Build(SceneObject layer)
    {
        var viewObject = layer.Child("item_reveal").FillParent();
        return viewObject.Add<ItemRevealView>(view =>
        {
            var window = viewObject.Child("window").FillParent();
            window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            view.rays = window.Rays(Colour.White);
            view.itemCard = window.LargeItemCard();
            view.itemCard.Rect.PlaceAt(new(0.5f), ItemCardFactory.LargeSize);
            window.Add<Button>().Clicked.Add(view.Close);
            view.groupTransition = viewObject.AddWindowTransition(window, view.itemCard.Object);
        });
    }
}
