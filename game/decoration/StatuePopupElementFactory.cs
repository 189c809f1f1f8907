namespace Vantor.UI;

/// <summary>Creates interface elements that several popups about monuments share.</summary>
static class StatuePopupElementFactory
{
    /// <summary>Adds the story of a collection to a popup, with the cards of its items and their net worth below the text.</summary>
    public static CollectionPanelLoreComponent AddCollectionLore(SceneObject popupBody, Text loreText, float itemCardWidth)
    {
        loreText.Object.SetSize(grow: 1);
        var cardRow = AddCardRow(popupBody, itemCardWidth);
        var networthBar = popupBody.AddProgressBarWithText(Theme.Green, Theme.GreenBottom);
        return popupBody.Add<CollectionPanelLoreComponent>(panel =>
        {
            panel.networthBar = networthBar;
            panel.collectionLoreText = loreText;
            panel.contentItems = cardRow;
            panel.itemCellPrefab = ItemListFactory.CellTemplate;
        });
    }

    /// <summary>Adds an empty row for five item cards. The row has room for cards of the usual size, and is then scaled to the wanted size.</summary>
    static SceneObject AddCardRow(SceneObject popupBody, float itemCardWidth)
    {
        const int cardCount = 5;
        var cardSize = ItemCardFactory.SmallCardSize;
        var rowWidth = cardCount * cardSize.X + (cardCount - 1) * Theme.SpacingS;
        var scale = itemCardWidth / cardSize.X;

        var cardArea = popupBody.AddChild("finds").SetSize(height: cardSize.Y * scale);
        var row = cardArea.AddRow(spacing: Theme.SpacingS, name: "row");
        row.PinAt(Anchor.Centre, size: new(rowWidth, cardSize.Y));
        row.LocalScale = new(scale);
        row.AlignChildren(Anchor.Centre);
        return row;
    }
}
