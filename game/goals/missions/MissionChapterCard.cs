namespace Vantor.UI;

/// <summary>The postcard of one chapter of missions, on the page that shows all chapters.</summary>
public sealed class MissionChapterCard : Component
{
    const string LOCKED_TEXT_KEY = "unlock_condition";
    const float SwayAngle = 2.4f, SwaySpeed = 1.7f;

    UIMissionChapter card = null!;
    SceneObject cardBack = null!;
    Text lockedText = null!;
    ButtonUI goButton = null!;
    MissionChapterState state = MissionChapterState.NONE;

    public MissionsChapterData chapterData { get; private set; } = null!;

    public void FillChapterCard(MissionsChapterData chapter, Action goToMissions)
    {
        chapterData = chapter;
        card.Fill(chapter);
        goButton.actionButton = goToMissions;
    }

    public void SetChapterState(MissionChapterState newState)
    {
        state = newState;
        card.SetColour(state == MissionChapterState.COMPLETED ? 1 : 0);
        card.Object.SetActive(state != MissionChapterState.LOCKED);
        cardBack.SetActive(state == MissionChapterState.LOCKED);
        goButton.Object.SetActive(state == MissionChapterState.ONGOING);
        card.Object.LocalAngles = default;
        // names the reason for the lock: either the player's level is too low, or the previous chapter isn't completed
        if (chapterData.minimumLevel > DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level)
            lockedText.Localized(new(Texts.Missions, LOCKED_TEXT_KEY), chapterData.minimumLevel);
        else
            lockedText.Localized(new(Texts.Missions, "unlock_after"), chapterData.order - 1);
    }

    protected override void OnStep()
    {
        if (state == MissionChapterState.ONGOING)
            card.Object.LocalAngles = new(0, 0, MathF.Sin((float)World.Time.Now * SwaySpeed) * SwayAngle);
    }

    public static MissionChapterCard Build(SceneObject parent, float width)
    {
        var size = PostcardFactory.GetSize(width);
        var root = parent.Child("chapter").SetSize(width, size.Y + 140);
        root.Rect!.SizeDelta = new(width, size.Y + 140);
        root.Add<TextureLayer>();
        return root.Add<MissionChapterCard>(view =>
        {
            var letters = Theme.TextOnGlass with { Size = 15 };
            var number = root.Text("", letters);
            number.Object.PinAt(new(0.5f, 0), new(width, 22), new(0, 108));
            var name = root.Text("", Theme.TextOnColour(21, Theme.TealEdge) with { Wraps = false });
            name.Object.PinAt(new(0.5f, 0), new(width, 30), new(0, 78));
            view.card = root.Postcard(width, card => (card.chapterTitleText, card.chapterSubTtitleText) = (number, name));
            view.card.Object.PinAt(new(0.5f, 1), size);
            // sets the pivot to the upper edge, around which the postcard swings
            view.card.Object.Rect!.Pivot = new(0.5f, 1);
            view.card.Object.Rect.AnchoredPosition = new(0, 0);
            view.cardBack = root.Child("back").PinAt(new(0.5f, 1), size);
            view.cardBack.AddBackground(new() { Fill = Colour.FromHex("EFE4CC"), FillBelow = Colour.FromHex("E2D3B3"), Radius = 6 });
            view.cardBack.Child("stamp").PinAt(Vector2.One, new(48, 58), new(-14, -14))
                .AddBackground(new() { Fill = Colour.Clear, Border = 3, BorderColour = Theme.PaperEdge, Radius = 4 });
            view.cardBack.Icon("lock").Object.PinAt(new(0.5f), new(54), new(0, 14));
            view.lockedText = view.cardBack.Text("", Theme.CardName with { Size = 16 });
            view.lockedText.Object.PinAt(new(0.5f, 0), new(width - 30, 40), new(0, 18));
            foreach (var part in (SceneObject[])[view.card.Object, view.cardBack])
                part.Child("peg").PinAt(new(0.5f, 1), new(12, 30), new(0, 14))
                    .AddBackground(new() { Fill = Colour.FromHex("D2A36A"), FillBelow = Colour.FromHex("B97A4B"), Radius = 3 });
            view.goButton = root.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HubTasks, "see_missions"), null, 200, 52);
            view.goButton.Object.PinAt(new(0.5f, 0), new(210, 52), new(0, 14));
        });
    }
}
