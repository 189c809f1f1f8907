namespace Vantor.UI;

/// <summary>The layout that the pages for completed and new chapters share: the character, the chapter's postcard, and fireworks above the roofs.</summary>
public sealed class ChapterStage : Component
{
    const float Person = 560, CardWidth = 350;

    static readonly Colour[] lights = [Theme.Orange, Theme.Blue, Theme.Green, Theme.GoldLight, Theme.Violet];

    public UIPage page = null!;
    public UICharacter person = null!;
    public UIMissionChapter card = null!;
    public RewardsGridView rewards = null!;

    SceneObject sky = null!;
    int launched;

    public void Fill(MissionsChapterData chapter, ExpressionType face)
    {
        person.FillCharacter(chapter.character, face).Forget();
        card.Fill(chapter);
        person.Object.LocalScale = new(0.9f);
        person.Object.TweenScale(Vector3.One, 0.5f, Ease.BackOut);
    }

    /// <summary>Launches a firework rocket, which ends in confetti.</summary>
    public void Launch()
    {
        var colour = lights[launched % lights.Length];
        var rocket = sky.Icon("glow", 46);
        rocket.Tint = colour;
        rocket.Object.Pinned(new((launched * 0.37f + 0.14f) % 0.9f + 0.05f, 0), new(46), new(0, 60));
        launched++;
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_ROCKET }));
        var up = rocket.Object.LocalPosition + new Vector3(0, 430 + launched % 3 * 50, 0);
        rocket.Object.TweenLocalPosition(up, 0.6f, Ease.QuadOut).OnEnd = () =>
        {
            if (sky.IsDestroyed)
                return;
            sky.Ring(rocket.Object.Position, colour, 240);
            var paper = sky.Child("confetti").Pinned(new(0.5f), new(10));
            paper.Position = rocket.Object.Position;
            paper.Add<Confetti>().Play();
            paper.TweenScale(Vector3.One, 0, delay: 4).OnEnd = paper.Destroy;
            rocket.Object.Destroy();
        };
    }

    public static UIPage Build<T>(SceneObject canvas, string name, string title, Action<T, ChapterStage, SceneObject> fill) where T : Component, new()
    {
        var home = canvas.Child(name).Filling();
        var page = home.Add<UIPage>(page => page.showOn = [name]);
        home.Add<T>(menu =>
        {
            var stage = home.Add<ChapterStage>(one => one.page = page);
            var window = home.Child("window").Filling();
            window.Child("shield").Filling().Add<Shape>(static shape => shape.Style = Theme.Bare);
            var night = ScenePages.BehindTopBar(window, "night");
            night.Add<Shape>(static shape => shape.Style = Theme.Night);
            night.Rays(Colour.FromHex("FFE9B0"));
            stage.sky = night.Child("sky").Filling();
            var content = window.Child("content").Pinned(new(0.5f), new(1120, 620), new(0, -40));
            stage.person = content.Person(CharacterType.NONE, size: Person, framing: CharacterSize.FULL);
            stage.person.onAwake = false;
            stage.person.Object.Pinned(Vector2.Zero, new(Person * 1.75f / 2.6f, Person), new(60, 0));
            var column = content.Column(null, Theme.Space, name: "chapter").Pinned(new(1, 0.5f), new(560, 600), new(-20, 0));
            column.Get<ColumnGroup>()!.Alignment = new(0.5f);
            column.Get<ColumnGroup>()!.Stretches = false;
            column.Text(new LocalizedText(Texts.HubTasks, title), Theme.OnColour(38, Theme.OrangeEdge) with { Wraps = false }).Object.Sized(560, 50);
            var number = column.Text("", Theme.OnGlass with { Size = 18 });
            number.Object.Sized(560, 24);
            var subtitle = column.Text("", Theme.OnColour(30, Theme.TealEdge) with { Wraps = false });
            subtitle.Object.Sized(560, 38);
            stage.card = column.Postcard(CardWidth, card => (card.chapterTitleText, card.chapterSubTtitleText) = (number, subtitle));
            stage.card.Object.LocalAngles = new(0, 0, -2.5f);
            stage.rewards = column.RewardsGrid();
            stage.rewards.Object.Sized(560);
            fill(menu, stage, column.Row(null, Theme.Room, name: "buttons"));
            page.transitions = [home.Appearing(window, content).Heard()];
        });
        return page;
    }
}
