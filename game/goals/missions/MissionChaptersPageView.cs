namespace Vantor.UI;

/// <summary>
/// The page with the postcards of all chapters of missions. Completed chapters are coloured, the current one swings, and locked ones show the back of the
/// postcard.
/// </summary>
public sealed class MissionChaptersPageView : Component
{
    public const string PageName = "IN_MISSION_CHAPTERS";

    const float CardWidth = 430, CardSpacing = 30;

    /// <summary>The space above the postcards, into which their pegs extend.</summary>
    const float SpaceForPegs = 26;

    /// <summary>The wooden wall behind the postcards. It has the colours of the notice board, which it covers.</summary>
    static readonly BoxStyle wallStyle = new() { FillColour = Colour.FromHex("A66E3D"), GradientBottomColour = Colour.FromHex("744728") };

    readonly List<MissionChapterCard> chapterCardList = [];
    ScrollView scroll = null!;
    SceneObject window = null!;

    /// <summary>True until the page has completely disappeared.</summary>
    public static bool IsVisible => World.Current.Scenes.Find<MissionChaptersPageView>() is { window.IsActiveInHierarchy: true };

    /// <summary>Called when the page opens. Shows the state of each chapter, and scrolls to the current one.</summary>
    void Fill()
    {
        // the postcards are built when the page opens for the first time
        if (chapterCardList.Count == 0)
            BuildCards();

        foreach (var card in chapterCardList)
        {
            var state = SettingsMissionsData.GetChapterState(card.chapterData, GameData.PlayerMission);
            card.SetChapterState(state);
        }

        var currentIndex = GameData.MissionSettings.GetChapterIndex(GameData.PlayerMission.chapterOrder);
        StartRoutine(nameof(ScrollToChapter), ScrollToChapter(currentIndex));
    }

    void BuildCards()
    {
        foreach (var chapter in GameData.MissionSettings.chapters)
        {
            var card = MissionChapterCard.Build(scroll.Content.Object, CardWidth);
            card.FillChapterCard(chapter, goToMissions: static () => HubTasksController.OpenBoard(HubTasksTab.MISSIONS));
            chapterCardList.Add(card);
        }
    }

    /// <summary>Scrolls until the postcard of the given chapter is in the middle.</summary>
    IEnumerator ScrollToChapter(int index)
    {
        // waits until the postcards have got their positions
        yield return null;
        var distanceFromEdge = (scroll.Rect.Width - CardWidth) / 2;
        scroll.ScrollTo(chapterCardList[index].Rect, distanceFromEdge);
    }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("chapters").FillParent();
        var page = root.Add<UIPage>(static page => page.showOn = [PageName]);
        root.Add<MissionChaptersPageView>(view =>
        {
            var window = root.AddChild("window").FillParent();
            view.window = window;
            window.AddChild("wall").FillParent().Add<BoxGraphic>(static shape => shape.Style = wallStyle);
            var content = window.AddChild("content").PinAt(Anchor.Centre, size: new(0, 640), offset: new(0, -16));
            StretchOverWindow(content, extraWidth: 0);
            AddTitle(content);
            view.BuildCardList(content);
            AddCloseButton(window);

            // the postcards appear when the wall has almost covered the page below, and begin to disappear before it
            const float wallSeconds = 0.2f, delaySeconds = wallSeconds / 2;
            var wallFade = window.AddFadeInAndOut(wallSeconds);
            wallFade.exitDelay = delaySeconds;
            var contentFade = content.AddFadeInAndOut(wallSeconds);
            contentFade.enterDelay = delaySeconds;
            var transition = root.Add<GroupTransition>(group => group.groups = [wallFade, contentFade]);
            transition.SetState(false);
            page.transitions = [transition.AddWindowSounds()];
            page.onEnterPage.Add(view.Fill);
        });
        return page;
    }

    /// <summary>Replaces the width of an object by that of the window.</summary>
    /// <param name="extraWidth">How much wider than the window the object is. It ends as far outside the window at both sides.</param>
    static void StretchOverWindow(SceneObject target, float extraWidth)
    {
        var rect = target.Rect!;
        rect.AnchorMin = rect.AnchorMin with { X = 0 };
        rect.AnchorMax = rect.AnchorMax with { X = 1 };
        rect.SizeDelta = rect.SizeDelta with { X = extraWidth };
    }

    static void AddTitle(SceneObject content)
    {
        var style = Theme.CreateTextOnColour(34, Theme.OrangeEdge) with { Wraps = false };
        var title = content.AddText(new LocalizedText(TextTables.HubTasks, "all_chapters"), style);
        title.PinAt(Anchor.Top, size: new(900, 46), offset: new(0, 20));
    }

    /// <summary>Adds the cross that leads back to the page with the current mission.</summary>
    static void AddCloseButton(SceneObject window)
    {
        var cross = window.AddCloseButton(static () => HubTasksController.OpenBoard(HubTasksTab.MISSIONS));
        cross.PinAt(Anchor.TopRight, size: new(48, 50), offset: new(-24, -24));
    }

    /// <summary>Builds the string on which the postcards hang, and the empty list of postcards.</summary>
    void BuildCardList(SceneObject content)
    {
        const float listDistanceFromTop = 70;

        // the string is a little below the upper edges of the postcards, which hang below the pegs
        const float stringDistanceFromTop = listDistanceFromTop + SpaceForPegs + 4;
        var stringObject = content.AddChild("line").PinAt(Anchor.Top, size: new(0, 5), offset: new(0, -stringDistanceFromTop));
        StretchOverWindow(stringObject, extraWidth: 120);
        stringObject.AddBackground(new() { FillColour = Colour.FromHex("D8BE93"), CornerRadius = 3 });

        var list = content.AddChild("cards").PinAt(Anchor.Top, size: new(0, 566), offset: new(0, -listDistanceFromTop));
        StretchOverWindow(list, extraWidth: 0);
        var padding = new Insets(Left: 40, Top: SpaceForPegs, Right: 40, Bottom: 20);
        scroll = list.AddScrollView(isHorizontal: true, spacing: CardSpacing, padding: padding);
        scroll.FillParent();
        scroll.Content.Object.AlignChildren(Anchor.TopLeft);
    }
}
