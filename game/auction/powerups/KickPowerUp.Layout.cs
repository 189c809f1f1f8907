namespace Vantor;

partial class KickPowerUp
{
    const float Pitch = 224, BootSize = 190, Large = 1.4f;

    static readonly BoxStyle night = new() { Fill = Colour.FromHex("1B2742D8"), FillBelow = Colour.FromHex("0D1526F0") };

    /// <summary>Builds the page on which the player chooses the rival to kick out.</summary>
    internal void BuildSelection(SceneObject home, UIBidderThumb[] rivals)
    {
        seats = rivals;
        var page = home.Child("whom").Filling();
        page.Add<Shape>(static shape => shape.Style = night);
        page.Text(new LocalizedText(Texts.Auction, "kick_whom"), Theme.OnColour(46, Theme.Ink) with { Wraps = false }).Object.Pinned(new(0.5f), new(800, 62), new(0, 226));
        page.Text(new LocalizedText(Texts.Auction, "kick_bid_stands"), Theme.OnGlass with { Size = 20 }).Object.Pinned(new(0.5f), new(800, 30), new(0, 178));
        kickStart = page.Child("start").Pinned(new(0.5f), new(10), new(0, -196));
        outScreenPosition = page.Child("away").Pinned(new(0.5f), new(10), new(980, 420));
        bidderThumbs = [.. Enumerable.Range(0, rivals.Length).Select(index =>
        {
            var thumb = UIBidderThumb.Build(page, index, 1, $"kick {index + 1}");
            thumb.isKickPage = true;
            var seat = thumb.Object.Parent!.Pinned(new(0.5f), new(UIBidderThumb.Size));
            seat.LocalScale = new(Large);
            thumb.walletGroup.LocalScale = new(1 / Large);
            // makes the whole portrait react to taps
            seat.Child("touch").Filling().Add<Shape>(static shape => shape.Style = Theme.Bare);
            seat.Add<Button>(button => button.Clicked.Add(() => OnBotClicked(index))).Springy().Heard();
            return thumb;
        })];
        kickPivot = page.Child("boot").Pinned(new(0.5f), new(BootSize));
        kickPivot.Add<Layer>();
        var boot = kickPivot.Icon("power_up_kick", BootSize);
        boot.Object.Filling();
        boot.RaycastTarget = false;
        kickPivot.SetActive(false);
        var shown = page.Fading();
        shown.SetState(false);
        selectionPage = page.Add<UIPage>(one => one.transitions = [shown]);
    }

    /// <summary>Centres the rivals who are still in the bidding.</summary>
    void LineUp()
    {
        var seats = Array.ConvertAll(Array.FindAll(bidderThumbs, static thumb => SeatOf(thumb).ActiveSelf), SeatOf);
        foreach (var (index, seat) in seats.Index())
            seat.Rect!.AnchoredPosition = new((index - (seats.Length - 1) / 2f) * Pitch, 50);
    }
}
