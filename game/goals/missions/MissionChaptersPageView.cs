namespace Vantor.UI;

/// <summary>
/// The page with the postcards of all chapters of missions. Completed chapters are coloured, the current one swings, and locked ones show the back of the
/// postcard.
/// </summary>
public sealed class MissionChaptersPageView : Component
{
    public const string PageName = "IN_MISSION_CHAPTERS";

    const float CardWidth = 430, Gap = 30, LineAbove = 26;

    readonly List<MissionChapterCard> chapterCardList = [];
    ScrollView scroll = null!;

    void Fill()
    {
        var settings = DataContainers.Get<SettingsMissionsScriptable>().Data;
        if (chapterCardList.Count == 0)
            foreach (var chapter in settings.chapters)
            {
                chapterCardList.Add(MissionChapterCard.Build(scroll.Content.Object, CardWidth));
                chapterCardList[^1].FillChapterCard(chapter, static () => HubTasksController.Open(HubTasksTab.MISSIONS));
            }
        var record = DataContainers.Get<RuntimePlayerMissionScriptable>().Data;
        foreach (var card in chapterCardList)
            card.SetChapterState(SettingsMissionsData.GetChapterState(card.chapterData, record));
        StartRoutine(nameof(ShowCurrent), ShowCurrent(settings.GetChapterIndex(record.chapterOrder)));
    }

    IEnumerator ShowCurrent(int index)
    {
        yield return null;
        scroll.ScrollTo(chapterCardList[index].Rect, (scroll.Rect.Width - CardWidth) / 2);
    }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("chapters").FillParent();
        var page = root.Add<UIPage>(static page => page.showOn = [PageName]);
        root.Add<MissionChaptersPageView>(view =>
        {
            var window = root.Child("window").FillParent();
            var veil = window.Child("veil").FillParent();
            veil.Add<BoxGraphic>(static shape => shape.Style = Theme.Night);
            var content = window.Child("content").PinAt(new(0.5f), new(1280, 640), new(0, -16));
            content.Text(new LocalizedText(Texts.HubTasks, "all_chapters"), Theme.TextOnColour(34, Theme.OrangeEdge) with { Wraps = false }).Object
                .PinAt(new(0.5f, 1), new(900, 46), new(0, 20));
            content.Child("line").PinAt(new(0.5f, 1), new(1400, 5), new(0, -74 - LineAbove))
                .AddBackground(new() { Fill = Colour.FromHex("D8BE93"), Radius = 3 });
            var list = content.Child("cards").PinAt(new(0.5f, 1), new(1280, 566), new(0, -70));
            view.scroll = list.Scroll(static _ => { }, 400, isHorizontal: true, spacing: Gap, padding: new Insets(40, LineAbove, 40, 20));
            view.scroll.Object.FillParent();
            view.scroll.Content.Object.Get<RowLayout>()!.StretchesChildren = false;
            var closeButton = window.CloseButton(static () => HubTasksController.Open(HubTasksTab.MISSIONS));
            closeButton.Object.PinAt(Vector2.One, new(48, 50), new(-24, -24));
            page.transitions = [root.AddWindowTransition(window, content).AddSounds()];
            page.onEnterPage.Add(view.Fill);
        });
        return page;
    }
}
