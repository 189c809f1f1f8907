namespace Vantor;

partial class KickPowerUp
{
    const float Pitch = 224, BootSize = 190, Large = 1.4f;

    static readonly BoxStyle night = new() { Fill = Colour.FromHex("1B2742D8"), FillBelow = Colour.FromHex("0D1526F0") };

    /// <summary>Builds the page on which the player chooses the rival to kick out.</summary>
    internal void BuildSelection(SceneObject home, UIBidderThumb[] rivals)
    {
        auctionThumbs = rivals;
        var page = home.Child("whom").FillParent();
        page.Add<BoxGraphic>(static shape => shape.Style = night);
        page.Text(new LocalizedText(Texts.Auction, "kick_whom"), Theme.TextOnColour(46, Theme.Ink) with { Wraps = false }).Object
            .PinAt(new(0.5f), new(800, 62), new(0, 226));
        page.Text(new LocalizedText(Texts.Auction, "kick_bid_stands"), Theme.TextOnGlass with { Size = 20 }).Object.PinAt(new(0.5f), new(800, 30), new(0, 178));
        kickStart = page.Child("start").PinAt(new(0.5f), new(10), new(0, -196));
        outScreenPosition = page.Child("away").PinAt(new(0.5f), new(10), new(980, 420));
        bidderThumbs = [.. Enumerable.Range(0, rivals.Length).Select(index =>
        {
            var thumb = UIBidderThumb.Build(page, index, 1, $"kick {index + 1}");
            thumb.isKickPage = true;
            var seat = thumb.Object.Parent!.PinAt(new(0.5f), new(UIBidderThumb.Size));
            seat.LocalScale = new(Large);
            thumb.walletGroup.LocalScale = new(1 / Large);
            // makes the whole portrait react to taps
            seat.Child("touch").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
            seat.Add<Button>(button => button.Clicked.Add(() => OnBotClicked(index))).ScaleWhenTouched().AddClickSound();
            return thumb;
        })];
        kickPivot = page.Child("boot").PinAt(new(0.5f), new(BootSize));
        kickPivot.Add<TextureLayer>();
        var boot = kickPivot.Icon("power_up_kick", BootSize);
        boot.Object.FillParent();
        boot.CatchesTouches = false;
        kickPivot.SetActive(false);
        var shown = page.AddFadeTransition();
        shown.SetState(false);
        selectionPage = page.Add<UIPage>(one => one.transitions = [shown]);
    }

    /// <summary>Centres the rivals who are still in the bidding.</summary>
    void CentreRivals()
    {
        var seats = Array.ConvertAll(Array.FindAll(bidderThumbs, static thumb => SeatOf(thumb).ActiveSelf), SeatOf);
        foreach (var (index, seat) in seats.Index())
            seat.Rect!.AnchoredPosition = new((index - (seats.Length - 1) / 2f) * Pitch, 50);
    }
}
