namespace Vantor;

partial class CollectionItemView
{
    const float LoreWidth = 380, LoreHeight = 230;

    public static CollectionItemView Build(SceneObject layer)
    {
        var root = ScenePages.AddLayerAboveTopBar(layer, "collection find");
        return root.Add<CollectionItemView>(view =>
        {
            var window = root.Child("window").FillParent();
            window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            var row = window.Row(null, Theme.SpacingL, name: "cards").CentreChildren();
            row.PinAt(new(0.5f), new(ItemCardFactory.LargeSize.X + Theme.SpacingL + LoreWidth, ItemCardFactory.LargeSize.Y));
            view.itemCard = row.LargeItemCard();
            var side = row.Column(null, Theme.SpacingM, name: "side").SetSize(LoreWidth);
            view.lorePanel = side.Card(Theme.PaperEdge, new(LoreWidth, LoreHeight), name: "lore");
            view.loreText = view.lorePanel.Text("", Theme.Body);
            view.loreText.Object.FillParent(Theme.SpacingL);
            var networth = side.Child("worth").SetSize(LoreWidth, 64);
            networth.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { Radius = 22 });
            view.itemNetworth = networth.Text("", Theme.TextOnGlass with { Size = 28 });
            view.itemNetworth.Object.FillParent(Theme.SpacingXS);
            var close = window.CloseButton(view.Close);
            close.Object.PinAt(new(1, 1), new(54, 56), new(-Theme.SpacingXL, -Theme.SpacingXL));
            view.groupTransition = root.AddWindowTransition(window, row).AddSounds();
        });
    }
}
