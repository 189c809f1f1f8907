namespace Vantor.UI;

/// <summary>The postcard of a chapter on the page with all chapters.</summary>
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
        // if the player has the required level, the previous chapter must be completed first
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
        var home = parent.Child("chapter").SetSize(width, size.Y + 140);
        home.Rect!.SizeDelta = new(width, size.Y + 140);
        home.Add<TextureLayer>();
        return home.Add<MissionChapterCard>(one =>
        {
            var letters = Theme.TextOnGlass with { Size = 15 };
            var number = home.Text("", letters);
            number.Object.PinAt(new(0.5f, 0), new(width, 22), new(0, 108));
            var name = home.Text("", Theme.TextOnColour(21, Theme.TealEdge) with { Wraps = false });
            name.Object.PinAt(new(0.5f, 0), new(width, 30), new(0, 78));
            one.card = home.Postcard(width, card => (card.chapterTitleText, card.chapterSubTtitleText) = (number, name));
            one.card.Object.PinAt(new(0.5f, 1), size);
            // swings around its upper edge
            one.card.Object.Rect!.Pivot = new(0.5f, 1);
            one.card.Object.Rect.AnchoredPosition = new(0, 0);
            one.cardBack = home.Child("back").PinAt(new(0.5f, 1), size);
            one.cardBack.AddBackground(new() { Fill = Colour.FromHex("EFE4CC"), FillBelow = Colour.FromHex("E2D3B3"), Radius = 6 });
            one.cardBack.Child("stamp").PinAt(Vector2.One, new(48, 58), new(-14, -14))
                .AddBackground(new() { Fill = Colour.Clear, Border = 3, BorderColour = Theme.PaperEdge, Radius = 4 });
            one.cardBack.Icon("lock").Object.PinAt(new(0.5f), new(54), new(0, 14));
            one.lockedText = one.cardBack.Text("", Theme.CardName with { Size = 16 });
            one.lockedText.Object.PinAt(new(0.5f, 0), new(width - 30, 40), new(0, 18));
            foreach (var part in (SceneObject[])[one.card.Object, one.cardBack])
                part.Child("peg").PinAt(new(0.5f, 1), new(12, 30), new(0, 14))
                    .AddBackground(new() { Fill = Colour.FromHex("D2A36A"), FillBelow = Colour.FromHex("B97A4B"), Radius = 3 });
            one.goButton = home.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HubTasks, "see_missions"), null, 200, 52);
            one.goButton.Object.PinAt(new(0.5f, 0), new(210, 52), new(0, 14));
        });
    }
}
