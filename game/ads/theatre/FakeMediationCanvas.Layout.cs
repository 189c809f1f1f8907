namespace Vantor.Theatre;

partial class FakeMediationCanvas
{
    /// <summary>The drawing order: above the game's pages and loading screens, but below error messages.</summary>
    const int DrawingOrder = CanvasSortOrder.LoadingOverlays + 6;

    const float TheatreWidth = 1016, TheatreHeight = 640, StageWidth = 880, StageHeight = 440,
        FigureSize = 330, FigureX = 242, ObjectSize = 170, BuildingSize = 290;

    /// <summary>The fraction of a curtain's width that stays visible while the curtain is open.</summary>
    const float OpenCurtainWidth = 0.19f;

    /// <summary>The vertical position of a figure that is hidden below the stage.</summary>
    const float HiddenPosition = -FigureSize - 60;

    static readonly BoxStyle
        theatreStyle = new()
        {
            FillColour = Colour.FromHex("E8B04F"),
            GradientBottomColour = Colour.FromHex("C9822F"),
            CornerRadius = 30,
            EdgeHeight = 10,
            EdgeColour = Colour.FromHex("8A5220"),
            ShadowWidth = 40,
            ShadowOffset = 14,
        },
        pillarStyle = new()
        {
            FillColour = Colour.FromHex("FFF3D6"),
            GradientBottomColour = Colour.FromHex("E9C98A"),
            CornerRadius = 8,
            BorderWidth = 3,
            BorderColour = Colour.FromHex("8A5220"),
        },
        pillarGrooveStyle = new() { FillColour = Colour.FromHex("C9985466"), CornerRadius = 4 },
        stageRimStyle = new() { FillColour = Colour.FromHex("7A3B1E"), CornerRadius = 14 },
        curtainStyle = new() { FillColour = Colour.FromHex("D8392F"), GradientBottomColour = Colour.FromHex("A5221F") },
        curtainFoldStyle = new() { FillColour = Colour.FromHex("8E1A1A55"), GradientBottomColour = Colour.FromHex("6E101033") },
        valanceStyle = new()
        {
            FillColour = Colour.FromHex("E5493B"),
            GradientBottomColour = Colour.FromHex("B92A25"),
            CornerRadius = 60,
            RoundsBottomOnly = true,
            ShadowWidth = 8,
            ShadowOffset = 3,
        },
        signStyle = new()
        {
            FillColour = Colour.FromHex("FFF3D6"),
            GradientBottomColour = Colour.FromHex("F3DDA9"),
            CornerRadius = 18,
            BorderWidth = 4,
            BorderColour = Colour.FromHex("8A5220"),
            ShadowWidth = 8,
            ShadowOffset = 3,
        },
        stickStyle = new() { FillColour = Colour.FromHex("B98550"), GradientBottomColour = Colour.FromHex("8C6239"), CornerRadius = 4 },
        lightOnStyle = new()
        {
            FillColour = Colour.FromHex("FFF2B0"),
            GradientBottomColour = Colour.FromHex("FFC93C"),
            CornerRadius = 40,
            BorderWidth = 3,
            BorderColour = Colour.FromHex("7A3B1E"),
            ShadowWidth = 14,
            ShadowColour = Colour.FromHex("FFE27AB0"),
        },
        lightOffStyle = new()
        {
            FillColour = Colour.FromHex("6B4A36"),
            GradientBottomColour = Colour.FromHex("523525"),
            CornerRadius = 40,
            BorderWidth = 3,
            BorderColour = Colour.FromHex("7A3B1E"),
        },
        headStyle = new() { CornerRadius = 90 },
        shouldersStyle = new() { CornerRadius = 50, RoundsTopOnly = true };

    /// <summary>The colours of the spectators: hair, skin and clothes. They are dark, because the spectators sit in a dark hall.</summary>
    static readonly (string Hair, string Skin, string Clothes)[] spectatorColours =
        [("4A2F2A", "A87558", "2F6A70"), ("8D8FA6", "B98A6E", "7A3F52"), ("5A3D7A", "5A3D7A", "A85F78"),
            ("A87A35", "B98A6E", "3F5A8C"), ("26242E", "6E4A3A", "A8812F"), ("8A3F2A", "B98A6E", "4A7A52")];

    static readonly TextStyle playTextStyle = Theme.Heading with { FontSize = 22, MinFontSize = 14, Align = TextAlign.Centre };

