namespace Vantor;

/// <summary>Pages that list things of the city.</summary>
public static class CityLists
{
    const float Width = 1000, Height = 612, BelowTopBar = -42, BarRoom = 16;

    /// <summary>The width of a card in such a list.</summary>
    public const float CardWidth = Width - 2 * Theme.Wide - BarRoom;

    /// <summary>The speaker looks out of his ground by so much.</summary>
    const float HeadRoom = 36;

    const float HintHeight = 128;

    /// <summary>Somebody in the free half of a short list says how it gets longer.</summary>
    public static Text BuildHint(this SceneObject list, CharacterType speaker)
    {
        var hint = list.Child("hint").Pinned(new(0.5f, 0), new(CardWidth - Theme.Wide, HintHeight));
        hint.Add<Shape>(static shape => shape.Style = Theme.Well);
        hint.Person(speaker, ExpressionType.HAPPY, HintHeight + HeadRoom, CharacterSize.HALF).Object.Pinned(Vector2.Zero, new(HintHeight + HeadRoom), new(Theme.Space, 0));
        var bubble = hint.Child("bubble").Filling(Theme.Wide);
        bubble.Rect!.OffsetMin = new(HintHeight + HeadRoom + Theme.Wide, Theme.Room);
        bubble.Rect.OffsetMax = new(-Theme.Far, -Theme.Room);
        bubble.Add<Shape>(static shape => shape.Style = Theme.Card with { Radius = 24 });
        var text = bubble.Text("", Theme.Message with { Size = 20, MinSize = 14 });
        text.Object.Filling(Theme.Room);
        return text;
    }

    /// <summary>Lets him stand in the middle of what the rows leave free, if that is enough.</summary>
    public static void ShowHint(this Text hint, int rows, float rowHeight)
    {
        var place = hint.Object.Parent!.Parent!;
        var free = place.Parent!.Rect!.Size.Y - rows * rowHeight;
        place.SetActive(free >= HintHeight + HeadRoom);
        place.Rect!.AnchoredPosition = new(0, (free - HintHeight - HeadRoom) / 2);
    }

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
