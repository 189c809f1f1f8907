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
            var window = viewObject.AddChild("window").FillParent();
            window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            var cards = view.AddCards(window);
            var close = window.AddCloseButton(view.Close);
            close.PinAt(Anchor.TopRight, size: new(54, 56), offset: new(-Theme.SpacingXL, -Theme.SpacingXL));
            view.growthOrigin = cards.Add<GrowthOrigin>();
            view.itemInfoTransition = viewObject.AddWindowTransition(window, cards, isPanelOpaque: true).AddWindowSounds();
        });
    }

    /// <summary>Adds the item's card, and to its right a second card with the item's stories. Returns the row that contains both.</summary>
    SceneObject AddCards(SceneObject window)
    {
        var row = window.AddRow(spacing: Theme.SpacingL, name: "cards");
        var cardSize = ItemCardFactory.LargeCardSize;
        var rowWidth = cardSize.X + Theme.SpacingL + loreSize.X;
        row.PinAt(Anchor.Centre, size: new(rowWidth, cardSize.Y));
        row.AlignChildren(Anchor.Centre);
        itemInfoView = row.AddLargeItemCard();
        itemLoreView = BuildLore(row);
        return row;
    }

    static ItemLoreView BuildLore(SceneObject row)
    {
        var card = row.AddCard(Theme.PaperEdge, loreSize, name: "lore");
        card.Add<CachedUiLayer>();
        return ItemLoreFactory.BuildLoreView(card, loreSize);
    }
}
