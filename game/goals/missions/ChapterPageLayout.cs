namespace Vantor.UI;

/// <summary>The parts that the pages for completed and new chapters share: the character, the chapter's postcard, its rewards and fireworks.</summary>
public sealed class ChapterPageLayout : Component
{
    const float FigureSize = 560, CardWidth = 350;

    static readonly Colour[] fireworkColours = [Theme.Orange, Theme.Blue, Theme.Green, Theme.GoldLight, Theme.Violet];

    public UIPage page = null!;
    public UICharacter character = null!;
    public UIMissionChapter card = null!;
    public RewardsGridView rewards = null!;

    SceneObject sky = null!;
    int rocketCount;

    public void Fill(MissionsChapterData chapter, ExpressionType expression)
    {
        character.FillCharacter(chapter.character, expression).Forget();
        card.Fill(chapter);
        character.Object.LocalScale = new(0.9f);
        character.Object.TweenScale(Vector3.One, 0.5f, Ease.BackOut);
    }

    /// <summary>Launches a firework rocket, which explodes into confetti.</summary>
    public void LaunchRocket()
    {
        var colour = fireworkColours[rocketCount % fireworkColours.Length];
        var rocket = sky.Icon("glow", 46);
        rocket.Tint = colour;
        rocket.Object.PinAt(new((rocketCount * 0.37f + 0.14f) % 0.9f + 0.05f, 0), new(46), new(0, 60));
        rocketCount++;
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_ROCKET }));
        var top = rocket.Object.LocalPosition + new Vector3(0, 430 + rocketCount % 3 * 50, 0);
        rocket.Object.TweenLocalPosition(top, 0.6f, Ease.QuadOut).OnEnd = () =>
        {
            if (sky.IsDestroyed)
                return;
            sky.ShowRing(rocket.Object.Position, colour, 240);
            var paper = sky.Child("confetti").PinAt(new(0.5f), new(10));
            paper.Position = rocket.Object.Position;
            paper.Add<Confetti>().Play();
            paper.TweenScale(Vector3.One, 0, delay: 4).OnEnd = paper.Destroy;
            rocket.Object.Destroy();
        };
    }

    public static UIPage Build<T>(SceneObject canvas, string name, string titleKey, Action<T, ChapterPageLayout, SceneObject> build) where T : Component, new()
    {
        var root = canvas.Child(name).FillParent();
        var page = root.Add<UIPage>(page => page.showOn = [name]);
        root.Add<T>(menu =>
        {
            var view = root.Add<ChapterPageLayout>(component => component.page = page);
            var window = root.Child("window").FillParent();
            window.Child("shield").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
            var night = ScenePages.AddLayerBelowTopBar(window, "night");
            night.Add<BoxGraphic>(static shape => shape.Style = Theme.Night);
            night.Rays(Colour.FromHex("FFE9B0"));
            view.sky = night.Child("sky").FillParent();
            var content = window.Child("content").PinAt(new(0.5f), new(1120, 620), new(0, -40));
            view.character = content.Person(CharacterType.NONE, size: FigureSize, framing: CharacterSize.FULL);
            view.character.onAwake = false;
            view.character.Object.PinAt(Vector2.Zero, new(FigureSize * 1.75f / 2.6f, FigureSize), new(60, 0));
            var column = content.Column(null, Theme.SpacingS, name: "chapter").PinAt(new(1, 0.5f), new(560, 600), new(-20, 0));
            column.Get<ColumnLayout>()!.Alignment = new(0.5f);
            column.Get<ColumnLayout>()!.StretchesChildren = false;
            column.Text(new LocalizedText(Texts.HubTasks, titleKey), Theme.TextOnColour(38, Theme.OrangeEdge) with { Wraps = false }).Object.SetSize(560, 50);
            var number = column.Text("", Theme.TextOnGlass with { Size = 18 });
            number.Object.SetSize(560, 24);
            var subtitle = column.Text("", Theme.TextOnColour(30, Theme.TealEdge) with { Wraps = false });
            subtitle.Object.SetSize(560, 38);
            view.card = column.Postcard(CardWidth, card => (card.chapterTitleText, card.chapterSubTtitleText) = (number, subtitle));
            view.card.Object.LocalAngles = new(0, 0, -2.5f);
            view.rewards = column.RewardsGrid();
            view.rewards.Object.SetSize(560);
            build(menu, view, column.Row(null, Theme.SpacingM, name: "buttons"));
            page.transitions = [root.AddWindowTransition(window, content).AddSounds()];
        });
        return page;
    }
}
