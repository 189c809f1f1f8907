namespace Vantor.UI;

partial class PawnshopCheckOfferPopup
{
    const float PopupWidth = 900, ContentHeight = 444, BuyerSize = 380, BuyerWidth = 270, ItemCardWidth = 250;

    /// <summary>Where the buyer's picture is. Its left margin, which is empty, extends beyond the left edge of the panel.</summary>
    static readonly Vector2 buyerPlace = new(-56, 10);

    public static PawnshopCheckOfferPopup Build(SceneObject parent)
    {
        var root = ScenePages.AddLayerBelowTopBar(parent, "offer");
        var popup = root.Add<PawnshopCheckOfferPopup>();

        // the title is the name of the item, which is set when the popup opens
        popup.transition = root.AddDialogWithUntranslatedTitle(title: "", popup.BuildContent, PopupWidth, popup.CloseWithoutSale);
        popup.titleText = root.Find("title")!.Get<Text>()!;

        // the title begins to the right of the buyer's picture
        popup.titleText.Rect.OffsetMin = new(BuyerWidth + Theme.SpacingM, 0);

        // MoveGrowingPanel moves the panel depending on its current size
        popup.panel = root.Find("panel")!;
        popup.panelGrowth = root.Get<ScaleTransition>()!;

        popup.BuildBuyerPicture();
        return popup;
    }

    /// <summary>Adds the buyer's picture, which is only visible inside the panel. It stays empty until the popup shows an offer.</summary>
    void BuildBuyerPicture()
    {
        var visibleArea = panel.AddChild("buyer").FillParent();
        visibleArea.Add<ClipMask>();
        character = visibleArea.AddCharacter(CharacterType.NONE, size: BuyerSize, framing: CharacterSize.HALF);
        character.onAwake = false;
        character.PinAt(Anchor.BottomLeft, size: new(BuyerSize), offset: buyerPlace);
    }

    /// <summary>Builds the offer and, to its right, the card of the item. On the left is space for the buyer's picture.</summary>
    void BuildContent(SceneObject body)
    {
        const float rowHeight = ContentHeight - Theme.SpacingXL;
        var row = body.AddRow(spacing: Theme.SpacingL, name: "offer").SetSize(height: rowHeight);

        // an empty child, which leaves space for the buyer's picture
        row.AddChild("person").SetSize(BuyerWidth - Theme.SpacingXL);
        row.AddColumn(BuildOffer, Theme.SpacingS, name: "sum").SetSize(grow: 1);

        var card = row.AddItemPresentationCard(new(ItemCardWidth, rowHeight), new(TextTables.Pawnshop, "worth"));
        itemCell = card.Object.Add<ItemCell>(cell => cell.itemUI = card);
    }

    /// <summary>
    /// Builds the offered price, its difference from the item's value, the countdown, and the buttons that accept the offer or call the next buyer.
    /// </summary>
    void BuildOffer(SceneObject column)
    {
        BuildPrice(column);
        BuildPriceDifference(column);
        column.AddRow(BuildTimer, Theme.SpacingXS).CentreChildrenVertically();
        acceptOfferButton = column.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Pawnshop, "sell"), name: "accept")
            .PressOnEnterKey().AddAccidentalTapGuard();

        // the labels are set when the popup opens
        hurryUpButton = column.AddCostButton(label: "", style: ButtonStyle.Navigation, name: "next offer");
        hurryUpAdButton = column.AddAdButton(label: "", AdLocationIds.NextBuyer);
    }

    void BuildPrice(SceneObject column)
    {
        var balloon = column.AddChild("balloon").SetSize(height: 92);
        balloonOffer = balloon.AddBackground(Theme.Card with { CornerRadius = 24 });
        offerValueText = balloon.AddEmptyText(Theme.Number with { FontSize = 44, Align = TextAlign.Centre });
        offerValueText.FillParent(Theme.SpacingS);
    }

    /// <summary>Builds the sum by which the price was raised, and beside it by how many percent the price is above or below the item's value.</summary>
    void BuildPriceDifference(SceneObject column)
    {
        const float raiseWidth = 130, percentageWidth = 120, height = 40;
        var row = column.AddChild("difference").SetSize(height: height).AddRow(spacing: Theme.SpacingXS).FillParent();
        row.CentreChildrenHorizontally();
        priceDifferenceTransition = row.AddScaleTransition();

        var raiseLabel = row.AddChild("raise").SetFixedSize(raiseWidth, height);
        raiseLabel.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { FillColour = Theme.GainColour });
        raiseText = raiseLabel.AddEmptyText(Theme.CreateTextOnColour(24, Theme.GreenEdge, TextAlign.Centre));
        raiseText.FillParent();

        // a price below the item's value isn't a loss for the player, so there is neither a red number nor an arrow that points down
        diffPercentage = row.AddPercentageLabel(percentageWidth);
        diffPercentage.negative = new(icon: null, Theme.GoldLight);
        diffPercentage.positive = diffPercentage.positive with { icon = null };
        diffPercentage.label.FillParent();
    }

    /// <summary>Builds the countdown to the end of the offer.</summary>
    void BuildTimer(SceneObject row)
    {
        row.AddText(new LocalizedText(TextTables.Pawnshop, "stands_by_offer"), Theme.Label).Object.SetSize(height: 34, grow: 1);
        offerTimer = row.AddTimer(width: 110);

        // doesn't stop the countdown when the popup is hidden: the countdown for the next offer may start while the popup is still closing
        offerTimer.stopOnDisable = false;
    }
}
