namespace Vantor;

partial class CollectionItemView
{
    const float LoreWidth = 380, LoreHeight = 230;

    public static CollectionItemView Build(SceneObject layer)
    {
        var home = ScenePages.OverTopBar(layer, "collection find");
        return home.Add<CollectionItemView>(view =>
        {
            var window = home.Child("window").Filling();
            window.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Veil);
            var row = window.Row(null, Theme.Wide, name: "cards").Centred();
            row.Pinned(new(0.5f), new(ItemCards.LargeSize.X + Theme.Wide + LoreWidth, ItemCards.LargeSize.Y));
            view.itemCard = row.LargeItemCard();
            var side = row.Column(null, Theme.Room, name: "side").Sized(LoreWidth);
            view.lorePanel = side.Card(Theme.PaperEdge, new(LoreWidth, LoreHeight), name: "lore");
            view.loreText = view.lorePanel.Text("", Theme.Body);
            view.loreText.Object.Filling(Theme.Wide);
            var worth = side.Child("worth").Sized(LoreWidth, 64);
            worth.Add<Shape>(static shape => shape.Style = Theme.Pill with { Radius = 22 });
            view.itemNetworth = worth.Text("", Theme.OnGlass with { Size = 28 });
            view.itemNetworth.Object.Filling(Theme.Gap);
            var close = window.CloseButton(view.Close);
            close.Object.Pinned(new(1, 1), new(54, 56), new(-Theme.Far, -Theme.Far));
            view.groupTransition = home.Appearing(window, row).Heard();
        });
    }
}
