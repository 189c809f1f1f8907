namespace Vantor.Theatre;

partial class FakeMediationCanvas
{
    /// <summary>The drawing order: above the game's pages and loading screens, but below error messages.</summary>
    const int DrawingOrder = CanvasSortOrder.LoadingOverlays + 6;

    const float TheatreWidth = 1016, TheatreHeight = 640, StageWidth = 880, StageHeight = 440,
        FigureSize = 330, FigureX = 242, ObjectSize = 170, BuildingSize = 290;

    /// <summary>The position of the stage's upper edge, measured upwards from the upper edge of the theatre.</summary>
    const float StageTopY = -56;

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

    /// <summary>Shows an ad over the whole screen.</summary>
    /// <param name="isFree">True for an ad between screens, which has no reward and can be closed at any time.</param>
    public static FakeMediationCanvas OpenTheatre(PuppetPlay play, bool isFree)
    {
        var root = Canvas.Create("theatre", DrawingOrder).Object;
        root.KeepAcrossScenes();
        return root.Add<FakeMediationCanvas>(ad =>
        {
            ad.currentPlay = play;
            ad.hasReward = !isFree;
            ad.BuildDarkBackground(root);
            ad.BuildHall(root);
            ad.leavePopup = ad.AddLeavePopup(root.AddChild("question").FillParent());

            ad.Appear();
        });
    }

    /// <summary>Builds a dark background that covers the game. A tap on it closes the ad, as the back key does.</summary>
    void BuildDarkBackground(SceneObject root)
    {
        background = root.AddChild("dark").FillParent();
        background.Add<BoxGraphic>(static shape => shape.Style = Theme.NightBackground);
        var closeArea = OutsideTapCloser.AddTo(background, RequestClose);
        background.Add<BackButtonUI>(back => back.button = closeArea);
    }

    /// <summary>Builds the theatre, and a row of spectators in front of it.</summary>
    void BuildHall(SceneObject root)
    {
        window = root.AddChild("window").FillParent();
        window.Add<CanvasGroup>();
        hall = window.AddChild("hall").PinAt(Anchor.Bottom, size: Canvas.ReferenceSize);
        FitHallToScreen();

        var theatre = hall.AddChild("theatre").PinAt(Anchor.Centre, size: new(TheatreWidth, TheatreHeight), offset: new(0, 14));
        BuildTheatre(theatre);
        spectators = [.. Enumerable.Range(0, spectatorColours.Length).Select(seat => BuildSpectator(hall, seat))];
    }

    /// <summary>Fits the hall to the height of the screen, but leaves a margin on both sides of the theatre.</summary>
    void FitHallToScreen()
    {
        const float SideMargin = 48;
        var scaleForHeight = Rect.Size.Y / Canvas.ReferenceSize.Y;
        var scaleForWidth = Canvas.ReferenceSize.X / (TheatreWidth + 2 * SideMargin);
        hall.LocalScale = new(MathF.Min(scaleForHeight, scaleForWidth));
    }

    void BuildTheatre(SceneObject theatre)
    {
        theatre.Add<BoxGraphic>(static shape => shape.Style = theatreStyle);
        BuildStage(theatre);
        BuildPillar(theatre, isLeft: true);
        BuildPillar(theatre, isLeft: false);
        BuildValance(theatre);
        BuildSign(theatre);
        BuildLights(theatre);
        BuildTextPanel(theatre);
        BuildCloseButton(theatre);
    }

    /// <summary>Builds the stage with its puppets, behind a closed curtain.</summary>
    void BuildStage(SceneObject theatre)
    {
        const float RimWidth = 8;
        var rimSize = new Vector2(StageWidth + 2 * RimWidth, StageHeight + 2 * RimWidth);
        var rim = theatre.AddChild("opening").PinAt(Anchor.Top, size: rimSize, offset: new(0, StageTopY + RimWidth));
        rim.AddBackground(stageRimStyle);
        var stage = rim.AddChild("stage").PinAt(Anchor.Centre, size: new(StageWidth, StageHeight));
        stage.Add<ClipMask>();

        BuildBackground(stage);
        leftFigure = BuildCharacterPuppet(stage, currentPlay.LeftCharacter, -FigureX);
        rightFigure = BuildCharacterPuppet(stage, currentPlay.RightCharacter, FigureX);
        playObject = BuildObjectPuppet(stage, currentPlay.ObjectName, ObjectSize);
        leftCurtain = BuildCurtain(stage, isLeft: true);
        rightCurtain = BuildCurtain(stage, isLeft: false);
    }

