namespace Vantor.UI.Kit;

/// <summary>
/// Creates the dark labels at the edges of an item card. They say, for example, what a workshop would make from the item and how long it takes.
/// </summary>
public static class ItemCardTagFactory
{
    const float Height = 20, Overhang = 15;

    public static SceneObject AddTagAtTop(this SceneObject card) => AddTag(card, "time", new(0.5f, 1), 78, Overhang);

    public static SceneObject AddTagAtBottom(this SceneObject card) => AddTag(card, "yield", new(0.5f, 0), ItemCardFactory.SmallCardSize.X, -Overhang);

    static SceneObject AddTag(SceneObject card, string name, Vector2 edge, float width, float offset)
    {
        var tag = card.AddChild(name).PinAt(edge, size: new(width, Height), offset: new(0, offset));
        tag.AddBackground(Theme.Pill);
        return tag;
    }

    public static Text AddTagText(this SceneObject tag)
    {
        var text = tag.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 8 });
        text.FillParent(2);
        return text;
    }
}
