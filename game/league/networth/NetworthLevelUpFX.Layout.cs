namespace Vantor.NetworthViews;

partial class NetworthLevelUpFX
{
    static readonly Vector2 balloonBelow = new(0, 150), balloonAbove = new(0, 330), boxAbove = new(0, 270), boxBelow = new(0, 96);

    static readonly (Vector2 Position, float Size)[] hills = [(new(-420, -70), 420), (new(430, -90), 460), (new(-150, -130), 340), (new(190, -120), 320)];

    static readonly BoxStyle dusk = new() { Fill = Colour.FromHex("2B2F6B"), FillBelow = Colour.FromHex("F08A5C") };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("net worth level").FillParent();
        var window = root.Child("window").FillParent();
        window.Child("sky").FillParent().Add<BoxGraphic>(static shape => shape.Style = dusk);
        window.Rays(Colour.FromHex("FFD9A0"));
        var fade = window.Fade(0.3f);
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        root.Add<NetworthLevelUpFX>(view =>
        {
            view.BuildScene(window);
            page.onEnterPage.Add(view.OnEnterPage);
            page.onExitPage.Add(view.StopAllRoutines);
        });
        return page;
    }

    void BuildScene(SceneObject window)
    {
        moneyMountain = [.. hills.Select(hill => window.Picture(Icons.Portrait("coin_hill"), hill.Size).Object.PinAt(new(0.5f, 0), new(hill.Size)))];
        balloon = window.Picture(Icons.Portrait("balloon"), 330).Object.PinAt(new(0.5f, 0), new(330));
        var plate = balloon.Child("sum").PinAt(new(0.5f), new(196, 46), new(0, 46));
        plate.AddBackground(Theme.Pill);
        plate.Icon("net_worth", 34).Object.PinAt(new(0, 0.5f), new(34), new(8, 0));
        networthMarkerValue = plate.Text("", Theme.TextOnGlass with { Size = 22 });
        networthMarkerValue.Object.FillParent(6);
        networthMarkerValue.Rect.OffsetMin = new(44, 4);
        rewardBox = window.Picture(null, 190);
        rewardCheck = rewardBox.Object.Icon("check_circle", 60).Object.PinAt(new(1, 0), new(60));
        result = window.Child("result").FillParent();
        var sign = result.Child("sign").PinAt(new(0, 0.5f), new(330, 300), new(60, 0));
        sign.AddBackground(Theme.Panel);
        networthTier = sign.Picture(null, 150);
        networthTier.Object.PinAt(new(0.5f, 1), new(150), new(0, -20));
        networthTierText = sign.Text("", Theme.Heading with { Align = TextAlign.Centre, MinSize = 13 });
        networthTierText.Object.PinAt(new(0.5f, 0), new(290, 70), new(0, 34));
        var next = result.Child("next").PinAt(new(1, 0.5f), new(250, 220), new(-60, 0));
        next.AddBackground(Theme.Panel);
        next.Text(new LocalizedText(Texts.NetworthLevels, "next_box"), Theme.Label with { Align = TextAlign.Centre }).Object
            .PinAt(new(0.5f, 1), new(220, 24), new(0, -16));
        nextBox = next.Picture(null, 104);
        nextBox.Object.PinAt(new(0.5f), new(104), new(0, 6));
        next.Icon("net_worth", 28).Object.PinAt(new(0.5f, 0), new(28), new(-58, 24));
        nextRewardNetworthValue = next.Text("", Theme.Number with { Size = 20, Align = TextAlign.Left });
        nextRewardNetworthValue.Object.PinAt(new(0.5f, 0), new(130, 28), new(30, 24));
        lightBoxButton = window.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.NetworthLevels, "go_on"),
            () => Close().Forget(), 260, name: "go on").PressOnEnter();
        lightBoxButton.Object.PinAt(new(0.5f, 0), new(260, Theme.ButtonHeight), new(0, Theme.SpacingL))
            .Add<BackButtonUI>(back => back.button = lightBoxButton.button);
    }

    void Prepare(long networth)
    {
        networthMarkerValue.Content = $"{networth:N0}";
        foreach (var (index, hill) in moneyMountain.Index())
            hill.Rect!.AnchoredPosition = hills[index].Position - new Vector2(0, 260);
        balloon.Rect!.AnchoredPosition = balloonBelow;
        rewardBox.Object.PinAt(new(0.5f, 0), new(190), boxAbove);
        rewardBox.Object.LocalScale = new(0.2f);
        rewardBox.Object.SetActive(false);
        rewardCheck.SetActive(false);
        result.SetActive(false);
        lightBoxButton.Object.SetActive(false);
    }
}
