namespace Vantor.Theatre;

partial class FakeMediationCanvas
{
    /// <summary>The drawing order: above everything else, including loading screens.</summary>
    const int Order = CanvasSortOrder.LoadingOverlays + 6;

    const float Width = 1016, Height = 640, StageWidth = 880, StageHeight = 440, FigureSize = 330, FigureX = 242, ThingSize = 170, HouseSize = 290;

    /// <summary>The fraction of a curtain that stays visible while it is open.</summary>
    const float OpenCurtainWidth = 0.19f;

    /// <summary>The vertical position of figures below the stage, where they are invisible.</summary>
    const float HiddenPosition = -FigureSize - 60;

    static readonly BoxStyle
        cardboard = new()
        {
            Fill = Colour.FromHex("E8B04F"),
            FillBelow = Colour.FromHex("C9822F"),
            Radius = 30,
            Edge = 10,
            EdgeColour = Colour.FromHex("8A5220"),
            Shadow = 40,
            ShadowDrop = 14,
        },
        pillar = new()
        {
            Fill = Colour.FromHex("FFF3D6"),
            FillBelow = Colour.FromHex("E9C98A"),
            Radius = 8,
            Border = 3,
            BorderColour = Colour.FromHex("8A5220"),
        },
        groove = new() { Fill = Colour.FromHex("C9985466"), Radius = 4 },
        rim = new() { Fill = Colour.FromHex("7A3B1E"), Radius = 14 },
        cloth = new() { Fill = Colour.FromHex("D8392F"), FillBelow = Colour.FromHex("A5221F") },
        fold = new() { Fill = Colour.FromHex("8E1A1A55"), FillBelow = Colour.FromHex("6E101033") },
        scallop = new()
        {
            Fill = Colour.FromHex("E5493B"),
            FillBelow = Colour.FromHex("B92A25"),
            Radius = 60,
            RoundBottomOnly = true,
            Shadow = 8,
            ShadowDrop = 3,
        },
        sign = new()
        {
            Fill = Colour.FromHex("FFF3D6"),
            FillBelow = Colour.FromHex("F3DDA9"),
            Radius = 18,
            Border = 4,
            BorderColour = Colour.FromHex("8A5220"),
            Shadow = 8,
            ShadowDrop = 3,
        },
        stick = new() { Fill = Colour.FromHex("B98550"), FillBelow = Colour.FromHex("8C6239"), Radius = 4 },
        lightOn = new()
        {
            Fill = Colour.FromHex("FFF2B0"),
            FillBelow = Colour.FromHex("FFC93C"),
            Radius = 40,
            Border = 3,
            BorderColour = Colour.FromHex("7A3B1E"),
            Shadow = 14,
            ShadowColour = Colour.FromHex("FFE27AB0"),
        },
        lightOut = new()
        {
            Fill = Colour.FromHex("6B4A36"),
            FillBelow = Colour.FromHex("523525"),
            Radius = 40,
            Border = 3,
            BorderColour = Colour.FromHex("7A3B1E"),
        },
        round = new() { Radius = 90 },
        shoulders = new() { Radius = 50, RoundTopOnly = true };

    /// <summary>The colours of the spectators: hair, skin and clothes. They are dark, because the spectators sit in a dark hall.</summary>
    static readonly (string Hair, string Skin, string Clothes)[] audience =
        [("4A2F2A", "A87558", "2F6A70"), ("8D8FA6", "B98A6E", "7A3F52"), ("5A3D7A", "5A3D7A", "A85F78"),
            ("A87A35", "B98A6E", "3F5A8C"), ("26242E", "6E4A3A", "A8812F"), ("8A3F2A", "B98A6E", "4A7A52")];

    static readonly TextStyle lineStyle = Theme.Heading with { Size = 22, MinSize = 14, Align = TextAlign.Centre };

