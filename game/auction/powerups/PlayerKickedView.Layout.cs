namespace Vantor.UI;

partial class PlayerKickedView
{
    const int MostProducts = 2;
    const float ClockSize = 128, BootSize = 150, PrintSize = 640, PanelWidth = 500;

    public static PlayerKickedView Build(SceneObject parent, ClassicAuctionGameplayView gameplay)
    {
        var root = parent.Child("kicked out").FillParent();
        return root.Add<PlayerKickedView>(view =>
        {
            view.gameplayView = gameplay;
            view.botKickAnimation = BuildBoot(root, view);
            var window = root.Child("window").FillParent();
            window.Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            var panel = window.Panel("", view.FillPanel, PanelWidth);
            panel.Find("title")!.Get<Text>()!.Localized(new(Texts.Auction, "kicked_title"));
            AuctionBalanceDisplay.Build(panel.Find("head")!, CurrencyType.HC, "hc", 116).PinAt(new(1, 0.5f), new(116, 38), new(-Theme.SpacingL, 0));
            var transition = root.AddWindowTransition(window, panel).AddSounds();
            view.uiPage = window.Add<UIPage>(page => page.transitions = [transition]);
        });
    }

    void FillPanel(SceneObject body)
    {
        var clock = body.Child("clock").SetSize(height: ClockSize);
        clock.Child("face").PinAt(new(0.5f), new(ClockSize - 18)).Add<BoxGraphic>(static shape => shape.Style = Theme.Disc);
        timeRing = clock.Icon("ring", ClockSize);
        timeRing.Object.PinAt(new(0.5f), new(ClockSize));
        timeRing.Style = PictureStyle.Fit with { FillDirection = FillDirection.Circle };
        timeRing.Tint = Theme.Red;
        timeText = clock.Text("", Theme.Heading with { Size = 56, Align = TextAlign.Centre });
        timeText.Object.PinAt(new(0.5f), new(ClockSize));
        body.Message(new LocalizedText(Texts.Auction, "kicked_text"));
        body.Row(row =>
        {
            for (var number = 0; number < MostProducts; number++)
                buyButtons.Add(GameProductBuyButton.Build(row, $"way back {number + 1}"));
        });
    }

    static BotKickAnimation BuildBoot(SceneObject parent, PlayerKickedView view)
    {
        var tapBlocker = parent.Child("shield").FillParent();
        tapBlocker.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        tapBlocker.SetActive(false);
        var print = parent.Child("print").PinAt(new(0.5f), new(PrintSize));
        print.Add<TextureLayer>();
        print.Icon("boot_print", PrintSize).Object.FillParent();
        print.SetActive(false);
        var boot = parent.Child("boot").PinAt(new(0.5f), new(BootSize));
        boot.Add<TextureLayer>();
        boot.Icon("power_up_kick", BootSize).Object.FillParent();
        boot.SetActive(false);
        var flash = parent.Child("flash").FillParent();
        flash.AddBackground(BoxStyle.Plain);
        return parent.Add<BotKickAnimation>(animation =>
        {
            animation.kickPivot = boot;
            animation.print = print;
            animation.tapBlocker = tapBlocker;
            animation.printGroup = print.Add<CanvasGroup>(static group => group.CatchesTouches = false);
            animation.flash = flash.Add<CanvasGroup>(static group =>
            {
                group.CatchesTouches = false;
                group.Alpha = 0;
            });
            animation.playerKickedView = view;
            animation.shakenView = view.gameplayView.Object;
        });
    }
}