    /// <summary>Builds a row of short red cloths that hang over the upper edge of the stage. Each cloth slightly overlaps the next one.</summary>
    static void BuildValance(SceneObject theatre)
    {
        const int ClothCount = 10;
        const float ClothDistance = StageWidth / ClothCount, Overlap = 2;
        const float FirstClothX = (TheatreWidth - StageWidth - Overlap) / 2;
        for (var index = 0; index < ClothCount; index++)
        {
            var x = FirstClothX + index * ClothDistance;
            var cloth = theatre.AddChild("valance").PinAt(Anchor.TopLeft, size: new(ClothDistance + Overlap, 46), offset: new(x, StageTopY + 10));
            cloth.AddBackground(valanceStyle);
        }
    }

    /// <summary>Builds the sign above the stage. It shows the theatre's name, or says that this is an ad between screens.</summary>
    void BuildSign(SceneObject theatre)
    {
        var (textKey, width) = hasReward ? ("name", 330) : ("interval", 440);
        var sign = theatre.AddChild("sign").PinAt(Anchor.Top, size: new(width, 54), offset: new(0, 18));
        sign.AddBackground(signStyle);
        var text = new LocalizedText(TextTables.TheatreTableName, textKey);
        sign.AddText(text, Theme.Heading with { Align = TextAlign.Centre, Wraps = false }).FillParent(Theme.SpacingXS);
    }

    /// <summary>Builds the lights below the stage, which count the seconds of the ad.</summary>
    void BuildLights(SceneObject theatre)
    {
        const float lightSize = 28, gap = 50;
        const float rowWidth = LightCount * lightSize + (LightCount - 1) * gap;
        var row = theatre.AddRow(spacing: gap, name: "footlights").PinAt(Anchor.Bottom, size: new(rowWidth, lightSize), offset: new(0, 98));
        lights = [.. Enumerable.Range(0, LightCount).Select(_ => row.AddChild("light").SetSize(lightSize, lightSize).AddBackground(lightOnStyle))];
    }

    /// <summary>Builds the panel with the play's text, below the lights.</summary>
    void BuildTextPanel(SceneObject theatre)
    {
        var panelSize = new Vector2(StageWidth - 60, 66);
        textPanel = theatre.AddChild("line").PinAt(Anchor.Bottom, size: panelSize, offset: new(0, 24));
        textPanel.AddBackground(signStyle);

        var textSize = new Vector2(panelSize.X - 2 * Theme.SpacingL, panelSize.Y - Theme.SpacingXS);
        textPanel.AddText(currentPlay.CaptionText, playTextStyle).PinAt(Anchor.Centre, textSize);

        // the panel has no width until the play unfolds it
        textPanel.LocalScale = new(0, 1, 1);
    }

    void BuildCloseButton(SceneObject theatre) => closeButton = hasReward
        ? BuildTakeRewardButton(theatre)
        : theatre.AddCloseButton(RequestClose).Object.PinAt(Anchor.TopRight, size: new(54, 56), offset: new(14, 14));

    /// <summary>Builds the button that closes the ad and takes the reward. It is hidden until all lights below the stage have gone out.</summary>
    SceneObject BuildTakeRewardButton(SceneObject theatre)
    {
        // the button has a text, because a cross would look as if the player lost the reward
        var text = new LocalizedText(TextTables.TheatreTableName, "take");
        var button = theatre.AddActionButton(ButtonStyle.Primary, text, RequestClose, name: "take").PressOnEnterKey().Object;
        button.PinAt(Anchor.TopRight, size: new(230, 58), offset: new(14, 16));
        button.SetActive(false);
        return button;
    }

