namespace Vantor.UI;

/// <summary>The postcard of one chapter of missions, on the page that shows all chapters.</summary>
public sealed class MissionChapterCard : Component
{
    const string LOCKED_TEXT_KEY = "unlock_condition";
    const float SwayAngle = 2.4f, SwaySpeed = 1.7f;

    /// <summary>Height of the area below the postcard, which contains the number and the name of the chapter, and a button.</summary>
    const float LowerAreaHeight = 140;

    static readonly BoxStyle
        backStyle = new() { FillColour = Colour.FromHex("EFE4CC"), GradientBottomColour = Colour.FromHex("E2D3B3"), CornerRadius = 6 },
        emptyStampStyle = new() { FillColour = Colour.Transparent, BorderWidth = 3, BorderColour = Theme.PaperEdge, CornerRadius = 4 };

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

    /// <summary>Shows the postcard in colour if the chapter is completed, in grey if it is the current one, and from behind if it is locked.</summary>
    public void SetChapterState(MissionChapterState newState)
    {
        state = newState;
        chapterPostcard.SetColour(saturation: state == MissionChapterState.COMPLETED ? 1 : 0);

        // the postcard hangs straight, unless OnStep lets it swing
        chapterPostcard.Object.LocalEulerAngles = default;

        var isLocked = state == MissionChapterState.LOCKED;
        chapterPostcard.Object.SetActive(!isLocked);
        postcardBack.SetActive(isLocked);
        FillLockedText();
        goButton.Object.SetActive(state == MissionChapterState.ONGOING);
    }

    /// <summary>Writes on the back of the postcard what the player must reach first: a level, or the end of the previous chapter.</summary>
    void FillLockedText()
    {
        var isLevelTooLow = chapterData.minimumLevel > GameData.PlayerStatus.level;
        var previousChapter = chapterData.order - 1;
        if (isLevelTooLow)
            lockedText.Localize(new(TextTables.Missions, LOCKED_TEXT_KEY), chapterData.minimumLevel);
        else
            lockedText.Localize(new(TextTables.Missions, "unlock_after"), previousChapter);
    }

    /// <summary>Lets the postcard of the current chapter swing.</summary>
    protected override void OnStep()
    {
        if (state == MissionChapterState.ONGOING)
            chapterPostcard.Object.LocalEulerAngles = new(0, 0, MathF.Sin(World.Time.AnimationSeconds * SwaySpeed) * SwayAngle);
    }

    public static MissionChapterCard Build(SceneObject parent, float width)
    {
        var postcardSize = MissionPostcardFactory.GetPostcardSize(width);
        var root = parent.AddChild("chapter").SetFixedSize(width, postcardSize.Y + LowerAreaHeight);
        root.Add<CachedUiLayer>();
        return root.Add<MissionChapterCard>(card =>
        {
            card.BuildFront(root, postcardSize);
            card.BuildBack(root, postcardSize);
            card.goButton = root.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "see_missions"));
            card.goButton.PinAt(Anchor.Bottom, size: new(210, 52), offset: new(0, 14));
        });
    }

    /// <summary>Builds the picture side of the postcard, and below it the number and the name of the chapter.</summary>
    void BuildFront(SceneObject root, Vector2 size)
    {
        // heights above the lower edge of the card
        const float numberY = 108, nameY = 78;
        var number = root.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
        number.PinAt(Anchor.Bottom, size: new(size.X, 22), offset: new(0, numberY));
        var name = root.AddEmptyText(Theme.CreateTextOnColour(21, Theme.TealEdge) with { Wraps = false });
        name.PinAt(Anchor.Bottom, size: new(size.X, 30), offset: new(0, nameY));

        // the postcard swings around the middle of its upper edge, because it is pinned there
        chapterPostcard = root.AddMissionChapterPostcard(size.X, number, name);
        chapterPostcard.PinAt(Anchor.Top, size: size);
        AddPeg(chapterPostcard.Object);
    }

    /// <summary>Builds the back of the postcard, which is shown while the chapter is locked. It has a frame for the stamp, a lock, and a text.</summary>
    void BuildBack(SceneObject root, Vector2 size)
    {
        postcardBack = root.AddChild("back").PinAt(Anchor.Top, size: size);
        postcardBack.AddBackground(backStyle);
        var stampFrame = postcardBack.AddChild("stamp").PinAt(Anchor.TopRight, size: new(48, 58), offset: new(-14, -14));
        stampFrame.AddBackground(emptyStampStyle);
        postcardBack.AddIcon("lock").PinAt(Anchor.Centre, size: new(54), offset: new(0, 14));

        lockedText = postcardBack.AddEmptyText(Theme.CardName with { FontSize = 16 });
        lockedText.PinAt(Anchor.Bottom, size: new(size.X - 30, 40), offset: new(0, 18));
        AddPeg(postcardBack);
    }

    /// <summary>Adds the clothes peg that fixes the postcard to the string.</summary>
    static void AddPeg(SceneObject postcard) => postcard.AddChild("peg").PinAt(Anchor.Top, size: new(12, 30), offset: new(0, 14))
        .AddBackground(new() { FillColour = Colour.FromHex("D2A36A"), GradientBottomColour = Colour.FromHex("B97A4B"), CornerRadius = 3 });
}
