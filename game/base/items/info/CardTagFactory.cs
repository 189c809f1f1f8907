namespace Vantor.UI.Kit;

/// <summary>Creates the dark labels at the edges of an item card. They say what a workshop would make from the item, and how long it takes.</summary>
public static class CardTagFactory
{
    const float Height = 20, Overhang = 15;

    public static SceneObject AddTagAbove(this SceneObject card) => Tag(card, "time", new(0.5f, 1), 78, Overhang);

    public static SceneObject AddTagBelow(this SceneObject card) => Tag(card, "yield", new(0.5f, 0), ItemCardFactory.CellSize.X, -Overhang);

    static SceneObject Tag(SceneObject card, string name, Vector2 edge, float width, float offset)
    {
        var tag = card.Child(name).PinAt(edge, new(width, Height), new(0, offset));
        tag.AddBackground(Theme.Pill);
        return tag;
    }

    public static Text AddTagText(this SceneObject tag)
    {
        var text = tag.Text("", Theme.TextOnGlass with { Size = 13, MinSize = 8 });
        text.Object.FillParent(2);
        return text;
    }
}
