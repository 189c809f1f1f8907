namespace Vantor;

/// <summary>Pages that list things of the city.</summary>
public static class CityLists
{
    const float Width = 1000, Height = 612, BelowTopBar = -42, BarRoom = 16;

    /// <summary>The width of a card in such a list.</summary>
    public const float CardWidth = Width - 2 * Theme.Wide - BarRoom;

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
