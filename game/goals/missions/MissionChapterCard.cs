namespace Vantor.UI;

/// <summary>The postcard of one chapter of missions, on the page that shows all chapters.</summary>
public sealed class MissionChapterCard : Component
{
    const string LOCKED_TEXT_KEY = "unlock_condition";
    const float SwayAngle = 2.4f, SwaySpeed = 1.7f;

    UIMissionChapter chapterPostcard = null!;
    SceneObject postcardBack = null!;
    Text lockedText = null!;
    ButtonUI goButton = null!;
    MissionChapterState state = MissionChapterState.NONE;

    public MissionsChapterData chapterData { get; private set; } = null!;

    public void FillChapterCard(MissionsChapterData chapter, Action goToMissions)
    {
        chapterData = chapter;
        chapterPostcard.Fill(chapter);
        goButton.actionButton = goToMissions;
    }

    public void SetChapterState(MissionChapterState newState)
    {
        state = newState;
        var isLocked = state == MissionChapterState.LOCKED;
        chapterPostcard.SetColour(saturation: state == MissionChapterState.COMPLETED ? 1 : 0);

        // the postcard hangs straight, unless OnStep lets it swing
        chapterPostcard.Object.LocalEulerAngles = default;
        chapterPostcard.Object.SetActive(!isLocked);
        postcardBack.SetActive(isLocked);
        goButton.Object.SetActive(state == MissionChapterState.ONGOING);

        // says why the chapter is locked: either the player's level is too low, or the previous chapter isn't completed
        var isLevelTooLow = chapterData.minimumLevel > GameData.PlayerStatus.level;
        if (isLevelTooLow)
            lockedText.Localize(new(TextTables.Missions, LOCKED_TEXT_KEY), chapterData.minimumLevel);
        else
            lockedText.Localize(new(TextTables.Missions, "unlock_after"), chapterData.order - 1);
    }

    /// <summary>Lets the postcard of the current chapter swing.</summary>
    protected override void OnStep()
    {
        if (state == MissionChapterState.ONGOING)
            chapterPostcard.Object.LocalEulerAngles = new(0, 0, MathF.Sin(World.Time.AnimationSeconds * SwaySpeed) * SwayAngle);
    }

    public static MissionChapterCard Build(SceneObject parent, float width)
    {
        var size = MissionPostcardFactory.GetPostcardSize(width);

        // the texts about the chapter and the button are below the postcard
        var heightWithTexts = size.Y + 140;
        var root = parent.AddChild("chapter").SetSize(width, heightWithTexts);
        root.Rect!.SizeDelta = new(width, heightWithTexts);
        root.Add<CachedUiLayer>();
        return root.Add<MissionChapterCard>(view =>
        {
            view.BuildFront(root, size);
            view.BuildBack(root, size);
            AddPeg(view.chapterPostcard.Object);
            AddPeg(view.postcardBack);

            view.goButton = root.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "see_missions"), width: 200, height: 52);
            view.goButton.PinAt(Anchor.Bottom, size: new(210, 52), offset: new(0, 14));
        });
    }

    /// <summary>Builds the picture side of the postcard, and below it the number and the name of the chapter.</summary>
    void BuildFront(SceneObject root, Vector2 size)
    {
        var number = root.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
        number.PinAt(Anchor.Bottom, size: new(size.X, 22), offset: new(0, 108));
        var name = root.AddEmptyText(Theme.CreateTextOnColour(21, Theme.TealEdge) with { Wraps = false });
        name.PinAt(Anchor.Bottom, size: new(size.X, 30), offset: new(0, 78));

        // sets the pivot to the upper edge, around which the postcard swings
        chapterPostcard = root.AddMissionChapterPostcard(size.X, number, name);
        chapterPostcard.PinAt(Anchor.Top, size: size);
        chapterPostcard.Object.Rect!.Pivot = new(0.5f, 1);
        chapterPostcard.Object.Rect.AnchoredPosition = new(0, 0);
    }

    /// <summary>Builds the back of the postcard, which is shown while the chapter is locked.</summary>
    void BuildBack(SceneObject root, Vector2 size)
    {
        postcardBack = root.AddChild("back").PinAt(Anchor.Top, size: size);
        postcardBack.AddBackground(new() { FillColour = Colour.FromHex("EFE4CC"), GradientBottomColour = Colour.FromHex("E2D3B3"), CornerRadius = 6 });
        postcardBack.AddChild("stamp").PinAt(Anchor.TopRight, size: new(48, 58), offset: new(-14, -14))
            .AddBackground(new() { FillColour = Colour.Transparent, BorderWidth = 3, BorderColour = Theme.PaperEdge, CornerRadius = 4 });
        postcardBack.AddIcon("lock").PinAt(Anchor.Centre, size: new(54), offset: new(0, 14));
        lockedText = postcardBack.AddEmptyText(Theme.CardName with { FontSize = 16 });
        lockedText.PinAt(Anchor.Bottom, size: new(size.X - 30, 40), offset: new(0, 18));
    }

    /// <summary>Adds the clothes peg that fixes the postcard to the string.</summary>
    static void AddPeg(SceneObject postcard) => postcard.AddChild("peg").PinAt(Anchor.Top, size: new(12, 30), offset: new(0, 14))
        .AddBackground(new() { FillColour = Colour.FromHex("D2A36A"), GradientBottomColour = Colour.FromHex("B97A4B"), CornerRadius = 3 });
}
