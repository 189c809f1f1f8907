namespace Vantor.UI;

partial class PlayerKickedView
{
    const int MostProducts = 2;
    const float ClockSize = 128, BootSize = 150, PrintSize = 640, PanelWidth = 500;

    public static PlayerKickedView Build(SceneObject home, ClassicAuctionGameplayView gameplay)
    {
        var place = home.Child("kicked out").Filling();
        return place.Add<PlayerKickedView>(view =>
        {
            view.gameplayView = gameplay;
            view.botKickAnimation = BuildBoot(place, view);
            var window = place.Child("window").Filling();
            window.Add<Shape>(static shape => shape.Style = Theme.Veil);
            var panel = window.Panel("", view.FillPanel, PanelWidth);
            panel.Find("title")!.Get<Text>()!.Localized(new(Texts.Auction, "kicked_title"));
            AuctionBalance.Build(panel.Find("head")!, CurrencyType.HC, "hc", 116).Pinned(new(1, 0.5f), new(116, 38), new(-Theme.Wide, 0));
            var shown = place.Appearing(window, panel).Heard();
            view.uiPage = window.Add<UIPage>(page => page.transitions = [shown]);
        });
    }

    void FillPanel(SceneObject body)
    {
        var clock = body.Child("clock").Sized(height: ClockSize);
        clock.Child("face").Pinned(new(0.5f), new(ClockSize - 18)).Add<Shape>(static shape => shape.Style = Theme.Disc);
        timeRing = clock.Icon("ring", ClockSize);
        timeRing.Object.Pinned(new(0.5f), new(ClockSize));
        timeRing.Style = PictureStyle.Fit with { Filling = FillFrom.Circle };
        timeRing.Tint = Theme.Red;
        timeText = clock.Text("", Theme.Heading with { Size = 56, Align = TextAlign.Centre });
        timeText.Object.Pinned(new(0.5f), new(ClockSize));
        body.Message(new LocalizedText(Texts.Auction, "kicked_text"));
        body.Row(row =>
        {
            for (var number = 0; number < MostProducts; number++)
                buyButtons.Add(GameProductBuyButton.Build(row, $"way back {number + 1}"));
        });
    }

    static BotKickAnimation BuildBoot(SceneObject place, PlayerKickedView view)
    {
        var shield = place.Child("shield").Filling();
        shield.Add<Shape>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        shield.SetActive(false);
        var print = place.Child("print").Pinned(new(0.5f), new(PrintSize));
        print.Add<Layer>();
        print.Icon("boot_print", PrintSize).Object.Filling();
        print.SetActive(false);
        var boot = place.Child("boot").Pinned(new(0.5f), new(BootSize));
        boot.Add<Layer>();
        boot.Icon("power_up_kick", BootSize).Object.Filling();
        boot.SetActive(false);
        var flash = place.Child("flash").Filling();
        flash.Painted(BoxStyle.Plain);
        return place.Add<BotKickAnimation>(one =>
        {
            one.kickPivot = boot;
            one.print = print;
            one.shield = shield;
            one.printGroup = print.Add<CanvasGroup>(static group => group.BlocksRays = false);
            one.flash = flash.Add<CanvasGroup>(static group =>
            {
                group.BlocksRays = false;
                group.Alpha = 0;
            });
            one.playerKickedView = view;
            one.picture = view.gameplayView.Object;
        });
    }
}
