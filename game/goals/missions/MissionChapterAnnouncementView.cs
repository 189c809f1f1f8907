namespace Vantor.UI;

/// <summary>The parts that the pages for completed and new chapters share: the character, the chapter's postcard, its rewards and fireworks.</summary>
public sealed class MissionChapterAnnouncementView : Component
{
    const float CharacterHeight = 560, PostcardWidth = 350;

    static readonly Colour[] fireworkColours = [Theme.Orange, Theme.Blue, Theme.Green, Theme.GoldLight, Theme.Violet];

    public UIPage page = null!;
    public UICharacter character = null!;
    public UIMissionChapter chapterPostcard = null!;
    public RewardsGridView rewardsGrid = null!;

    SceneObject fireworkArea = null!;
    int rocketCount;

    public void ShowChapter(MissionsChapterData chapter, ExpressionType expression)
    {
        character.FillCharacter(chapter.character, expression).Forget();
        chapterPostcard.Fill(chapter);
        character.Object.LocalScale = new(0.9f);
        character.Object.TweenScale(Vector3.One, 0.5f, Ease.BackOut);
    }

    /// <summary>Launches a firework rocket, which explodes into confetti.</summary>
    public void LaunchRocket()
    {
        var colour = fireworkColours[rocketCount % fireworkColours.Length];
        var rocket = fireworkArea.AddIcon("glow", 46);
        rocket.Tint = colour;
        rocket.PinAt(new((rocketCount * 0.37f + 0.14f) % 0.9f + 0.05f, 0), size: new(46), offset: new(0, 60));
        rocketCount++;
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_ROCKET }));
        var top = rocket.Object.LocalPosition + new Vector3(0, 430 + rocketCount % 3 * 50, 0);
        rocket.Object.TweenLocalPosition(top, 0.6f, Ease.QuadOut).OnEnd = () =>
        {
            if (fireworkArea.IsDestroyed)
                return;

            fireworkArea.PlayRingEffect(rocket.Object.Position, colour, 240);
            var paper = fireworkArea.AddChild("confetti").PinAt(Anchor.Centre, size: new(10));
            paper.Position = rocket.Object.Position;
            paper.Add<Confetti>().Play();
            paper.TweenScale(Vector3.One, 0, delay: 4).OnEnd = paper.Destroy;
            rocket.Object.Destroy();
        };
    }

    public static UIPage BuildPage<T>(SceneObject canvas, string name, string titleKey, Action<T, MissionChapterAnnouncementView, SceneObject> build)
        where T : Component, new()
    {
        var root = canvas.AddChild(name).FillParent();
        var page = root.Add<UIPage>(page => page.showOn = [name]);
        root.Add<T>(menu =>
        {
            var view = root.Add<MissionChapterAnnouncementView>(component => component.page = page);
            var window = root.AddChild("window").FillParent();
            window.AddChild("shield").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
            var night = ScenePages.AddLayerBelowTopBar(window, "night");
            night.Add<BoxGraphic>(static shape => shape.Style = Theme.NightBackground);
            night.AddLightRays(Colour.FromHex("FFE9B0"));
            view.fireworkArea = night.AddChild("sky").FillParent();
            var content = window.AddChild("content").PinAt(Anchor.Centre, size: new(1120, 620), offset: new(0, -40));
            view.character = content.AddCharacter(CharacterType.NONE, size: CharacterHeight, framing: CharacterSize.FULL);
            view.character.onAwake = false;
            view.character.PinAt(Anchor.BottomLeft, size: new(CharacterHeight * 1.75f / 2.6f, CharacterHeight), offset: new(60, 0));
            var column = content.AddColumn(spacing: Theme.SpacingS, name: "chapter").PinAt(Anchor.Right, size: new(560, 600), offset: new(-20, 0));
            column.AlignChildren(Anchor.Centre);
            column.AddText(new LocalizedText(TextTables.HubTasks, titleKey), Theme.CreateTextOnColour(38, Theme.OrangeEdge) with { Wraps = false }).Object
                .SetSize(560, 50);
            var number = column.AddEmptyText(Theme.TextOnGlass with { FontSize = 18 });
            number.Object.SetSize(560, 24);
            var subtitle = column.AddEmptyText(Theme.CreateTextOnColour(30, Theme.TealEdge) with { Wraps = false });
            subtitle.Object.SetSize(560, 38);
            view.chapterPostcard = column.AddMissionChapterPostcard(PostcardWidth,
                card => (card.chapterTitleText, card.chapterSubTtitleText) = (number, subtitle));
            view.chapterPostcard.Object.LocalEulerAngles = new(0, 0, -2.5f);
            view.rewardsGrid = column.AddRewardsGrid();
            view.rewardsGrid.Object.SetSize(560);
            build(menu, view, column.AddRow(spacing: Theme.SpacingM, name: "buttons"));
            page.transitions = [root.AddWindowTransition(window, content).AddWindowSounds()];
        });
        return page;
    }
}
