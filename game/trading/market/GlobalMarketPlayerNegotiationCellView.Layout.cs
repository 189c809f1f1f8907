namespace Vantor.UI;

partial class GlobalMarketPlayerNegotiationCellView
{
    const float Width = 176, Height = 108, Picture = 50;

    static readonly BoxStyle activeStyle = Theme.Card, expiredStyle = Theme.CardOff,
        finishedStyle = Theme.Card with { Border = 4, BorderColour = Theme.GoldRim, EdgeColour = Theme.Gold };

    static BoxStyle GetStyle(SlotStatus status) => status switch
    {
        SlotStatus.EXPIRED => expiredStyle,
        SlotStatus.COLLECT => finishedStyle,
        _ => activeStyle,
    };

    public static GlobalMarketPlayerNegotiationCellView Build(SceneObject parent, GlobalMarketCrate crate, Action openUpgrade)
    {
        var body = parent.Child("tag").SetSize(Width, Height + 36);
        body.Rect!.SizeDelta = new(Width, Height + 36);
        body.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        body.Add<WorldPositionFollower>(follower => (follower.target, follower.offset) = (crate.labelPoint, new(0, 71)));
        return body.Add<GlobalMarketPlayerNegotiationCellView>(cell =>
        {
            (cell.place, cell.openUpgrade) = (crate, openUpgrade);
            cell.button = body.Add<Button>().AddClickSound();
            cell.button.Clicked.Add(cell.OnClickCellButton);

            cell.newDealButton = body.Child("new").PinAt(new(0.5f, 0), new(Width - 22, 40), new(0, 16));
            cell.newDealButton.AddBackground(Theme.GetButtonStyle(ButtonStyle.Go).Box);
            cell.newDealButton.Text(new LocalizedText(Texts.GlobalMarket, "new_deal"),
                Theme.GetButtonStyle(ButtonStyle.Go).Text with { Size = 16, Wraps = false }).Object.FillParent(5);

            cell.locked = body.Child("locked").PinAt(new(0.5f, 0), new(Width - 20, 52), new(0, 12));
            cell.locked.AddBackground(Theme.Tip);
            cell.lockedText = cell.locked.Text("", Theme.TextOnGlass with { Size = 14, MinSize = 9, Wraps = true, LineHeight = 1.05f });
            cell.lockedText.Object.FillParent(5);

            cell.BuildDeal(cell.deal = body.Child("deal").PinAt(new(0.5f, 0), new(Width, Height)));
        });
    }

    void BuildDeal(SceneObject parent)
    {
        card = parent.AddBackground(activeStyle);
        parent.Child("ground").PinAt(new(0, 1), new(Picture), new(8, -8)).AddBackground(Theme.Well);
        item = parent.Picture(null, Picture);
        item.Object.PinAt(new(0, 1), new(Picture), new(8, -8));
        (offerIcon, requestIcon) = (Sign("archive", Theme.Blue), Sign("search", Theme.Orange));
        textNegotiationFinalValue = parent.Text("", Theme.CardName with { Size = 19, Wraps = false });
        textNegotiationFinalValue.Object.PinAt(new(1, 1), new(Width - Picture - 24, 30), new(-8, -17));
        var news = new Vector2(Width - 16, PlayerLabel.Height);
        timerDuration = parent.Timer(news.X);
        timerDuration.stopOnDisable = false;
        timerDuration.Object.PinAt(new(0.5f, 0), news, new(0, 11));
        textTimeNegotiation = parent.Text(new LocalizedText(Texts.GlobalMarket, "came_back"), Theme.CardName);
        textTimeNegotiation.Object.PinAt(new(0.5f, 0), news, new(0, 11));
        partnerLabel = PlayerLabel.Build(parent, news.X);
        partnerLabel.Object.PinAt(new(0.5f, 0), news, new(0, 11));

        SceneObject Sign(string icon, Colour colour)
        {
            var sign = parent.IconDisc(icon, colour, 28);
            return sign.PinAt(new(0, 1), new(28), new(-7, 7));
        }
    }
}
