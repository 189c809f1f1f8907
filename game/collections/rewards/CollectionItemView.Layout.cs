namespace Vantor;

partial class CollectionItemView
{
    const float LoreWidth = 380, LoreHeight = 230;

    public static CollectionItemView Build(SceneObject layer)
    {
        var root = ScenePages.AddLayerAboveTopBar(layer, "collection find");
        return root.Add<CollectionItemView>(view =>
        {
            var window = root.AddChild("window").FillParent();
            window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            var cards = view.BuildCards(window);

            var close = window.AddCloseButton(view.Close);
            close.PinAt(Anchor.TopRight, size: new(54, 56), offset: new(-Theme.SpacingXL, -Theme.SpacingXL));
            view.groupTransition = root.AddWindowTransition(fadingWindow: window, growingPanel: cards).AddWindowSounds();
        });
    }

    /// <summary>Builds the item's large card, and in a column to the right of it the item's story and net worth.</summary>
    SceneObject BuildCards(SceneObject window)
    {
        var cardSize = ItemCardFactory.LargeCardSize;
        var rowWidth = cardSize.X + Theme.SpacingL + LoreWidth;
        var row = window.AddRow(spacing: Theme.SpacingL, name: "cards").CentreChildrenVertically();
        row.PinAt(Anchor.Centre, size: new(rowWidth, cardSize.Y));

        itemCard = row.AddLargeItemCard();
        var sideColumn = row.AddColumn(spacing: Theme.SpacingM, name: "side").SetSize(LoreWidth);
        BuildLoreAndNetworth(sideColumn);
        return row;
    }

    void BuildLoreAndNetworth(SceneObject column)
    {
        lorePanel = column.AddCard(Theme.PaperEdge, new(LoreWidth, LoreHeight), name: "lore");
        loreText = lorePanel.AddEmptyText(Theme.Body);
        loreText.FillParent(Theme.SpacingL);

        var networth = column.AddChild("worth").SetSize(LoreWidth, 64);
        networth.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { CornerRadius = 22 });
        itemNetworth = networth.AddEmptyText(Theme.TextOnGlass with { FontSize = 28 });
        itemNetworth.FillParent(Theme.SpacingXS);
    }
}
