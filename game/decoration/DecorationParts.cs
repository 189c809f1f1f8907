namespace Vantor.UI;

/// <summary>Builds parts that several popups about monuments share.</summary>
static class DecorationParts
{
    /// <summary>Builds the story of a collection, with the cards of its items and their net worth below it.</summary>
    public static CollectionPanelLoreComponent Lore(SceneObject body, Text lore, float findWidth)
    {
        lore.Object.Sized(grow: 1);
        var share = findWidth / ItemCards.CellSize.X;
        var place = body.Child("finds").Sized(height: ItemCards.CellSize.Y * share);
        var finds = place.Row(null, Theme.Space, name: "row").Pinned(new(0.5f), new(5 * ItemCards.CellSize.X + 4 * Theme.Space, ItemCards.CellSize.Y));
        finds.LocalScale = new(share);
        finds.Get<RowGroup>()!.Alignment = new(0.5f);
        finds.Get<RowGroup>()!.Stretches = false;
        var worth = body.ValueBar(Theme.Green, Theme.GreenBelow);
        return body.Add<CollectionPanelLoreComponent>(panel =>
        {
            panel.networthBar = worth;
            panel.collectionLoreText = lore;
            panel.contentItems = finds;
            panel.itemCellPrefab = ItemLists.Cell;
        });
    }
}
