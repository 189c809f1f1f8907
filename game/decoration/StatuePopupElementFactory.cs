namespace Vantor.UI;

/// <summary>Creates interface elements that several pages about monuments and statues share.</summary>
static class StatuePopupElementFactory
{
    /// <summary>Adds a panel at the right of the screen, beside the monument or statue square that the camera shows. Its title is empty at first.</summary>
    public static (SceneObject Panel, Text Title) AddPanelBesideBuilding(SceneObject parent, Action<SceneObject> buildContent, float width,
        Action? close = null, float verticalOffset = -Theme.SpacingL)
    {
        // later, the panel becomes as high as its content
        const float initialHeight = 200;
        var panel = parent.AddPanel(title: "", buildContent, width, close: close);
        panel.Rect!.PlaceAtAnchor(Anchor.Right, size: new(width, initialHeight), offset: new(-Theme.SpacingXL, verticalOffset));
        return (panel, CityPanelFactory.GetPanelTitleLabel(panel));
    }

    /// <summary>Loads the picture of a statue, and shows it in the metal of a level.</summary>
    public static Task<AddressableAsset<Picture>> LoadStatuePicture(string statueId, Image image, StatuesLevel level, CollectionType type) =>
        HelperCity.LoadStatueIcon(statueId, image, level, type, isBase: false);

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

    /// <summary>Adds an empty row for five item cards. The row is scaled, so that cards of the usual size get the wanted width in it.</summary>
    static SceneObject AddCardRow(SceneObject popupBody, float wantedCardWidth)
    {
        const int cardCount = 5;
        var usualCardSize = ItemCardFactory.SmallCardSize;
        var scale = wantedCardWidth / usualCardSize.X;
        var cardArea = popupBody.AddChild("finds").SetSize(height: usualCardSize.Y * scale);

        var unscaledWidth = cardCount * usualCardSize.X + (cardCount - 1) * Theme.SpacingS;
        var row = cardArea.AddRow(spacing: Theme.SpacingS, name: "row");
        row.PinAt(Anchor.Centre, size: new(unscaledWidth, usualCardSize.Y));
        row.LocalScale = new(scale);
        row.AlignChildren(Anchor.Centre);
        return row;
    }
}
