namespace Vantor.NetworthViews;

partial class NetworthLevelUpFX
{
    static readonly Vector2 balloonStart = new(0, 150), balloonEnd = new(0, 330), boxStart = new(0, 270), boxEnd = new(0, 96);

    static readonly (Vector2 Position, float Size)[] hillLayouts = [(new(-420, -70), 420), (new(430, -90), 460), (new(-150, -130), 340), (new(190, -120), 320)];

    static readonly BoxStyle skyStyle = new() { FillColour = Colour.FromHex("2B2F6B"), GradientBottomColour = Colour.FromHex("F08A5C") };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("net worth level").FillParent();
        var window = root.AddChild("window").FillParent();
        window.AddChild("sky").FillParent().Add<BoxGraphic>(static shape => shape.Style = skyStyle);
        window.AddLightRays(Colour.FromHex("FFD9A0"));
        var fade = window.AddFadeInAndOut(0.3f);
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
        coinHills = Array.ConvertAll(hillLayouts, hill => AddHill(window, hill.Size));
        BuildBalloon(window);
        rewardBox = window.AddEmptyPicture(190);
        rewardCheck = rewardBox.Object.AddIcon("check_circle", 60).Object.PinAt(Anchor.BottomRight, size: new(60));

        resultPanels = window.AddChild("result").FillParent();
        BuildLevelSign(resultPanels);
        BuildNextBoxSign(resultPanels);
        BuildGoOnButton(window);
    }

    void BuildGoOnButton(SceneObject window)
    {
        const float width = 260;
        var text = new LocalizedText(TextTables.NetworthLevels, "go_on");
        var goOnButton = window.AddActionButton(ButtonStyle.Accent, text, () => Close().Forget(), width, name: "go on");
        goOnButton.PressOnEnterKey().PressOnBackKey();
        goOnButton.PinAt(Anchor.Bottom, size: new(width, Theme.ButtonHeight), offset: new(0, Theme.SpacingL));
        lightBoxButton = goOnButton;
    }

    void SetGoOnButtonVisible(bool isVisible) => lightBoxButton.Object.SetActive(isVisible);

    static SceneObject AddHill(SceneObject window, float size) =>
        window.AddPicture(Icons.GetPortrait("coin_hill"), size).Object.PinAt(Anchor.Bottom, size: new(size));

    /// <summary>Adds the balloon, with the player's net worth on a plate.</summary>
    void BuildBalloon(SceneObject window)
    {
        balloon = window.AddPicture(Icons.GetPortrait("balloon"), 330).Object.PinAt(Anchor.Bottom, size: new(330));
        var plate = balloon.AddChild("sum").PinAt(Anchor.Centre, size: new(196, 46), offset: new(0, 46));
        plate.AddBackground(Theme.Pill);

        plate.AddIcon("net_worth", 34).PinAt(Anchor.Left, size: new(34), offset: new(8, 0));
        networthMarkerValue = plate.AddEmptyText(Theme.TextOnGlass with { FontSize = 22 });
        networthMarkerValue.FillParent(6);
        networthMarkerValue.Rect.OffsetMin = new(44, 4);
    }

    /// <summary>Adds the sign with the picture and the name of the new level.</summary>
    void BuildLevelSign(SceneObject parent)
    {
        var sign = parent.AddChild("sign").PinAt(Anchor.Left, size: new(330, 300), offset: new(60, 0));
        sign.AddBackground(Theme.Panel);
        levelPicture = sign.AddEmptyPicture(150);
        levelPicture.PinAt(Anchor.Top, size: new(150), offset: new(0, -20));

        networthTierText = sign.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre, MinFontSize = 13 });
        networthTierText.PinAt(Anchor.Bottom, size: new(290, 70), offset: new(0, 34));
    }

    /// <summary>Adds the sign with the mystery box of the next level, and the net worth that this level requires.</summary>
    void BuildNextBoxSign(SceneObject parent)
    {
        var sign = parent.AddChild("next").PinAt(Anchor.Right, size: new(250, 220), offset: new(-60, 0));
        sign.AddBackground(Theme.Panel);
        sign.AddText(new LocalizedText(TextTables.NetworthLevels, "next_box"), Theme.Label with { Align = TextAlign.Centre })
            .PinAt(Anchor.Top, size: new(220, 24), offset: new(0, -16));

        nextBox = sign.AddEmptyPicture(104);
        nextBox.PinAt(Anchor.Centre, size: new(104), offset: new(0, 6));

        sign.AddIcon("net_worth", 28).PinAt(Anchor.Bottom, size: new(28), offset: new(-58, 24));
        nextRewardNetworthValue = sign.AddEmptyText(Theme.Number with { FontSize = 20, Align = TextAlign.Left });
        nextRewardNetworthValue.PinAt(Anchor.Bottom, size: new(130, 28), offset: new(30, 24));
    }

    /// <summary>Moves all objects to where they are before the animation.</summary>
    void ResetScene(long networth)
    {
        networthMarkerValue.Content = $"{networth:N0}";

        // the hills come up from below the screen
        for (var index = 0; index < coinHills.Length; index++)
            coinHills[index].Rect!.AnchoredPosition = hillLayouts[index].Position - new Vector2(0, 260);

        balloon.Rect!.AnchoredPosition = balloonStart;
        rewardBox.PinAt(Anchor.Bottom, size: new(190), offset: boxStart);
        rewardBox.Object.LocalScale = new(0.2f);
        rewardBox.Object.SetActive(false);

        rewardCheck.SetActive(false);
        resultPanels.SetActive(false);
        SetGoOnButtonVisible(false);
    }
}
