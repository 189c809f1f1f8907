namespace Vantor.UI;

/// <summary>Builds parts that several popups about monuments share.</summary>
static class StatuePopupParts
{
    /// <summary>Builds the story of a collection, with the cards of its items and their net worth below it.</summary>
    public static CollectionPanelLoreComponent CollectionStory(SceneObject body, Text lore, float findWidth)
    {
        lore.Object.SetSize(grow: 1);
        var share = findWidth / ItemCardFactory.CellSize.X;
        var place = body.Child("finds").SetSize(height: ItemCardFactory.CellSize.Y * share);
        var finds = place.Row(null, Theme.SpacingS, name: "row")
            .PinAt(new(0.5f), new(5 * ItemCardFactory.CellSize.X + 4 * Theme.SpacingS, ItemCardFactory.CellSize.Y));
        finds.LocalScale = new(share);
        finds.Get<RowLayout>()!.Alignment = new(0.5f);
        finds.Get<RowLayout>()!.StretchesChildren = false;
        var worth = body.ValueBar(Theme.Green, Theme.GreenBelow);
        return body.Add<CollectionPanelLoreComponent>(panel =>
        {
            panel.networthBar = worth;
            panel.collectionLoreText = lore;
            panel.contentItems = finds;
            panel.itemCellPrefab = ItemListFactory.Cell;
        });
    }
}
