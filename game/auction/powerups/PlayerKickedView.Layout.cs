namespace Vantor.UI;

partial class PlayerKickedView
{
    const int MaxProducts = 2;
    const float ClockSize = 128, BootSize = 150, PrintSize = 640, PanelWidth = 500;

    public static PlayerKickedView Build(SceneObject parent, ClassicAuctionGameplayView gameplay)
    {
        var root = parent.AddChild("kicked out").FillParent();
        return root.Add<PlayerKickedView>(view =>
        {
            view.gameplayView = gameplay;
            view.botKickAnimation = BuildKickAnimation(root, view);

            var window = root.AddChild("window").FillParent();
            window.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            var panel = window.AddPanel(title: "", view.FillPanel, PanelWidth);

            // unlike the fixed title of AddPanel, this one changes with the language
            var title = panel.Find("title")!.Get<Text>()!;
            title.Localize(new(TextTables.Auction, "kicked_title"));

            // shows the player's gems, because a return into the bidding costs gems
            const float gemsWidth = 116;
            var titleBar = panel.Find("head")!;
            AuctionBalanceDisplay.Build(titleBar, CurrencyType.HC, "hc", gemsWidth)
                .PinAt(Anchor.Right, size: new(gemsWidth, 38), offset: new(-Theme.SpacingL, 0));

            var transition = root.AddWindowTransition(window, panel, isPanelOpaque: true).AddWindowSounds();
            view.uiPage = window.Add<UIPage>(page => page.transitions = [transition]);
        });
    }

    void FillPanel(SceneObject body)
    {
        BuildCountdown(body);
        body.AddPopupMessage(new LocalizedText(TextTables.Auction, "kicked_text"));
        missingCoinsText = body.AddEmptyText(Theme.Message with { Weight = FontWeight.Bold, Colour = Theme.Red });
        body.AddRow(row =>
        {
            for (var number = 0; number < MaxProducts; number++)
                buyButtons.Add(GameProductBuyButton.Build(row, $"way back {number + 1}"));
        });
    }

    /// <summary>Builds the number of seconds that the player has left, with a ring around it.</summary>
    void BuildCountdown(SceneObject body)
    {
        var clock = body.AddChild("clock").SetSize(height: ClockSize);
        clock.AddChild("face").PinAt(Anchor.Centre, size: new(ClockSize - 18)).Add<BoxGraphic>(static shape => shape.Style = Theme.Disc);

        timeRing = clock.AddIcon("ring", ClockSize);
        timeRing.PinAt(Anchor.Centre, size: new(ClockSize));
        timeRing.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
        timeRing.Tint = Theme.Red;

        timeText = clock.AddEmptyText(Theme.Heading with { FontSize = 56, Align = TextAlign.Centre });
        timeText.PinAt(Anchor.Centre, size: new(ClockSize));
    }

    /// <summary>Builds the parts of the animation that is shown before this page opens: a boot, its print on the screen, and a white flash.</summary>
    static BotKickAnimation BuildKickAnimation(SceneObject parent, PlayerKickedView view)
    {
        var tapBlocker = parent.AddChild("shield").FillParent();
        tapBlocker.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        tapBlocker.SetActive(false);

        var print = BuildHiddenPicture(parent, "print", "boot_print", PrintSize);
        var boot = BuildHiddenPicture(parent, "boot", "power_up_kick", BootSize);
        var flash = parent.AddChild("flash").FillParent();
        flash.AddBackground(BoxStyle.Plain);

        return parent.Add<BotKickAnimation>(animation =>
        {
            animation.kickPivot = boot;
            animation.bootPrint = print;
            animation.tapBlocker = tapBlocker;
            animation.printGroup = print.Add<CanvasGroup>(static group => group.CatchesTouches = false);
            animation.whiteFlash = flash.Add<CanvasGroup>(static group =>
            {
                group.CatchesTouches = false;
                group.Alpha = 0;
            });
            animation.playerKickedView = view;
            animation.shakenView = view.gameplayView.Object;
        });
    }

    static SceneObject BuildHiddenPicture(SceneObject parent, string name, string icon, float size)
    {
        var picture = parent.AddChild(name).PinAt(Anchor.Centre, size: new(size));
        picture.Add<CachedUiLayer>();
        picture.AddIcon(icon, size).FillParent();
        picture.SetActive(false);
        return picture;
    }
}
