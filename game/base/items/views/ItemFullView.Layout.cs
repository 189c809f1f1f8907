namespace Vantor;

partial class ItemFullView
{
    static readonly Vector2 loreSize = new(400, 264);

    /// <summary>Creates the hidden view, which covers a whole layer.</summary>
    public static ItemFullView Build(SceneObject layer)
    {
        var home = ScenePages.OverTopBar(layer, "item_view");
        return home.Add<ItemFullView>(view =>
        {
            var window = home.Child("window").Filling();
            window.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Veil);
            var row = window.Row(null, Theme.Wide, name: "cards");
            row.Pinned(new(0.5f), new(ItemCards.LargeSize.X + Theme.Wide + loreSize.X, ItemCards.LargeSize.Y));
            row.Get<RowGroup>()!.Stretches = false;
            row.Get<RowGroup>()!.Alignment = new(0.5f);
            view.itemInfoView = row.LargeItemCard();
            view.itemLoreView = BuildLore(row);
            var close = window.CloseButton(view.Close);
            close.Object.Pinned(new(1, 1), new(54, 56), new(-Theme.Far, -Theme.Far));
            view.itemInfoTransition = home.Appearing(window, row).Heard();
        });
    }

    static ItemLoreView BuildLore(SceneObject row)
    {
        var card = row.Card(Theme.PaperEdge, loreSize, name: "lore");
        card.Add<Layer>();
        return ItemLores.Build(card, loreSize);
    }
}