    /// <param name="isFree">True for an ad between screens, which has no reward and can be closed at any time.</param>
    public static FakeMediationCanvas Open(TheatrePlay play, bool isFree)
    {
        var root = Canvas.Create("theatre", Order).Object;
        root.KeepAcrossScenes();
        return root.Add<FakeMediationCanvas>(theatre =>
        {
            (theatre.play, theatre.isFree) = (play, isFree);
            var background = root.Child("dark").FillParent();
            background.Add<BoxGraphic>(static shape => shape.Style = Theme.Night);
            var closeArea = OutsideTapCloser.AddTo(background, theatre.Leave);
            background.Add<BackButtonUI>(back => back.button = closeArea);
            theatre.window = root.Child("window").FillParent();
            theatre.window.Add<CanvasGroup>();
            var hall = theatre.window.Child("hall").PinAt(new(0.5f, 0), Canvas.ReferenceSize);
            hall.LocalScale = new(MathF.Min(root.Rect!.Size.Y / Canvas.ReferenceSize.Y, Canvas.ReferenceSize.X / (Width + 3 * Theme.SpacingXL)));
            theatre.Build(hall.Child("theatre").PinAt(new(0.5f), new(Width, Height), new(0, 14)));
            theatre.spectators = [.. Enumerable.Range(0, 6).Select(seat => BuildSpectator(hall, seat))];
            theatre.leavePopup = theatre.Question(root.Child("question").FillParent());
            theatre.window.LocalScale = new(0.8f);
            theatre.window.TweenScale(Vector3.One, 0.35f, Ease.BackOut, unscaled: true);
        });
    }

