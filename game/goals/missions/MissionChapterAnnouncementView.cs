namespace Vantor.UI;

/// <summary>The parts that the pages for completed and new chapters share: the character, the chapter's postcard, its rewards and fireworks.</summary>
public sealed class MissionChapterAnnouncementView : Component
{
    const float CharacterHeight = 560, PostcardWidth = 350;

    const float RiseSeconds = 0.4f, SinkSeconds = 0.3f, SecondsBetweenParts = 0.05f;

    /// <summary>When the content of a page begins to appear.</summary>
    const float EnterDelaySeconds = 0.05f;

    static readonly Colour[] fireworkColours = [Theme.Orange, Theme.Blue, Theme.Green, Theme.GoldLight, Theme.Violet];

    public UIPage page = null!;
    public UICharacter character = null!;
    public UIMissionChapter chapterPostcard = null!;
    public RewardsGridView rewardsGrid = null!;

    SceneObject fireworkArea = null!;
    CanvasGroup fireworkGroup = null!;

    /// <summary>The column with the title, the chapter's name, postcard and rewards, and the buttons.</summary>
    SceneObject chapterColumn = null!;
    int rocketCount;

    public void ShowChapter(MissionsChapterData chapter, ExpressionType expression)
    {
        character.FillCharacter(chapter.character, expression).Forget();
        chapterPostcard.Fill(chapter);
        StopCharacter();
        ShowAllParts();
    }

    /// <summary>Makes everything visible again that has faded out or shrunk when the page was closed.</summary>
    void ShowAllParts()
    {
        World.Tweens.Kill(fireworkGroup);
        fireworkGroup.Alpha = 1;
        foreach (var part in chapterColumn.Children)
        {
            World.Tweens.Kill(part);
            part.LocalScale = Vector3.One;
        }
    }

    /// <summary>Ends the character's movement, and returns it to its place.</summary>
    void StopCharacter()
    {
        World.Tweens.SkipToEnd(character.Object);
        character.Rect.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>Lets the character rise into the page from below the screen, while the other parts appear one after another.</summary>
    public void LetContentEnter()
    {
        MoveCharacter(startY: -GetDistanceBelowScreen(), endY: 0, RiseSeconds, Ease.SmallBackOut, EnterDelaySeconds);

        var delay = EnterDelaySeconds;
        foreach (var part in chapterColumn.Children)
        {
            part.LocalScale = Vector3.Zero;
            part.TweenScale(Vector3.One, 0.3f, Ease.BackOut, delay);
            delay += SecondsBetweenParts;
        }
    }

    /// <summary>Moves the character below the screen. The task ends shortly before it is gone, because the next page needs a moment until it appears.</summary>
    public Task LetCharacterLeave()
    {
        const float nextPageSeconds = 0.05f;
        MoveCharacter(startY: 0, endY: -GetDistanceBelowScreen(), SinkSeconds, Ease.QuadIn, delaySeconds: 0);
        return Wait.Seconds(SinkSeconds - nextPageSeconds);
    }

    /// <summary>Lets the title, the postcard and the other parts of the chapter disappear one after another.</summary>
    public void LetChapterLeave(float delay)
    {
        foreach (var part in chapterColumn.Children)
        {
            part.TweenScale(Vector3.Zero, 0.2f, Ease.QuadIn, delay);
            delay += SecondsBetweenParts;
        }
    }

    /// <summary>Returns how far the character must move down to be outside of the screen, in units.</summary>
    float GetDistanceBelowScreen()
    {
        const float margin = 40;
        return character.Rect.WorldBounds.Max.Y / character.Object.WorldScale.Y + margin;
    }

    void MoveCharacter(float startY, float endY, float seconds, Ease ease, float delaySeconds)
    {
        StopCharacter();
        SetHeight(startY);
        character.Object.TweenValue(() => startY, endY, SetHeight, seconds, ease, delaySeconds);

        void SetHeight(float y) => character.Rect.AnchoredPosition = new(0, y);
    }

    /// <summary>Lets the confetti and the rockets that are still visible disappear.</summary>
    public void FadeFireworksOut() => fireworkGroup.TweenAlpha(0, seconds: 1);

    /// <summary>Launches a firework rocket from the lower edge of the sky. It explodes into confetti.</summary>
    public void LaunchRocket()
    {
        const float rocketSize = 46;
        var startPoint = new Vector2(GetStartFraction(rocketCount), 0);
        var rocket = fireworkArea.AddIcon("glow", rocketSize);
        rocket.Tint = fireworkColours[rocketCount % fireworkColours.Length];
        rocket.PinAt(startPoint, size: new(rocketSize), offset: new(0, 60));
        rocketCount++;
        HelperCore.TriggerAudio(AudioList.GOALS_ROCKET);

        // the rockets explode at three different heights
        const int lowestHeight = 430, heightDifference = 50;
        var height = lowestHeight + rocketCount % 3 * heightDifference;
        var highestPoint = rocket.Object.LocalPosition + new Vector3(0, height, 0);
        rocket.Object.TweenLocalPosition(highestPoint, 0.6f, Ease.QuadOut).OnEnd = () => Explode(rocket);
    }

    /// <summary>Returns the place where a rocket starts, from 0 at the left edge to 1 at the right edge. The places seem to be random.</summary>
    static float GetStartFraction(int rocketIndex) => (rocketIndex * 0.37f + 0.14f) % 0.9f + 0.05f;

    /// <summary>Replaces a rocket by sparks and confetti.</summary>
    void Explode(Image rocket)
    {
        if (fireworkArea.IsDestroyed)
            return;

        fireworkArea.ThrowSparks(rocket.Object.Position, rocket.Tint, distance: 150);
        var confetti = fireworkArea.AddChild("confetti").PinAt(Anchor.Centre, size: new(10));
        confetti.Position = rocket.Object.Position;
        confetti.Add<Confetti>().Play();
        DestroyLater(confetti, seconds: 4);
        rocket.Object.Destroy();
    }

    /// <summary>Destroys an object after some seconds. The animation doesn't change its size, and only serves as a timer.</summary>
    static void DestroyLater(SceneObject target, float seconds) =>
        target.TweenScale(Vector3.One, seconds: 0, delay: seconds).OnEnd = target.Destroy;

    /// <summary>Builds a page with these parts and a component of its own.</summary>
    /// <param name="build">Connects the page's own component with these parts, and adds buttons to the row that it gets.</param>
    public static UIPage BuildPage<T>(SceneObject canvas, string name, string titleKey, Action<T, MissionChapterAnnouncementView, SceneObject> build)
        where T : Component, new()
    {
        var root = canvas.AddChild(name).FillParent();
        var page = root.Add<UIPage>(page => page.showOn = [name]);
        root.Add<T>(menu =>
        {
            var view = root.Add<MissionChapterAnnouncementView>(component => component.page = page);
            var window = root.AddChild("window").FillParent();
            view.BuildNightSky(window);

            var content = window.AddChild("content").PinAt(Anchor.Centre, size: new(1120, 620), offset: new(0, -40));
            view.BuildCharacter(content);
            var column = content.AddColumn(spacing: Theme.SpacingS, name: "chapter").PinAt(Anchor.Right, size: new(560, 600), offset: new(-20, 0));
            view.chapterColumn = column;
            column.AlignChildren(Anchor.Centre);
            view.BuildChapter(column, titleKey);

            var buttonRow = column.AddRow(spacing: Theme.SpacingM, name: "buttons");
            build(menu, view, buttonRow);
            page.transitions = [root.AddWindowTransition(window, content).AddWindowSounds()];
        });
        return page;
    }

    void BuildNightSky(SceneObject window)
    {
        // an invisible graphic keeps taps away from the page behind this one
        window.AddChild("shield").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);

        var sky = ScenePages.AddLayerBelowTopBar(window, "night");
        sky.Add<BoxGraphic>(static shape => shape.Style = Theme.NightBackground);
        sky.AddLightRays(Colour.FromHex("FFE9B0"));
        fireworkArea = sky.AddChild("sky").FillParent();
        fireworkGroup = fireworkArea.Add<CanvasGroup>();
    }

