namespace Vantor.UI;

partial class ItemRevealView
{
    Image[] lightRays = [];

    /// <summary>Darkens what lies behind the item's card.</summary>
    SceneObject veil = null!;

    /// <summary>Creates the view, which is hidden at first. It covers the whole layer, and a tap closes it.</summary>
    public static ItemRevealView Build(SceneObject layer)
    {
        var viewObject = layer.AddChild("item_reveal").FillParent();
        return viewObject.Add<ItemRevealView>(view =>
        {
            var window = viewObject.AddChild("window").FillParent();
            view.veil = window.AddChild("veil").FillParent();
            view.veil.Add<BoxGraphic>(static shape => shape.Style = Theme.VeryDarkOverlay);
            view.lightRays = window.AddLightRays(Colour.White);
            view.itemCard = window.AddLargeItemCard();
            view.itemCard.Rect.PlaceAtAnchor(new(0.5f), ItemCardFactory.LargeCardSize);
            window.Add<Button>().Clicked.Add(view.Close);
            view.groupTransition = viewObject.AddWindowTransition(window, view.itemCard.Object, isPanelOpaque: true);
        });
    }
}
