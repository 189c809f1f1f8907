namespace Vantor.UI;

/// <summary>Creates interface elements that several popups about monuments share.</summary>
static class StatuePopupElementFactory
{
    /// <summary>Adds the story of a collection to a popup, with the cards of its items and their net worth below the text.</summary>
    public static CollectionPanelLoreComponent AddCollectionLore(SceneObject popupBody, Text loreText, float itemCardWidth)
    {
        loreText.Object.SetSize(grow: 1);

        // the row has room for five cards in their usual size, and is then scaled as a whole
        var cardSize = ItemCardFactory.SmallCardSize;
        var scale = itemCardWidth / cardSize.X;
        var cardArea = popupBody.AddChild("finds").SetSize(height: cardSize.Y * scale);
        var cardRow = cardArea.AddRow(spacing: Theme.SpacingS, name: "row");
        cardRow.PinAt(Anchor.Centre, size: new(5 * cardSize.X + 4 * Theme.SpacingS, cardSize.Y));
        cardRow.LocalScale = new(scale);
        cardRow.AlignChildren(Anchor.Centre);

        var networthBar = popupBody.AddProgressBarWithText(Theme.Green, Theme.GreenBottom);
        return popupBody.Add<CollectionPanelLoreComponent>(panel =>
        {
            panel.networthBar = networthBar;
            panel.collectionLoreText = loreText;
            panel.contentItems = cardRow;
            panel.itemCellPrefab = ItemListFactory.CellTemplate;
        });
    }
}
