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
        // the invisible body takes taps. It is a little higher than the label, so that it also covers the crate
        const float bodyHeight = CellHeight + 36;
        var body = parent.AddChild("tag").SetFixedSize(CellWidth, bodyHeight);
        body.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        body.Add<WorldPositionFollower>(follower =>
        {
            // moves the body up by half its height, so that it stands on this point
            follower.target = crate.labelPoint;
            follower.screenOffset = new(0, bodyHeight / 2 - 1);
        });
        return body.Add<GlobalMarketPlayerNegotiationCellView>(cell =>
        {
            cell.crate = crate;
            cell.openUpgrade = openUpgrade;
            cell.button = body.Add<Button>().AddClickSound();
            cell.button.Clicked.Add(cell.OnClickCellButton);

            // the views for an empty slot, a locked slot and a deal. Only one of them is visible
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

        // the item's picture lies in a sunken area of the same size
        var pictureOffset = new Vector2(8, -8);
        dealView.AddChild("ground").PinAt(Anchor.TopLeft, size: new(PictureSize), pictureOffset).AddBackground(Theme.SunkenArea);
        item = dealView.AddEmptyPicture(PictureSize);
        item.PinAt(Anchor.TopLeft, size: new(PictureSize), pictureOffset);

        // one of these icons shows whether the player sells the item or asks for it
        offerIcon = AddCornerIcon(dealView, "archive", Theme.Blue);
        requestIcon = AddCornerIcon(dealView, "search", Theme.Orange);
        textNegotiationFinalValue = dealView.AddEmptyText(Theme.CardName with { FontSize = 19, Wraps = false });
        textNegotiationFinalValue.PinAt(Anchor.TopRight, size: new(CellWidth - PictureSize - 24, 30), offset: new(-8, -17));
        BuildStatusLine(dealView);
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

        textTimeNegotiation = parent.AddText(new LocalizedText(TextTables.GlobalMarket, "came_back"), Theme.CardName);
        textTimeNegotiation.PinAt(Anchor.Bottom, size, offset);

        partnerLabel = DealPartnerLabel.Build(parent, size.X);
        partnerLabel.PinAt(Anchor.Bottom, size, offset);
    }
}