    void Build(SceneObject theatre)
    {
        theatre.Add<BoxGraphic>(static shape => shape.Style = cardboard);
        var opening = theatre.Child("opening").PinAt(new(0.5f, 1), new(StageWidth + 16, StageHeight + 16), new(0, -48));
        opening.AddBackground(rim);
        var stage = opening.Child("stage").PinAt(new(0.5f), new(StageWidth, StageHeight));
        stage.Add<Mask>();
        BuildBackground(stage);
        left = BuildFigure(stage, play.Left, -FigureX);
        right = BuildFigure(stage, play.Right, FigureX);
        playObject = BuildFigure(stage, play.ObjectName, ThingSize);
        leftCurtain = BuildCurtain(stage, 0);
        rightCurtain = BuildCurtain(stage, 1);

        foreach (var side in (ReadOnlySpan<int>)[0, 1])
            BuildPillar(theatre, side);
        for (var number = 0; number < 10; number++)
            theatre.Child("valance").PinAt(new(0, 1), new(StageWidth / 10 + 2, 46), new((Width - StageWidth) / 2 + number * StageWidth / 10 - 1, -46))
                .AddBackground(scallop);
        var signPanel = theatre.Child("sign").PinAt(new(0.5f, 1), new(isFree ? 440 : 330, 54), new(0, 18));
        signPanel.AddBackground(sign);
        signPanel.Text(new LocalizedText(Texts.Theatre, isFree ? "interval" : "name"), Theme.Heading with { Align = TextAlign.Centre, Wraps = false }).Object
            .FillParent(Theme.SpacingXS);

        var lightRow = theatre.Row(null, 50, name: "footlights").PinAt(new(0.5f, 0), new(10 * 28 + 9 * 50, 28), new(0, 98));
        lights = [.. Enumerable.Range(0, Lights).Select(_ => lightRow.Child("light").SetSize(28, 28).AddBackground(lightOn))];
        textPanel = theatre.Child("line").PinAt(new(0.5f, 0), new(StageWidth - 60, 66), new(0, 24));
        textPanel.AddBackground(sign);
        textPanel.Text(play.Text, lineStyle).Object.PinAt(new(0.5f), new(StageWidth - 60 - 2 * Theme.SpacingL, 66 - Theme.SpacingXS));
        textPanel.LocalScale = new(0, 1, 1);

        // an ad with a reward has a text button, because a cross would look as if the player lost the reward
        closeButton = isFree ? theatre.CloseButton(Leave).Object.PinAt(new(1), new(54, 56), new(14, 14))
            : theatre.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Theatre, "take"), Leave, name: "take").PressOnEnter().Object
                .PinAt(new(1), new(230, 58), new(14, 16));
        closeButton.SetActive(isFree);
    }

    /// <summary>Creates a pillar beside the stage.</summary>
    static void BuildPillar(SceneObject theatre, int side)
    {
        var inwards = side == 0 ? 1 : -1;
        var shaft = theatre.Child("pillar").PinAt(new(side, 1), new(40, StageHeight), new(14 * inwards, -56));
        shaft.AddBackground(pillar);
        for (var number = -1; number <= 1; number++)
            shaft.Child("groove").PinAt(new(0.5f), new(4, StageHeight - 60), new(number * 9, 0)).AddBackground(groove);
        foreach (var end in (ReadOnlySpan<int>)[0, 1])
            shaft.Child("end").PinAt(new(0.5f, end), new(54, 24)).AddBackground(pillar);
    }

    void BuildBackground(SceneObject stage)
    {
        var scene = play.Scene;
        stage.Child("sky").FillParent().AddBackground(new() { Fill = Colour.FromHex(scene.Sky), FillBelow = Colour.FromHex(scene.Horizon) });
        foreach (var (x, size) in (ReadOnlySpan<(float, float)>)[(-290, 460), (250, 560), (10, 380)])
            stage.Child("hill").PinAt(new(0.5f, 0), new(size, size), new(x, 80 - size * 0.72f))
                .AddBackground(new() { Fill = Colour.FromHex(scene.Hill), FillBelow = Colour.FromHex(scene.Ground), Radius = 400 });
        stage.Child("ground").PinAt(new(0.5f, 0), new(StageWidth, 96))
            .AddBackground(new() { Fill = Colour.FromHex(scene.Ground), FillBelow = Colour.FromHex(scene.Hill) });
        stage.Picture(Icons.Portrait(play.BuildingName), HouseSize).Object.PinAt(new(0.5f, 0), new(HouseSize), new(0, 74));
    }

    static SceneObject BuildFigure(SceneObject stage, CharacterType character, float x)
    {
        var figure = BuildStick(stage, FigureSize, x);
        figure.Person(character, size: FigureSize, framing: CharacterSize.FULL).Object.PinAt(new(0.5f), new(FigureSize * 0.68f, FigureSize), new(0, 16));
        return figure;
    }

    static SceneObject BuildFigure(SceneObject stage, string pictureName, float size)
    {
        var figure = BuildStick(stage, size, 0);
        figure.Picture(Icons.Portrait(pictureName), size).Object.PinAt(new(0.5f), new(size), new(0, 12));
        return figure;
    }

    /// <summary>Creates the stick of a puppet. The puppet starts below the stage, and turns around the lower end of its stick.</summary>
    static SceneObject BuildStick(SceneObject stage, float size, float x)
    {
        var figure = stage.Child("figure").PinAt(new(0.5f, 0), new(size), new(x, HiddenPosition));
        figure.Add<TextureLayer>();
        figure.Child("stick").PinAt(new(0.5f, 0), new(9, size * 0.8f), new(0, -30)).AddBackground(stick);
        return figure;
    }

    static SceneObject BuildCurtain(SceneObject stage, int side)
    {
        var curtain = stage.Child("curtain").PinAt(new(side, 0.5f), new(StageWidth / 2 + 2, StageHeight));
        curtain.Add<TextureLayer>();
        curtain.AddBackground(cloth);
        for (var number = 0; number < 7; number++)
            curtain.Child("fold").PinAt(new(0, 0.5f), new(22, StageHeight), new(18 + number * 58, 0)).AddBackground(fold);
        return curtain;
    }

    static SceneObject BuildSpectator(SceneObject hall, int seat)
    {
        var size = seat % 2 == 0 ? 92 : 80;
        var spectator = hall.Child("watcher").PinAt(new(0.5f, 0), new(size * 1.7f, size * 1.5f), new((seat - 2.5f) * 196, -size * 0.62f));
        spectator.Add<TextureLayer>();
        var (hair, skin, clothes) = audience[seat];
        spectator.Child("shoulders").PinAt(new(0.5f, 0), new(size * 1.7f, size * 0.8f)).AddBackground(shoulders with { Fill = Colour.FromHex(clothes) });
        foreach (var ear in (ReadOnlySpan<int>)[-1, 1])
            spectator.Child("ear").PinAt(new(0.5f, 1), new(size * 0.26f), new(ear * size * 0.48f, size * -0.46f))
                .AddBackground(round with { Fill = Colour.FromHex(skin) });
        spectator.Child("head").PinAt(new(0.5f, 1), new(size)).AddBackground(round with { Fill = Colour.FromHex(hair) });
        return spectator;
    }

    BaseTransition Question(SceneObject parent) => parent.Dialog(new(Texts.Theatre, "leave_title"), panel =>
    {
        panel.Message(new LocalizedText(Texts.Theatre, "leave_text"));
        panel.Row(row =>
        {
            row.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Theatre, "leave"), LeaveEarly, name: "leave");
            row.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Theatre, "stay"), () => ShowLeavePopup(false), name: "stay").PressOnEnter();
        }).Get<RowLayout>()!.DistributesSpace = true;
    }, close: () => ShowLeavePopup(false));
}
