namespace Vantor.NetworthViews;

partial class NetworthLevelUpFX
{
    const float BoxSize = 190;

    /// <summary>The size of the mystery box when it opens, compared with its normal size.</summary>
    const float BoxScaleWhileOpening = 1.59f;

    /// <summary>The distance of the two signs from the left and right edges of the screen.</summary>
    const float SignDistanceFromEdge = 60;

    static readonly Vector2 balloonStart = new(0, 150), balloonEnd = new(0, 296), boxStart = new(0, 286), boxEnd = new(0, 56),
        boxWhileOpening = new(0, 213);

    /// <summary>The hills of coins. The first ones are behind the mystery box, and the others in front of it.</summary>
    static readonly (Vector2 Position, float Size)[] hillLayouts = [(new(-420, -150), 460), (new(430, -160), 500), (new(-110, -170), 400), (new(122, -166), 390)];
    const int HillsBehindBox = 2;

    static readonly BoxStyle skyStyle = new() { FillColour = Colour.FromHex("2B2F6B"), GradientBottomColour = Colour.FromHex("F08A5C") };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("net worth level").FillParent();
        var window = root.AddChild("window").FillParent();
        window.AddChild("sky").FillParent().Add<BoxGraphic>(static shape => shape.Style = skyStyle);
        window.AddLightRays(Colour.FromHex("FFD9A0"));
        var fade = window.AddFadeInAndOut(secondsPerFade: 0.3f);
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        root.Add<NetworthLevelUpFX>(view =>
        {
            view.BuildScene(window);
            page.onEnterPage.Add(view.OnEnterPage);
            page.onExitPage.Add(view.StopAllRoutines);
        });
        return page;
    }

    /// <summary>Adds everything that the page shows, from the back to the front. ResetScene places the animated parts each time the page opens.</summary>
    void BuildScene(SceneObject window)
    {
        var layoutsBehindBox = hillLayouts[..HillsBehindBox];
        var layoutsBeforeBox = hillLayouts[HillsBehindBox..];
        var hillsBehindBox = Array.ConvertAll(layoutsBehindBox, hill => AddHill(window, hill.Size));
        BuildBalloon(window);
        rewardBox = window.AddEmptyPicture(BoxSize);
        rewardCheck = rewardBox.Object.AddIcon("check_circle", 60).Object.PinAt(Anchor.TopRight, size: new(60));
        var hillsBeforeBox = Array.ConvertAll(layoutsBeforeBox, hill => AddHill(window, hill.Size));
        coinHills = [.. hillsBehindBox, .. hillsBeforeBox];

        // these objects appear after the animation
        var levelSign = BuildLevelSign(window);
        nextBoxArea = window.AddChild("next level").FillParent();
        var nextBoxSign = BuildNextBoxSign(nextBoxArea);
        BuildGoOnButton(window);
        resultParts = [levelSign.AddScaleAndFadeTransition(), nextBoxSign.AddScaleAndFadeTransition(), GoOnButton.Object.AddScaleAndFadeTransition()];
    }

    /// <summary>Adds the button that closes the page.</summary>
    void BuildGoOnButton(SceneObject window)
    {
        const float width = 260;
        var text = new LocalizedText(TextTables.NetworthLevels, "go_on");
        GoOnButton = window.AddActionButton(ButtonStyle.Accent, text, () => FlyAwayAndClose().Forget(), width, name: "go on");
        GoOnButton.PressOnEnterKey().PressOnBackKey();

        // the mystery box stands in the middle
        GoOnButton.PinAt(Anchor.BottomRight, size: new(width, Theme.ButtonHeight), offset: new(-SignDistanceFromEdge, Theme.SpacingL));
    }

    static SceneObject AddHill(SceneObject window, float size) =>
        window.AddPicture(Icons.GetModelPicture("coin_hill"), size).Object.PinAt(Anchor.Bottom, size: new(size));

    /// <summary>Adds the balloon, with the player's net worth on a plate.</summary>
    void BuildBalloon(SceneObject window)
    {
        const float balloonSize = 330, iconSize = 34, iconMargin = 8;
        balloon = window.AddPicture(Icons.GetModelPicture("balloon"), balloonSize).Object.PinAt(Anchor.Bottom, size: new(balloonSize));
        var plate = balloon.AddChild("sum").PinAt(Anchor.Centre, size: new(196, 46), offset: new(0, 46));
        plate.AddBackground(Theme.Pill);
        plate.AddIcon("net_worth", iconSize).PinAt(Anchor.Left, size: new(iconSize), offset: new(iconMargin, 0));

        // the text fills the plate at the right of the icon
        const float textX = iconMargin + iconSize + 2;
        BalloonNetworthText = plate.AddEmptyText(Theme.TextOnGlass with { FontSize = 22 });
        BalloonNetworthText.FillParent(margin: 6);
        BalloonNetworthText.Rect.OffsetMin = new(textX, 4);
    }

    /// <summary>Adds the sign with the picture and the name of the new level.</summary>
    SceneObject BuildLevelSign(SceneObject parent)
    {
        var sign = parent.AddChild("sign").PinAt(Anchor.Left, size: new(330, 300), offset: new(SignDistanceFromEdge, 0));
        sign.AddBackground(Theme.Panel);

        const float pictureSize = 150, pictureTop = 20;
        levelPicture = sign.AddEmptyPicture(pictureSize);
        levelPicture.PinAt(Anchor.Top, size: new(pictureSize), offset: new(0, -pictureTop));

        const float nameWidth = 290, nameHeight = 70, nameY = 34;
        LevelNameText = sign.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre, MinFontSize = 13 });
        LevelNameText.PinAt(Anchor.Bottom, size: new(nameWidth, nameHeight), offset: new(0, nameY));
        return sign;
    }

    /// <summary>Adds the sign with the mystery box of the next level, and the net worth that this level requires.</summary>
    SceneObject BuildNextBoxSign(SceneObject parent)
    {
        var sign = parent.AddChild("next").PinAt(Anchor.Right, size: new(250, 220), offset: new(-SignDistanceFromEdge, 0));
        sign.AddBackground(Theme.Panel);

        const float titleWidth = 220, titleHeight = 24, titleTop = 16;
        var title = sign.AddText(new LocalizedText(TextTables.NetworthLevels, "next_box"), Theme.Label with { Align = TextAlign.Centre });
        title.PinAt(Anchor.Top, size: new(titleWidth, titleHeight), offset: new(0, -titleTop));

        const float boxSize = 104;
        nextBox = sign.AddEmptyPicture(boxSize);
        nextBox.PinAt(Anchor.Centre, size: new(boxSize), offset: new(0, 6));
        BuildNextNetworth(sign);
        return sign;
    }

    /// <summary>Adds the required net worth below the box, with an icon at its left.</summary>
    void BuildNextNetworth(SceneObject sign)
    {
        // the positions of the centres, relative to the middle of the sign
        const float iconX = -58, textX = 30;
        const float iconSize = 28, textWidth = 130, distanceFromBottom = 24;
        sign.AddIcon("net_worth", iconSize).PinAt(Anchor.Bottom, size: new(iconSize), offset: new(iconX, distanceFromBottom));
        NextNetworthText = sign.AddEmptyText(Theme.Number with { FontSize = 20, Align = TextAlign.Left });
        NextNetworthText.PinAt(Anchor.Bottom, size: new(textWidth, iconSize), offset: new(textX, distanceFromBottom));
    }

    /// <summary>Moves all objects to where they are before the animation. Hides those that appear later.</summary>
    /// <param name="networth">The net worth on the balloon.</param>
    void ResetScene(long networth)
    {
        BalloonNetworthText.Content = $"{networth:N0}";
        balloon.Rect!.AnchoredPosition = balloonStart;

        // the hills rise to their final positions during the animation
        var wayUp = new Vector2(0, 260);
        for (var index = 0; index < coinHills.Length; index++)
            coinHills[index].Rect!.AnchoredPosition = hillLayouts[index].Position - wayUp;

        // the box is small at first, and grows while it comes down from the balloon
        rewardBox.PinAt(Anchor.Bottom, size: new(BoxSize), offset: boxStart);
        rewardBox.Object.LocalScale = new(0.2f);
        rewardBox.Object.SetActive(false);

        rewardCheck.SetActive(false);
        foreach (var part in resultParts)
            part.SetState(doEnable: false);
        GoOnButton.SetEnabled(true);
    }
}
