namespace Vantor.UI;

partial class GlobalMarketPlayerNegotiationCellView
{
    const float Width = 176, Height = 108, Picture = 50;

    static readonly BoxStyle underway = Theme.Card, back = Theme.CardOff, done = Theme.Card with { Border = 4, BorderColour = Theme.GoldRim, EdgeColour = Theme.Gold };

    static BoxStyle LookOf(SlotStatus status) => status switch
    {
        SlotStatus.EXPIRED => back,
        SlotStatus.COLLECT => done,
        _ => underway,
    };

    public static GlobalMarketPlayerNegotiationCellView Build(SceneObject page, MailPlace place, Action openUpgrade)
    {
        var body = page.Child("tag").Sized(Width, Height + 36);
        body.Rect!.SizeDelta = new(Width, Height + 36);
        body.Add<Shape>(static shape => shape.Style = Theme.Bare);
        body.Add<PinnedTo>(pin => (pin.place, pin.offset) = (place.front, new(0, 71)));
        return body.Add<GlobalMarketPlayerNegotiationCellView>(cell =>
        {
            (cell.place, cell.openUpgrade) = (place, openUpgrade);
            cell.button = body.Add<Button>().Heard();
            cell.button.Clicked.Add(cell.OnClickCellButton);

            cell.newDeal = body.Child("new").Pinned(new(0.5f, 0), new(Width - 22, 40), new(0, 16));
            cell.newDeal.Painted(Theme.ButtonOf(Style.Go).Box);
            cell.newDeal.Text(new LocalizedText(Texts.GlobalMarket, "new_deal"), Theme.ButtonOf(Style.Go).Text with { Size = 16, Wraps = false }).Object.Filling(5);

            cell.locked = body.Child("locked").Pinned(new(0.5f, 0), new(Width - 20, 52), new(0, 12));
            cell.locked.Painted(Theme.Tip);
            cell.lockedText = cell.locked.Text("", Theme.OnGlass with { Size = 14, MinSize = 9, Wraps = true, LineHeight = 1.05f });
            cell.lockedText.Object.Filling(5);

            cell.BuildDeal(cell.deal = body.Child("deal").Pinned(new(0.5f, 0), new(Width, Height)));
        });
    }

    void BuildDeal(SceneObject tag)
    {
        card = tag.Painted(underway);
        tag.Child("ground").Pinned(new(0, 1), new(Picture), new(8, -8)).Painted(Theme.Well);
        item = tag.Picture(null, Picture);
        item.Object.Pinned(new(0, 1), new(Picture), new(8, -8));
        (offerSign, wishSign) = (Sign("archive", Theme.Blue), Sign("search", Theme.Orange));
        textNegotiationFinalValue = tag.Text("", Theme.CardName with { Size = 19, Wraps = false });
        textNegotiationFinalValue.Object.Pinned(new(1, 1), new(Width - Picture - 24, 30), new(-8, -17));
        var news = new Vector2(Width - 16, PersonTag.Height);
        timerDuration = tag.Timer(news.X);
        timerDuration.stopOnDisable = false;
        timerDuration.Object.Pinned(new(0.5f, 0), news, new(0, 11));
        textTimeNegotiation = tag.Text(new LocalizedText(Texts.GlobalMarket, "came_back"), Theme.CardName);
        textTimeNegotiation.Object.Pinned(new(0.5f, 0), news, new(0, 11));
        taker = PersonTag.Build(tag, news.X);
        taker.Object.Pinned(new(0.5f, 0), news, new(0, 11));

        SceneObject Sign(string icon, Colour colour)
        {
            var sign = tag.Disc(icon, colour, 28);
            return sign.Pinned(new(0, 1), new(28), new(-7, 7));
        }
    }
}
