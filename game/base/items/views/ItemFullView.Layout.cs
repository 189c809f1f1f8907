namespace Vantor;

partial class ItemFullView
{
    static readonly Vector2 loreSize = new(400, 264);

    /// <summary>Creates the view, which is hidden at first and covers the whole layer.</summary>
    public static ItemFullView Build(SceneObject layer)
    {
        var viewObject = ScenePages.AddLayerAboveTopBar(layer, "item_view");
        return viewObject.Add<ItemFullView>(view =>
        {
            var window = viewObject.Child("window").FillParent();
            window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            var row = window.Row(null, Theme.SpacingL, name: "cards");
            row.PinAt(new(0.5f), new(ItemCardFactory.LargeSize.X + Theme.SpacingL + loreSize.X, ItemCardFactory.LargeSize.Y));
            row.Get<RowLayout>()!.StretchesChildren = false;
            row.Get<RowLayout>()!.Alignment = new(0.5f);
            view.itemInfoView = row.LargeItemCard();
            view.itemLoreView = BuildLore(row);
            var close = window.CloseButton(view.Close);
            close.Object.PinAt(new(1, 1), new(54, 56), new(-Theme.SpacingXL, -Theme.SpacingXL));
            view.itemInfoTransition = viewObject.AddWindowTransition(window, row).AddSounds();
        });
    }

    static ItemLoreView BuildLore(SceneObject row)
    {
        var card = row.Card(Theme.PaperEdge, loreSize, name: "lore");
        card.Add<TextureLayer>();
        return ItemLoreFactory.Build(card, loreSize);
    }
}