    /// <summary>Builds a pillar beside the stage, with three grooves and a wider piece at each end.</summary>
    static void BuildPillar(SceneObject theatre, bool isLeft)
    {
        var (anchor, xFromEdge) = isLeft ? (Anchor.TopLeft, 14) : (Anchor.TopRight, -14);
        var shaft = theatre.AddChild("pillar").PinAt(anchor, size: new(40, StageHeight), offset: new(xFromEdge, StageTopY));
        shaft.AddBackground(pillarStyle);

        var grooveSize = new Vector2(4, StageHeight - 60);
        foreach (var xFromCentre in (ReadOnlySpan<int>)[-9, 0, 9])
            shaft.AddChild("groove").PinAt(Anchor.Centre, grooveSize, offset: new(xFromCentre, 0)).AddBackground(pillarGrooveStyle);

        shaft.AddChild("end").PinAt(Anchor.Bottom, size: new(54, 24)).AddBackground(pillarStyle);
        shaft.AddChild("end").PinAt(Anchor.Top, size: new(54, 24)).AddBackground(pillarStyle);
    }

    /// <summary>Builds the landscape behind the puppets, and the building that the play advertises.</summary>
    void BuildBackground(SceneObject stage)
    {
        var colours = currentPlay.BackgroundColours;
        var skyStyle = CreateGradientStyle(top: colours.Sky, bottom: colours.Horizon);
        var hillStyle = CreateGradientStyle(top: colours.Hill, bottom: colours.Ground) with { CornerRadius = 400 };
        var groundStyle = CreateGradientStyle(top: colours.Ground, bottom: colours.Hill);

        stage.AddChild("sky").FillParent().AddBackground(skyStyle);
        AddHill(stage, hillStyle, x: -290, diameter: 460);
        AddHill(stage, hillStyle, x: 250, diameter: 560);
        AddHill(stage, hillStyle, x: 10, diameter: 380);
        stage.AddChild("ground").PinAt(Anchor.Bottom, size: new(StageWidth, 96)).AddBackground(groundStyle);

        var building = stage.AddPicture(Icons.GetModelPicture(currentPlay.BackgroundBuildingName), BuildingSize);
        building.PinAt(Anchor.Bottom, size: new(BuildingSize), offset: new(0, 74));
    }

    static BoxStyle CreateGradientStyle(string top, string bottom) => new()
    {
        FillColour = Colour.FromHex(top),
        GradientBottomColour = Colour.FromHex(bottom),
    };

    /// <summary>Adds a hill. It is a large disc, of which only the upper part is visible.</summary>
    /// <param name="x">The distance from the middle of the stage.</param>
    static void AddHill(SceneObject stage, BoxStyle style, float x, float diameter)
    {
        const float GroundHeight = 80;
        var hiddenHeight = diameter * 0.72f;
        stage.AddChild("hill").PinAt(Anchor.Bottom, size: new(diameter, diameter), offset: new(x, GroundHeight - hiddenHeight)).AddBackground(style);
    }

    static SceneObject BuildCharacterPuppet(SceneObject stage, CharacterType character, float x)
    {
        var puppet = AddStick(stage, FigureSize, x);
        puppet.AddCharacter(character, size: FigureSize, framing: CharacterSize.FULL)
            .PinAt(Anchor.Centre, size: new(FigureSize * 0.68f, FigureSize), offset: new(0, 16));
        return puppet;
    }

    /// <summary>Builds a picture on a stick, in the middle of the stage.</summary>
    static SceneObject BuildObjectPuppet(SceneObject stage, string pictureName, float size)
    {
        var puppet = AddStick(stage, size, x: 0);
        puppet.AddPicture(Icons.GetModelPicture(pictureName), size).PinAt(Anchor.Centre, size: new(size), offset: new(0, 12));
        return puppet;
    }

    /// <summary>Creates the stick of a puppet. The puppet starts below the stage, and turns around the lower end of its stick.</summary>
    static SceneObject AddStick(SceneObject stage, float size, float x)
    {
        var figure = stage.AddChild("figure").PinAt(Anchor.Bottom, size: new(size), offset: new(x, HiddenPosition));
        figure.Add<CachedUiLayer>();
        figure.AddChild("stick").PinAt(Anchor.Bottom, size: new(9, size * 0.8f), offset: new(0, -30)).AddBackground(stickStyle);
        return figure;
    }

