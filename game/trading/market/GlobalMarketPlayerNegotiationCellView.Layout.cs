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
        var body = parent.AddChild("tag").SetSize(CellWidth, CellHeight + 36);
        body.Rect!.SizeDelta = new(CellWidth, CellHeight + 36);
        body.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        body.Add<WorldPositionFollower>(follower => (follower.target, follower.screenOffset) = (crate.labelPoint, new(0, 71)));
        return body.Add<GlobalMarketPlayerNegotiationCellView>(cell =>
        {
            cell.crate = crate;
            cell.openUpgrade = openUpgrade;
            cell.button = body.Add<Button>().AddClickSound();
            cell.button.Clicked.Add(cell.OnClickCellButton);

            cell.newDealButton = body.AddChild("new").PinAt(Anchor.Bottom, size: new(CellWidth - 22, 40), offset: new(0, 16));
            cell.newDealButton.AddBackground(Theme.GetButtonStyle(ButtonStyle.Accent).Box);
            cell.newDealButton.AddText(new LocalizedText(TextTables.GlobalMarket, "new_deal"),
                Theme.GetButtonStyle(ButtonStyle.Accent).Text with { FontSize = 16, Wraps = false }).FillParent(5);

            cell.locked = body.AddChild("locked").PinAt(Anchor.Bottom, size: new(CellWidth - 20, 52), offset: new(0, 12));
            cell.locked.AddBackground(Theme.Tooltip);
            cell.lockedText = cell.locked.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, MinFontSize = 9, Wraps = true, LineHeightFactor = 1.05f });
            cell.lockedText.FillParent(5);

            cell.BuildDealView(cell.dealView = body.AddChild("deal").PinAt(Anchor.Bottom, size: new(CellWidth, CellHeight)));
        });
    }

    void BuildDealView(SceneObject parent)
    {
        card = parent.AddBackground(activeStyle);
        parent.AddChild("ground").PinAt(Anchor.TopLeft, size: new(PictureSize), offset: new(8, -8)).AddBackground(Theme.SunkenArea);
        item = parent.AddEmptyPicture(PictureSize);
        item.PinAt(Anchor.TopLeft, size: new(PictureSize), offset: new(8, -8));
        (offerIcon, requestIcon) = (Sign("archive", Theme.Blue), Sign("search", Theme.Orange));
        textNegotiationFinalValue = parent.AddEmptyText(Theme.CardName with { FontSize = 19, Wraps = false });
        textNegotiationFinalValue.PinAt(Anchor.TopRight, size: new(CellWidth - PictureSize - 24, 30), offset: new(-8, -17));
        var news = new Vector2(CellWidth - 16, DealPartnerLabel.LabelHeight);
        timerDuration = parent.AddTimer(width: news.X);
        timerDuration.stopOnDisable = false;
        timerDuration.PinAt(Anchor.Bottom, size: news, offset: new(0, 11));
        textTimeNegotiation = parent.AddText(new LocalizedText(TextTables.GlobalMarket, "came_back"), Theme.CardName);
        textTimeNegotiation.PinAt(Anchor.Bottom, size: news, offset: new(0, 11));
        partnerLabel = DealPartnerLabel.Build(parent, news.X);
        partnerLabel.PinAt(Anchor.Bottom, size: news, offset: new(0, 11));

        SceneObject Sign(string icon, Colour colour)
        {
            var sign = parent.AddIconDisc(icon, colour, 28);
            return sign.PinAt(Anchor.TopLeft, size: new(28), offset: new(-7, 7));
        }
    }
}
