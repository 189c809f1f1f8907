namespace Vantor.UI;

partial class PlayerKickedView
{
    const int MostProducts = 2;
    const float ClockSize = 110, BootSize = 150;

    public static PlayerKickedView Build(SceneObject home, ClassicAuctionGameplayView gameplay)
    {
        var place = home.Child("kicked out").Filling();
        return place.Add<PlayerKickedView>(view =>
        {
            view.gameplayView = gameplay;
            var window = place.Child("window").Filling();
            window.Add<Shape>(static shape => shape.Style = Theme.Veil);
            var panel = window.Panel("", body =>
            {
                var clock = body.Child("clock").Sized(ClockSize, ClockSize);
                view.timeRing = clock.Icon("ring", ClockSize);
                view.timeRing.Object.Pinned(new(0.5f), new(ClockSize));
                view.timeRing.Style = PictureStyle.Fit with { Filling = FillFrom.Circle };
                view.timeRing.Tint = Theme.Red;
                view.timeText = clock.Text("", Theme.Heading with { Size = 44, Align = TextAlign.Centre });
                view.timeText.Object.Filling();
                body.Message(new LocalizedText(Texts.Auction, "kicked_text"));
                body.Row(row =>
                {
                    for (var number = 0; number < MostProducts; number++)
                        view.buyButtons.Add(GameProductBuyButton.Build(row, $"way back {number + 1}"));
                });
            }, 480);
            panel.Find("title")!.Get<Text>()!.Localized(new(Texts.Auction, "kicked_title"));
            panel.Pinned(new(0.5f), new(480, 430));
            var shown = window.Fading();
            shown.SetState(false);
            view.uiPage = window.Add<UIPage>(page => page.transitions = [shown]);
            view.boot = place.Child("boot").Pinned(new(0.5f), new(BootSize));
            view.boot.Add<Layer>();
            view.boot.Icon("power_up_kick", BootSize).Object.Filling();
            view.boot.SetActive(false);
        });
    }
}