    /// <param name="isFree">True for an ad between screens, which has no reward and can be closed at any time.</param>
    public static FakeMediationCanvas OpenTheatre(PuppetPlay play, bool isFree)
    {
        var root = Canvas.Create("theatre", DrawingOrder).Object;
        root.KeepAcrossScenes();
        return root.Add<FakeMediationCanvas>(theatre =>
        {
            theatre.currentPlay = play;
            theatre.isFree = isFree;
            var background = root.AddChild("dark").FillParent();
            background.Add<BoxGraphic>(static shape => shape.Style = Theme.NightBackground);
            var closeArea = OutsideTapCloser.AddTo(background, theatre.RequestClose);
            background.Add<BackButtonUI>(back => back.button = closeArea);
            theatre.window = root.AddChild("window").FillParent();
            theatre.window.Add<CanvasGroup>();
            var hall = theatre.window.AddChild("hall").PinAt(Anchor.Bottom, size: Canvas.ReferenceSize);
            hall.LocalScale = new(MathF.Min(root.Rect!.Size.Y / Canvas.ReferenceSize.Y, Canvas.ReferenceSize.X / (TheatreWidth + 3 * Theme.SpacingXL)));
            theatre.BuildTheatre(hall.AddChild("theatre").PinAt(Anchor.Centre, size: new(TheatreWidth, TheatreHeight), offset: new(0, 14)));
            theatre.spectators = [.. Enumerable.Range(0, 6).Select(seat => BuildSpectator(hall, seat))];
            theatre.leavePopup = theatre.AddLeavePopup(root.AddChild("question").FillParent());
            theatre.window.LocalScale = new(0.8f);
            theatre.window.TweenScale(Vector3.One, 0.35f, Ease.BackOut, unscaled: true);
        });
    }

