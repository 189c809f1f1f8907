namespace Vantor.UI;

partial class TasksPage
{
    const int Tags = 5;
    const float TagWidth = 206, TagHeight = 272, TagStep = 227, MostTagStep = 262, Chest = 150;

    public static UIPage Build<T>(SceneObject place) where T : TasksPage, new()
    {
        var home = place.Child("tasks").Filling();
        var page = home.Add<UIPage>();
        home.Add<T>(tasks =>
        {
            tasks.BuildTags(home);
            tasks.BuildChest(home);
            tasks.popupRefreshView = TaskPopupRefreshView.Build(home);
            page.transitions = [home.InParts()];
            page.onEnterPage.Add(tasks.OnEnterPage);
            page.onExitPage.Add(tasks.OnExitPage);
        });
        return page;
    }

    void BuildTags(SceneObject home)
    {
        home.Child("string").Pinned(new(0.5f, 1), new(1110, 5), new(0, -10)).Painted(new() { Fill = Colour.FromHex("E8D6AE"), FillBelow = Colour.FromHex("B99A62"), Radius = 3 });
        tags = [.. Enumerable.Range(0, Tags).Select(index =>
        {
            var tag = TaskItemView.Build(home, this, new(TagWidth, TagHeight));
            tag.Object.Pinned(new(0.5f, 1), new(TagWidth, TagHeight), new(0, -18));
            tag.Object.LocalAngles = new(0, 0, index % 2 == 0 ? -1.4f : 1.2f);
            return tag;
        })];
        noTasksText = home.Sheet(new(760, 262), 1, "no tasks");
        noTasksText.Pinned(new(0.5f, 1), new(760, 262), new(0, -24));
        noTasksText.Picture(Icons.Portrait("character_ned-happy-half"), 250).Object.Pinned(Vector2.Zero, new(250), new(Theme.Space, 0));
        noTasksText.Text(new LocalizedText(Texts.HubTasks, "no_tags"), Theme.Heading with { Size = 28, Align = TextAlign.Centre }).Object.Pinned(new(1, 0.5f), new(450, 150), new(-Theme.Far, 0));
    }

    /// <summary>Distributes the tags over the width of the string.</summary>
    void Spread(int count)
    {
        var step = Math.Clamp(Tags * TagStep / Math.Max(1, count), TagStep, MostTagStep);
        for (var index = 0; index < count; index++)
            tags[index].Rect.AnchoredPosition = new((index - (count - 1) / 2f) * step, -18);
    }

    void BuildChest(SceneObject home)
    {
        var foot = home.Child("chest").Pinned(new(0.5f, 0), new(1100, 148), new(0, -4));
        mbGlow = foot.Icon("glow", 250).Object.Pinned(new(0.5f), new(250), new(0, 10));
        mbIcon = foot.Picture(null, Chest);
        mbIcon.Object.Pinned(new(0.5f), new(Chest), new(0, 4));
        locks = [.. Enumerable.Range(0, Tags).Select(index => foot.Icon("lock", 34).Object.Pinned(new(0.5f), new(34), new((index - (Tags - 1) / 2f) * 30, -30 - 7 * (index % 2))))];
        mbButton = foot.ActionButton(Style.Buy, new LocalizedText(Texts.HubTasks, "chest_ready"), CollectMB, 190, 54);
        mbButton.Object.Pinned(new(0.5f), new(190, 54), new(210, 0));
        mbText = foot.Text("", Theme.OnColour(18, Colour.FromHex("6B4526"), TextAlign.Left) with { Wraps = false });
        mbText.Object.Pinned(new(0.5f), new(330, 30), new(276, 0));
        foot.Text(new LocalizedText(Texts.HubTasks, "new_tasks"), Theme.OnColour(16, Colour.FromHex("6B4526"), TextAlign.Left) with { Wraps = false }).Object.Pinned(new(0, 0.5f), new(230, 24), new(20, 26));
        refreshTasksTimer = foot.Timer(160, onGlass: true);
        refreshTasksTimer.Object.Pinned(new(0, 0.5f), new(160, 34), new(20, -8));
    }
}
