namespace Vantor.UI;

partial class GlobalMarketPlayerNegotiationCellView
{
    const float CellWidth = 176, CellHeight = 108, PictureSize = 50;

    static readonly BoxStyle activeStyle = Theme.Card, expiredStyle = Theme.DisabledCard,
        finishedStyle = Theme.Card with { BorderWidth = 4, BorderColour = Theme.GoldFrame, EdgeColour = Theme.Gold };

    static BoxStyle GetStyle(SlotStatus status) => status switch
    {
        SlotStatus.EXPIRED => expiredStyle,
        SlotStatus.COLLECT => finishedStyle,
        _ => activeStyle,
    };

    public static GlobalMarketPlayerNegotiationCellView Build(SceneObject parent, GlobalMarketCrate crate, Action openUpgrade)
    {
        // the invisible body takes taps. It is higher than the label, so that it also covers the crate
        const float bodyHeight = CellHeight + 36;
        var body = parent.AddChild("tag").SetFixedSize(CellWidth, bodyHeight);
        body.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);

        // keeps the lower edge of the body at this point of the crate
        body.Add<WorldPositionFollower>(follower =>
        {
            follower.target = crate.labelPoint;
            follower.screenOffset = new(0, bodyHeight / 2 - 1);
        });
        return body.Add<GlobalMarketPlayerNegotiationCellView>(cell =>
        {
            cell.crate = crate;
            cell.openUpgrade = openUpgrade;
            cell.button = body.Add<Button>().AddClickSound();
            cell.button.Clicked.Add(cell.OnClickCellButton);

            // shows only one of these parts at a time
            cell.BuildNewDealButton(body);
            cell.BuildLockedSign(body);
            cell.BuildDealView(body);
        });
    }

    void BuildNewDealButton(SceneObject body)
    {
        var style = Theme.GetButtonStyle(ButtonStyle.Accent);
        newDealButton = body.AddChild("new").PinAt(Anchor.Bottom, size: new(CellWidth - 22, 40), offset: new(0, 16));
        newDealButton.AddBackground(style.Box);
        newDealButton.AddText(new LocalizedText(TextTables.GlobalMarket, "new_deal"), style.Text with { FontSize = 16, Wraps = false }).FillParent(5);
    }

    void BuildLockedSign(SceneObject body)
    {
        locked = body.AddChild("locked").PinAt(Anchor.Bottom, size: new(CellWidth - 20, 52), offset: new(0, 12));
        locked.AddBackground(Theme.Tooltip);
        lockedText = locked.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, MinFontSize = 9, Wraps = true, LineHeightFactor = 1.05f });
        lockedText.FillParent(5);
    }

    /// <summary>Builds the view of a deal: the item's picture and the price, and below them a line about the deal's status.</summary>
    void BuildDealView(SceneObject body)
    {
        dealView = body.AddChild("deal").PinAt(Anchor.Bottom, size: new(CellWidth, CellHeight));
        card = dealView.AddBackground(activeStyle);
        BuildItemPicture(dealView);

        const float priceWidth = CellWidth - PictureSize - 24;
        textNegotiationFinalValue = dealView.AddEmptyText(Theme.CardName with { FontSize = 19, Wraps = false });
        textNegotiationFinalValue.PinAt(Anchor.TopRight, size: new(priceWidth, 30), offset: new(-8, -17));
        BuildStatusLine(dealView);
    }

    /// <summary>Builds the item's picture in a sunken area. One of two icons at its corner shows whether the player sells the item or asks for it.</summary>
    void BuildItemPicture(SceneObject parent)
    {
        var offset = new Vector2(8, -8);
        var sunkenArea = parent.AddChild("ground").PinAt(Anchor.TopLeft, size: new(PictureSize), offset);
        sunkenArea.AddBackground(Theme.SunkenArea);
        item = parent.AddEmptyPicture(PictureSize);
        item.PinAt(Anchor.TopLeft, size: new(PictureSize), offset);

        offerIcon = AddCornerIcon(parent, "archive", Theme.Blue);
        requestIcon = AddCornerIcon(parent, "search", Theme.Orange);
    }

    static SceneObject AddCornerIcon(SceneObject parent, string icon, Colour colour) =>
        parent.AddIconDisc(icon, colour, 28).PinAt(Anchor.TopLeft, size: new(28), offset: new(-7, 7));

    /// <summary>Builds the remaining time, the text for an expired deal, and the name of the player who has accepted the deal. Only one is visible.</summary>
    void BuildStatusLine(SceneObject parent)
    {
        var size = new Vector2(CellWidth - 16, DealPartnerLabel.LabelHeight);
        var offset = new Vector2(0, 11);

        // the countdown goes on while the page is hidden
        timerDuration = parent.AddTimer(width: size.X);
        timerDuration.stopOnDisable = false;
        timerDuration.PinAt(Anchor.Bottom, size, offset);

        var expiredText = parent.AddText(new LocalizedText(TextTables.GlobalMarket, "came_back"), Theme.CardName);
        expiredText.PinAt(Anchor.Bottom, size, offset);
        textTimeNegotiation = expiredText;

        partnerLabel = DealPartnerLabel.Build(parent, size.X);
        partnerLabel.PinAt(Anchor.Bottom, size, offset);
    }
}