    void BuildTheatre(SceneObject theatre)
    {
        theatre.Add<BoxGraphic>(static shape => shape.Style = theatreStyle);
        var opening = theatre.AddChild("opening").PinAt(Anchor.Top, size: new(StageWidth + 16, StageHeight + 16), offset: new(0, -48));
        opening.AddBackground(stageRimStyle);
        var stage = opening.AddChild("stage").PinAt(Anchor.Centre, size: new(StageWidth, StageHeight));
        stage.Add<ClipMask>();
        BuildBackground(stage);
        leftFigure = BuildFigure(stage, currentPlay.LeftCharacter, -FigureX);
        rightFigure = BuildFigure(stage, currentPlay.RightCharacter, FigureX);
        playObject = BuildFigure(stage, currentPlay.ObjectName, ObjectSize);
        leftCurtain = BuildCurtain(stage, 0);
        rightCurtain = BuildCurtain(stage, 1);

        foreach (var side in (ReadOnlySpan<int>)[0, 1])
            BuildPillar(theatre, side);
        for (var number = 0; number < 10; number++)
            theatre.AddChild("valance")
                .PinAt(Anchor.TopLeft, new(StageWidth / 10 + 2, 46), new((TheatreWidth - StageWidth) / 2 + number * StageWidth / 10 - 1, -46))
                .AddBackground(valanceStyle);
        var signPanel = theatre.AddChild("sign").PinAt(Anchor.Top, size: new(isFree ? 440 : 330, 54), offset: new(0, 18));
        signPanel.AddBackground(signStyle);
        signPanel.AddText(new LocalizedText(TextTables.TheatreTableName, isFree ? "interval" : "name"), Theme.Heading with
        {
            Align = TextAlign.Centre,
            Wraps = false,
        })
            .FillParent(Theme.SpacingXS);

        var lightRow = theatre.AddRow(spacing: 50, name: "footlights").PinAt(Anchor.Bottom, size: new(10 * 28 + 9 * 50, 28), offset: new(0, 98));
        lights = [.. Enumerable.Range(0, LightCount).Select(_ => lightRow.AddChild("light").SetSize(28, 28).AddBackground(lightOnStyle))];
        textPanel = theatre.AddChild("line").PinAt(Anchor.Bottom, size: new(StageWidth - 60, 66), offset: new(0, 24));
        textPanel.AddBackground(signStyle);
        textPanel.AddText(currentPlay.CaptionText, playTextStyle).PinAt(Anchor.Centre, size: new(StageWidth - 60 - 2 * Theme.SpacingL, 66 - Theme.SpacingXS));
        textPanel.LocalScale = new(0, 1, 1);

        // an ad with a reward has a text button, because a cross would look as if the player lost the reward
        closeButton = isFree ? theatre.AddCloseButton(RequestClose).Object.PinAt(Anchor.TopRight, size: new(54, 56), offset: new(14, 14))
            : theatre.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.TheatreTableName, "take"), RequestClose, name: "take")
                .PressOnEnterKey().Object
                .PinAt(Anchor.TopRight, size: new(230, 58), offset: new(14, 16));
        closeButton.SetActive(isFree);
    }

    /// <summary>Creates a pillar beside the stage.</summary>
    static void BuildPillar(SceneObject theatre, int side)
    {
        var inwards = side == 0 ? 1 : -1;
        var shaft = theatre.AddChild("pillar").PinAt(new(side, 1), size: new(40, StageHeight), offset: new(14 * inwards, -56));
        shaft.AddBackground(pillarStyle);
        for (var number = -1; number <= 1; number++)
            shaft.AddChild("groove").PinAt(Anchor.Centre, size: new(4, StageHeight - 60), offset: new(number * 9, 0)).AddBackground(pillarGrooveStyle);
        foreach (var end in (ReadOnlySpan<int>)[0, 1])
            shaft.AddChild("end").PinAt(new(0.5f, end), size: new(54, 24)).AddBackground(pillarStyle);
    }

    void BuildBackground(SceneObject stage)
    {
        var scene = currentPlay.BackgroundColours;
        stage.AddChild("sky").FillParent()
            .AddBackground(new() { FillColour = Colour.FromHex(scene.Sky), GradientBottomColour = Colour.FromHex(scene.Horizon) });
        foreach (var (x, size) in (ReadOnlySpan<(float, float)>)[(-290, 460), (250, 560), (10, 380)])
            stage.AddChild("hill").PinAt(Anchor.Bottom, size: new(size, size), offset: new(x, 80 - size * 0.72f))
                .AddBackground(new() { FillColour = Colour.FromHex(scene.Hill), GradientBottomColour = Colour.FromHex(scene.Ground), CornerRadius = 400 });
        stage.AddChild("ground").PinAt(Anchor.Bottom, size: new(StageWidth, 96))
            .AddBackground(new() { FillColour = Colour.FromHex(scene.Ground), GradientBottomColour = Colour.FromHex(scene.Hill) });
        stage.AddPicture(Icons.GetPortrait(currentPlay.BackgroundBuildingName), BuildingSize).PinAt(Anchor.Bottom, size: new(BuildingSize), offset: new(0, 74));
    }

    static SceneObject BuildFigure(SceneObject stage, CharacterType character, float x)
    {
        var figure = AddStick(stage, FigureSize, x);
        figure.AddCharacter(character, size: FigureSize, framing: CharacterSize.FULL).PinAt(Anchor.Centre, new(FigureSize * 0.68f, FigureSize), new(0, 16));
        return figure;
    }

    static SceneObject BuildFigure(SceneObject stage, string pictureName, float size)
    {
        var figure = AddStick(stage, size, 0);
        figure.AddPicture(Icons.GetPortrait(pictureName), size).PinAt(Anchor.Centre, size: new(size), offset: new(0, 12));
        return figure;
    }

    /// <summary>Creates the stick of a puppet. The puppet starts below the stage, and turns around the lower end of its stick.</summary>
    static SceneObject AddStick(SceneObject stage, float size, float x)
    {
        var figure = stage.AddChild("figure").PinAt(Anchor.Bottom, size: new(size), offset: new(x, HiddenPosition));
        figure.Add<CachedUiLayer>();
        figure.AddChild("stick").PinAt(Anchor.Bottom, size: new(9, size * 0.8f), offset: new(0, -30)).AddBackground(stickStyle);
        return figure;
    }

    static SceneObject BuildCurtain(SceneObject stage, int side)
    {
        var curtain = stage.AddChild("curtain").PinAt(new(side, 0.5f), size: new(StageWidth / 2 + 2, StageHeight));
        curtain.Add<CachedUiLayer>();
        curtain.AddBackground(curtainStyle);
        for (var number = 0; number < 7; number++)
            curtain.AddChild("fold").PinAt(Anchor.Left, size: new(22, StageHeight), offset: new(18 + number * 58, 0)).AddBackground(curtainFoldStyle);
        return curtain;
    }

    static SceneObject BuildSpectator(SceneObject hall, int seat)
    {
        var size = seat % 2 == 0 ? 92 : 80;
        var spectator = hall.AddChild("watcher").PinAt(Anchor.Bottom, size: new(size * 1.7f, size * 1.5f), offset: new((seat - 2.5f) * 196, -size * 0.62f));
        spectator.Add<CachedUiLayer>();
        var (hair, skin, clothes) = spectatorColours[seat];
        spectator.AddChild("shoulders").PinAt(Anchor.Bottom, size: new(size * 1.7f, size * 0.8f))
            .AddBackground(shouldersStyle with { FillColour = Colour.FromHex(clothes) });
        foreach (var ear in (ReadOnlySpan<int>)[-1, 1])
            spectator.AddChild("ear").PinAt(Anchor.Top, size: new(size * 0.26f), offset: new(ear * size * 0.48f, size * -0.46f))
                .AddBackground(headStyle with { FillColour = Colour.FromHex(skin) });
        spectator.AddChild("head").PinAt(Anchor.Top, size: new(size)).AddBackground(headStyle with { FillColour = Colour.FromHex(hair) });
        return spectator;
    }

    BaseTransition AddLeavePopup(SceneObject parent) => parent.AddDialog(new(TextTables.TheatreTableName, "leave_title"), panel =>
    {
        panel.AddPopupMessage(new LocalizedText(TextTables.TheatreTableName, "leave_text"));
        panel.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.TheatreTableName, "leave"), CloseWithoutReward, name: "leave");
            row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.TheatreTableName, "stay"),
                () => ShowLeavePopup(false), name: "stay").PressOnEnterKey();
        }).ShareWidthAmongChildren();
    }, close: () => ShowLeavePopup(false));
}
