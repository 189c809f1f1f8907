namespace Vantor.UI;

/// <summary>Creates interface elements that several popups about monuments share.</summary>
static class StatuePopupParts
{
    /// <summary>Creates the story of a collection, with the cards of its items and their net worth below it.</summary>
    public static CollectionPanelLoreComponent CollectionStory(SceneObject body, Text lore, float cardWidth)
    {
        lore.Object.SetSize(grow: 1);
        var scale = cardWidth / ItemCardFactory.CellSize.X;
        var cardArea = body.Child("finds").SetSize(height: ItemCardFactory.CellSize.Y * scale);
        var cardRow = cardArea.Row(null, Theme.SpacingS, name: "row")
            .PinAt(new(0.5f), new(5 * ItemCardFactory.CellSize.X + 4 * Theme.SpacingS, ItemCardFactory.CellSize.Y));
        cardRow.LocalScale = new(scale);
        cardRow.Get<RowLayout>()!.Alignment = new(0.5f);
        cardRow.Get<RowLayout>()!.StretchesChildren = false;
        var networthBar = body.ValueBar(Theme.Green, Theme.GreenBelow);
        return body.Add<CollectionPanelLoreComponent>(panel =>
        {
            panel.networthBar = networthBar;
            panel.collectionLoreText = lore;
            panel.contentItems = cardRow;
            panel.itemCellPrefab = ItemListFactory.Cell;
        });
    }
}
