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
            var row = window.AddRow(spacing: Theme.SpacingL, name: "cards").CentreChildrenVertically();
            row.PinAt(Anchor.Centre, size: new(ItemCardFactory.LargeCardSize.X + Theme.SpacingL + LoreWidth, ItemCardFactory.LargeCardSize.Y));
            view.itemCard = row.AddLargeItemCard();
            view.BuildLoreAndNetworth(row.AddColumn(spacing: Theme.SpacingM, name: "side").SetSize(LoreWidth));
            var close = window.AddCloseButton(view.Close);
            close.PinAt(Anchor.TopRight, size: new(54, 56), offset: new(-Theme.SpacingXL, -Theme.SpacingXL));
            view.groupTransition = root.AddWindowTransition(window, row).AddWindowSounds();
        });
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
