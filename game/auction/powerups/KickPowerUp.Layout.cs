namespace Vantor;

partial class KickPowerUp
{
    const float PortraitDistance = 224, BootSize = 190, PortraitScale = 1.4f;

    static readonly BoxStyle pageBackground = new() { FillColour = Colour.FromHex("1B2742D8"), GradientBottomColour = Colour.FromHex("0D1526F0") };

    /// <summary>Builds the page on which the player chooses the rival to kick out.</summary>
    internal void BuildSelectionPage(SceneObject parent, UIBidderThumb[] rivals)
    {
        portraitsOnBiddingPage = rivals;
        var page = parent.AddChild("whom").FillParent();
        page.Add<BoxGraphic>(static shape => shape.Style = pageBackground);
        page.AddText(new LocalizedText(TextTables.Auction, "kick_whom"), Theme.CreateTextOnColour(size: 46, Theme.DarkBrown) with { Wraps = false })
            .PinAt(Anchor.Centre, size: new(800, 62), offset: new(0, 226));
        page.AddText(new LocalizedText(TextTables.Auction, "kick_bid_stands"), Theme.TextOnGlass with { FontSize = 20 })
            .PinAt(Anchor.Centre, size: new(800, 30), offset: new(0, 178));

        // the boot waits below the portraits. A kicked rival flies off the screen at the upper right
        bootStartPosition = page.AddChild("start").PinAt(Anchor.Centre, size: new(10), offset: new(0, -196));
        outScreenPosition = page.AddChild("away").PinAt(Anchor.Centre, size: new(10), offset: new(980, 420));
        bidderThumbs = [.. Enumerable.Range(0, rivals.Length).Select(index => BuildPortraitToChoose(page, index))];
        BuildBoot(page);

        var transition = page.AddFadeTransition();
        transition.SetState(false);
        selectionPage = page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
    }

    /// <summary>Builds the large portrait of one rival. A tap on it kicks this rival out.</summary>
    UIBidderThumb BuildPortraitToChoose(SceneObject page, int index)
    {
        var thumb = UIBidderThumb.Build(page, index, exitDirection: 1, $"kick {index + 1}");
        thumb.isKickPage = true; // it doesn't react to the bidding

        // enlarges the portrait, but not the text with the rival's money
        var frame = GetPortraitFrame(thumb).PinAt(Anchor.Centre, size: new(UIBidderThumb.PortraitSize));
        frame.LocalScale = new(PortraitScale);
        thumb.walletGroup.LocalScale = new(1 / PortraitScale);

        // makes the whole portrait react to taps
        frame.AddChild("touch").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        frame.Add<Button>(button => button.Clicked.Add(() => OnBotClicked(index))).ScaleWhenTouched().AddClickSound();
        return thumb;
    }

    void BuildBoot(SceneObject page)
    {
        Boot = page.AddChild("boot").PinAt(Anchor.Centre, size: new(BootSize));

        // the boot can then move and turn without being painted again
        Boot.Add<CachedUiLayer>();

        var picture = Boot.AddIcon("power_up_kick", BootSize);
        picture.FillParent();
        picture.CatchesTouches = false;
        Boot.SetActive(false);
    }

    /// <summary>Places the portraits of the rivals who are still in the bidding side by side in the middle of the page.</summary>
    void CentrePortraits()
    {
        var visibleFrames = Array.FindAll(Array.ConvertAll(bidderThumbs, GetPortraitFrame), static frame => frame.IsActiveSelf);
        var middleIndex = (visibleFrames.Length - 1) / 2f;
        foreach (var (index, frame) in visibleFrames.Index())
            frame.Rect!.AnchoredPosition = new((index - middleIndex) * PortraitDistance, 50);
    }
}
