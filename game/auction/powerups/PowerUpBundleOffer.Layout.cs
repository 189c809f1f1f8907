namespace Vantor.UI;

partial class PowerUpBundleOffer
{
    const int MaxCards = 3;
    const float Width = 580, PictureSize = 112, IconSize = PictureSize * 0.78f, GlowSize = PictureSize * 1.5f;

    static readonly Vector2 cardSize = new(164, 214);

    static readonly BoxStyle pictureStyle = Theme.ActiveDisc with { CornerRadius = 14, GlossStrength = 0.2f };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("power_up_offer").FillParent();
        var popup = root.Add<PowerUpBundleOffer>(offer =>
        {
            var title = new LocalizedText(TextTables.Auction, "power_up_offer_title");
            var dialog = root.AddDialog(title, offer.BuildContent, Width, close: offer.ClosePopup);
            offer.uiPage = dialog.ConvertToPage(PageName);
        });

        // shows the player's gems to the left of the cross that closes the popup
        const float gemsWidth = 116, distanceFromEdge = 68;
        var titleBar = root.Find("head")!;
        AuctionBalanceDisplay.Build(titleBar, CurrencyType.HC, "hc", gemsWidth)
            .PinAt(Anchor.Right, size: new(gemsWidth, 38), offset: new(-distanceFromEdge, 0));
        return popup.uiPage;
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddPopupMessage(new LocalizedText(TextTables.Auction, "power_up_offer_text"));

        var row = panel.AddRow(spacing: Theme.SpacingM, name: "elements");
        row.AlignChildren(Anchor.Centre);
        for (var number = 0; number < MaxCards; number++)
            bundleElements.Add(BuildCard(row));

        buyButton = GameProductBuyButton.Build(panel, "buy offer");
    }

    /// <summary>Builds the card for one kind of power-up: its icon with the amount in a corner, and below it the description.</summary>
    static PowerUpBundleElement BuildCard(SceneObject row)
    {
        var card = row.AddCard(Theme.BlueEdge, cardSize, name: "element");
        var picture = card.AddChild("window").PinAt(Anchor.Top, size: new(cardSize.X - 16, PictureSize + 12), offset: new(0, -8));
        picture.Add<BoxGraphic>(static shape => shape.Style = pictureStyle);
        picture.AddIcon("glow", GlowSize).PinAt(Anchor.Centre, size: new(GlowSize));
        var icon = picture.AddEmptyPicture(IconSize);
        icon.PinAt(Anchor.Centre, size: new(IconSize));

        var badge = picture.AddChild("count").PinAt(Anchor.BottomRight, size: new(46), offset: new(6, -10));
        badge.Add<BoxGraphic>(static shape => shape.Style = Theme.Badge with { FillColour = Theme.GreenBottom, BorderWidth = 3 });
        var amount = badge.AddEmptyText(Theme.TextOnGlass with { FontSize = 24 });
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
