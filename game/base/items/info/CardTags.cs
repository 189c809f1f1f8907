namespace Vantor.UI.Kit;

/// <summary>Creates the dark labels at the edges of a card, which say what a workshop would make of the item.</summary>
public static class CardTags
{
    const float Height = 20, Overhang = 15;

    public static SceneObject TagAbove(this SceneObject card) => Tag(card, "time", new(0.5f, 1), 78, Overhang);

    public static SceneObject TagBelow(this SceneObject card) => Tag(card, "yield", new(0.5f, 0), ItemCards.CellSize.X, -Overhang);

    static SceneObject Tag(SceneObject card, string name, Vector2 edge, float width, float offset)
    {
        var tag = card.Child(name).Pinned(edge, new(width, Height), new(0, offset));
        tag.Painted(Theme.Pill);
        return tag;
    }

    public static Text TagLine(this SceneObject tag)
    {
        var text = tag.Text("", Theme.OnGlass with { Size = 13, MinSize = 8 });
        text.Object.Filling(2);
        return text;
    }
}