    void BuildCharacter(SceneObject content)
    {
        // all pictures of whole characters have this shape
        const float pictureWidth = 1.75f, pictureHeight = 2.6f;
        var characterSize = new Vector2(CharacterHeight * pictureWidth / pictureHeight, CharacterHeight);

        var place = content.AddChild("character").PinAt(Anchor.BottomLeft, size: characterSize, offset: new(60, 0));
        var body = place.AddChild("body").PinAt(Anchor.Bottom, size: characterSize);
        body.Add<IdleMovement>();

        // the picture stays empty until ShowChapter chooses a character
        character = body.AddCharacter(CharacterType.NONE, size: CharacterHeight, framing: CharacterSize.FULL);
        character.onAwake = false;
        character.PinAt(Anchor.Bottom, size: characterSize);
        character.Object.Add<CachedUiLayer>();
    }

    /// <summary>Builds the page's title, and below it the chapter's number, name, postcard and rewards.</summary>
    void BuildChapter(SceneObject column, string titleKey)
    {
        const float Width = 560;
        var titleStyle = Theme.CreateTextOnColour(38, Theme.OrangeEdge) with { Wraps = false };
        column.AddText(new LocalizedText(TextTables.HubTasks, titleKey), titleStyle).Object.SetSize(Width, 50);
        var chapterNumber = column.AddEmptyText(Theme.TextOnGlass with { FontSize = 18 });
        chapterNumber.Object.SetSize(Width, 24);
        var chapterName = column.AddEmptyText(Theme.CreateTextOnColour(30, Theme.TealEdge) with { Wraps = false });
        chapterName.Object.SetSize(Width, 38);

        chapterPostcard = column.AddMissionChapterPostcard(PostcardWidth, chapterNumber, chapterName);
        chapterPostcard.Object.LocalEulerAngles = new(0, 0, -2.5f);
        rewardsGrid = column.AddRewardsGrid();
        rewardsGrid.Object.SetSize(Width);
    }
}
