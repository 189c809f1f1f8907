namespace Vantor.UI;

partial class PowerUpBundleOffer
{
    const int MaxElements = 3;
    const float Width = 580, PictureSize = 112;

    static readonly Vector2 cardSize = new(164, 214);

    static readonly BoxStyle window = Theme.ActiveDisc with { CornerRadius = 14, GlossStrength = 0.2f };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("power_up_offer").FillParent();
        return root.Add<PowerUpBundleOffer>(offer =>
        {
            offer.uiPage = root.AddDialog(new(TextTables.Auction, "power_up_offer_title"), offer.BuildContent, Width, offer.ClosePopup).ConvertToPage(PageName);

            // shows the player's gems to the left of the cross that closes the popup
            AuctionBalanceDisplay.Build(root.Find("head")!, CurrencyType.HC, "hc", width: 116).PinAt(Anchor.Right, size: new(116, 38), offset: new(-68, 0));
        }).uiPage;
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddPopupMessage(new LocalizedText(TextTables.Auction, "power_up_offer_text"));

        var row = panel.AddRow(spacing: Theme.SpacingM, name: "elements");
        row.AlignChildren(Anchor.Centre);
        for (var number = 0; number < MaxElements; number++)
            bundleElements.Add(BuildElement(row));

        buyButton = GameProductBuyButton.Build(panel, "buy offer");
    }

    /// <summary>Builds the card for one kind of power-up: its icon with the amount in a corner, and below it the description.</summary>
    static PowerUpBundleElement BuildElement(SceneObject row)
    {
        var card = row.AddCard(Theme.BlueEdge, cardSize, name: "element");
        var pictureBackground = card.AddChild("window").PinAt(Anchor.Top, size: new(cardSize.X - 16, PictureSize + 12), offset: new(0, -8));
        pictureBackground.Add<BoxGraphic>(static shape => shape.Style = window);
        pictureBackground.AddIcon("glow", PictureSize * 1.5f).PinAt(Anchor.Centre, size: new(PictureSize * 1.5f));
        var icon = pictureBackground.AddEmptyPicture(PictureSize * 0.78f);
        icon.PinAt(Anchor.Centre, size: new(PictureSize * 0.78f));

        var count = pictureBackground.AddChild("count").PinAt(Anchor.BottomRight, size: new(46), offset: new(6, -10));
        count.Add<BoxGraphic>(static shape => shape.Style = Theme.Badge with { FillColour = Theme.GreenBottom, BorderWidth = 3 });
        var amount = count.AddEmptyText(Theme.TextOnGlass with { FontSize = 24 });
        amount.FillParent();

        var description = card.AddEmptyText(Theme.CardName);
        description.PinAt(Anchor.Bottom, size: new(cardSize.X - 20, 62), offset: new(0, 12));

        return card.Add<PowerUpBundleElement>(element =>
        {
            element.icon = icon;
            element.amountText = amount;
            element.descriptionText = description;
        });
    }
}
