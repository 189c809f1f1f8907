namespace Vantor;

/// <summary>Builds pages that list buildings of the city.</summary>
public static class CityLists
{
    const float Width = 1000, Height = 612, BelowTopBar = -42, BarRoom = 16;

    /// <summary>Width of a card in these lists.</summary>
    public const float CardWidth = Width - 2 * Theme.Wide - BarRoom;

    /// <summary>Height by which the character in the hint stands out above its background.</summary>
    const float HeadRoom = 36;

    const float HintHeight = 128;

    /// <summary>Builds a hint below a short list, in which a character explains how to get more entries.</summary>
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

    /// <summary>Shows the hint in the middle of the space that the rows leave free, or hides it if there isn't enough space.</summary>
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