    /// <summary>Builds one half of the curtain. Both halves overlap a little in the middle of the stage.</summary>
    static SceneObject BuildCurtain(SceneObject stage, bool isLeft)
    {
        const float WidthBeyondMiddle = 2;
        var size = new Vector2(StageWidth / 2 + WidthBeyondMiddle, StageHeight);
        var curtain = stage.AddChild("curtain").PinAt(isLeft ? Anchor.Left : Anchor.Right, size);
        curtain.Add<CachedUiLayer>();
        curtain.AddBackground(curtainStyle);

        const int FoldCount = 7, FirstFoldX = 18, FoldDistance = 58;
        for (var fold = 0; fold < FoldCount; fold++)
        {
            var x = FirstFoldX + fold * FoldDistance;
            curtain.AddChild("fold").PinAt(Anchor.Left, size: new(22, StageHeight), offset: new(x, 0)).AddBackground(curtainFoldStyle);
        }

        return curtain;
    }

    /// <summary>Builds a spectator, seen from behind: shoulders, ears and hair.</summary>
    /// <param name="seat">The number of the seat, counted from the left. It also selects the colours.</param>
    static SceneObject BuildSpectator(SceneObject hall, int seat)
    {
        const float SeatDistance = 196;
        var middleSeat = (spectatorColours.Length - 1) / 2f;
        var xFromMiddle = (seat - middleSeat) * SeatDistance;

        // neighbours differ in size
        var headSize = seat % 2 == 0 ? 92 : 80;
        var bodySize = new Vector2(headSize * 1.7f, headSize * 1.5f);

        // the lower part of the spectator is below the edge of the screen
        var hiddenHeight = headSize * 0.62f;
        var spectator = hall.AddChild("watcher").PinAt(Anchor.Bottom, bodySize, offset: new(xFromMiddle, -hiddenHeight));
        spectator.Add<CachedUiLayer>();

        var (hair, skin, clothes) = spectatorColours[seat];
        var shoulders = spectator.AddChild("shoulders").PinAt(Anchor.Bottom, size: new(bodySize.X, headSize * 0.8f));
        shoulders.AddBackground(shouldersStyle with { FillColour = Colour.FromHex(clothes) });
        AddEars(spectator, headSize, Colour.FromHex(skin));
        var head = spectator.AddChild("head").PinAt(Anchor.Top, size: new(headSize));
        head.AddBackground(headStyle with { FillColour = Colour.FromHex(hair) });
        return spectator;
    }

    /// <summary>Adds an ear at each side of the head. The head is added later and covers half of them.</summary>
    static void AddEars(SceneObject spectator, int headSize, Colour skinColour)
    {
        var earSize = new Vector2(headSize * 0.26f);
        var xFromCentre = headSize * 0.48f;
        var yFromTop = headSize * -0.46f;
        foreach (var x in (ReadOnlySpan<float>)[-xFromCentre, xFromCentre])
            spectator.AddChild("ear").PinAt(Anchor.Top, earSize, offset: new(x, yFromTop)).AddBackground(headStyle with { FillColour = skinColour });
    }

    /// <summary>Adds the popup that asks whether the player really wants to leave without the reward.</summary>
    BaseTransition AddLeavePopup(SceneObject parent) =>
        parent.AddDialog(new(TextTables.TheatreTableName, "leave_title"), BuildLeaveQuestion, close: ContinuePlay);

    void BuildLeaveQuestion(SceneObject panel)
    {
        panel.AddPopupMessage(new LocalizedText(TextTables.TheatreTableName, "leave_text"));
        var buttonRow = panel.AddRow();
        buttonRow.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.TheatreTableName, "leave"), CloseWithoutReward, name: "leave");
        buttonRow.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.TheatreTableName, "stay"), ContinuePlay, name: "stay").PressOnEnterKey();
        buttonRow.ShareWidthAmongChildren();
    }
}
