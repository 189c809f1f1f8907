namespace Vantor;

/// <summary>Pages that list things of the city.</summary>
public static class CityLists
{
    const float Width = 1000, Height = 612, BelowTopBar = -42, BarRoom = 16;

    /// <summary>The width of a card in such a list.</summary>
    public const float CardWidth = Width - 2 * Theme.Wide - BarRoom;

    const float HintHeight = 190;

    /// <summary>Says in the free half of a short list how it gets longer.</summary>
    public static SceneObject BuildHint(this SceneObject list, LocalizedText text) => list.Column(hint =>
    {
        hint.Emblem(Icons.Get("building"));
        hint.Text(text, Theme.Message);
    }, name: "hint").Pinned(new(0.5f, 0), new(480, HintHeight - Theme.Far), new(0, Theme.Far));

    /// <summary>Shows the hint where rows leave room for it.</summary>
    public static void ShowHint(this SceneObject hint, int rows, float rowHeight) => hint.SetActive(rows * rowHeight + HintHeight <= hint.Parent!.Rect!.Size.Y);

    public static UIPage ListPage(this SceneObject home, LocalizedText title, Action<SceneObject> build)
    {
        var window = home.Child("window").Filling();
        MenuParts.CityAround(window, HelperCity.GoToCityPage);
        var panel = window.Panel("", body =>
        {
            body.Get<ColumnGroup>()!.Spacing = Theme.Space;
            body.Get<ColumnGroup>()!.Padding = new Edges(Theme.Wide, Theme.Space, Theme.Wide, Theme.Room);
            build(body);
        }, Width, Height, HelperCity.GoToCityPage);
        panel.Rect!.AnchoredPosition = new(0, BelowTopBar);
        panel.Find("title")!.Get<Text>()!.Localized(title);
        var coming = home.Appearing(window, panel).Heard();
        return home.Add<UIPage>(page => page.transitions = [coming]);
    }
}
