namespace Vantor;

partial class KickPowerUp
{
    const float Pitch = 190, BootSize = 210;

    /// <summary>A row of faces, and the boot that one of them will meet.</summary>
    internal void BuildSelection(SceneObject home, int rivals)
    {
        var page = home.Child("whom").Filling();
        page.Add<Shape>(static shape => shape.Style = Theme.Veil);
        page.Text(new LocalizedText(Texts.Auction, "kick_whom"), Theme.OnColour(40, Theme.Ink) with { Wraps = false }).Object.Pinned(new(0.5f), new(800, 56), new(0, 190));
        bidderThumbs = [.. Enumerable.Range(0, rivals).Select(index =>
        {
            var thumb = UIBidderThumb.Build(page, index, 1, $"kick {index + 1}");
            thumb.isKickPage = true;
            var seat = thumb.Object.Parent!.Pinned(new(0.5f), new(UIBidderThumb.Size), new((index - (rivals - 1) / 2f) * Pitch, 10));
            seat.LocalScale = new(1.2f);
            // the whole portrait can be pressed
            seat.Child("touch").Filling().Add<Shape>(static shape => shape.Style = Theme.Bare);
            seat.Add<Button>(button => button.Clicked.Add(() => OnBotClicked(index))).Heard();
            return thumb;
        })];
        kickStart = page.Child("start").Pinned(Vector2.Zero, new(10), new(-160, 60));
        outScreenPosition = page.Child("away").Pinned(Vector2.One, new(10), new(260, 80));
        kickPivot = page.Child("boot").Pinned(new(0.5f), new(BootSize));
        kickPivot.Add<Layer>();
        kickPivot.Icon("power_up_kick", BootSize).Object.Filling();
        kickPivot.SetActive(false);
        var shown = page.Fading();
        shown.SetState(false);
        selectionPage = page.Add<UIPage>(one => one.transitions = [shown]);
    }
}
