namespace Vantor.UI;

partial class TasksPage
{
    const int Tags = 5;
    const float TagWidth = 206, TagHeight = 272, TagSpacing = 227, MaxTagSpacing = 262, ChestSize = 150;

    public static UIPage Build<T>(SceneObject parent) where T : TasksPage, new()
    {
        var root = parent.Child("tasks").FillParent();
        var page = root.Add<UIPage>();
        root.Add<T>(tasks =>
        {
            tasks.BuildTags(root);
            tasks.BuildChest(root);
            tasks.popupRefreshView = TaskPopupRefreshView.Build(root);
            page.transitions = [root.AddStaggeredTransition()];
            page.onEnterPage.Add(tasks.OnEnterPage);
            page.onExitPage.Add(tasks.OnExitPage);
        });
        return page;
    }

    void BuildTags(SceneObject parent)
    {
        parent.Child("string").PinAt(new(0.5f, 1), new(1110, 5), new(0, -10))
            .AddBackground(new() { Fill = Colour.FromHex("E8D6AE"), FillBelow = Colour.FromHex("B99A62"), Radius = 3 });
        tags = [.. Enumerable.Range(0, Tags).Select(index =>
        {
            var tag = TaskItemView.Build(parent, this, new(TagWidth, TagHeight));
            tag.Object.PinAt(new(0.5f, 1), new(TagWidth, TagHeight), new(0, -18));
            tag.Object.LocalAngles = new(0, 0, index % 2 == 0 ? -1.4f : 1.2f);
            return tag;
        })];
        noTasksText = parent.PaperSheet(new(760, 262), 1, "no tasks");
        noTasksText.PinAt(new(0.5f, 1), new(760, 262), new(0, -24));
        noTasksText.Picture(Icons.Portrait("character_ned-happy-half"), 250).Object.PinAt(Vector2.Zero, new(250), new(Theme.SpacingS, 0));
        noTasksText.Text(new LocalizedText(Texts.HubTasks, "no_tags"), Theme.Heading with { Size = 28, Align = TextAlign.Centre }).Object
            .PinAt(new(1, 0.5f), new(450, 150), new(-Theme.SpacingXL, 0));
    }

    /// <summary>Distributes the visible luggage tags over the width of the string on which they hang.</summary>
    void ArrangeTags(int count)
    {
        var spacing = Math.Clamp(Tags * TagSpacing / Math.Max(1, count), TagSpacing, MaxTagSpacing);
        for (var index = 0; index < count; index++)
            tags[index].Rect.AnchoredPosition = new((index - (count - 1) / 2f) * spacing, -18);
    }

    void BuildChest(SceneObject parent)
    {
        var chestArea = parent.Child("chest").PinAt(new(0.5f, 0), new(1100, 148), new(0, -4));
        mbGlow = chestArea.Icon("glow", 250).Object.PinAt(new(0.5f), new(250), new(0, 10));
        mbIcon = chestArea.Picture(null, ChestSize);
        mbIcon.Object.PinAt(new(0.5f), new(ChestSize), new(0, 4));
        locks = [.. Enumerable.Range(0, Tags).Select(index => chestArea.Icon("lock", 34).Object
            .PinAt(new(0.5f), new(34), new((index - (Tags - 1) / 2f) * 30, -30 - 7 * (index % 2))))];
        mbButton = chestArea.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.HubTasks, "chest_ready"), CollectMB, 190, 54);
        mbButton.Object.PinAt(new(0.5f), new(190, 54), new(210, 0));
        mbText = chestArea.Text("", Theme.TextOnColour(18, Colour.FromHex("6B4526"), TextAlign.Left) with { Wraps = false });
        mbText.Object.PinAt(new(0.5f), new(330, 30), new(276, 0));
        chestArea.Text(new LocalizedText(Texts.HubTasks, "new_tasks"),
            Theme.TextOnColour(16, Colour.FromHex("6B4526"), TextAlign.Left) with { Wraps = false }).Object.PinAt(new(0, 0.5f), new(230, 24), new(20, 26));
        refreshTasksTimer = chestArea.Timer(160, isOnDarkBackground: true);
        refreshTasksTimer.Object.PinAt(new(0, 0.5f), new(160, 34), new(20, -8));
    }
}
