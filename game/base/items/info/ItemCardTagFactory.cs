namespace Vantor.UI.Kit;

/// <summary>
/// Creates the dark labels at the edges of an item card. They say, for example, what a workshop would make from the item and how long it takes.
/// </summary>
public static class ItemCardTagFactory
{
    /// <summary>How far a label extends beyond the edge of its card.</summary>
    const float Overhang = 15;
    const float Height = 20;

    /// <summary>Adds a short label to the upper edge of a card, for example for a duration.</summary>
    public static SceneObject AddTagAtTop(this SceneObject card) => AddTag(card, "time", Anchor.Top, width: 78, Overhang);

    /// <summary>Adds a label to the lower edge of a card. It is as wide as the card.</summary>
    public static SceneObject AddTagAtBottom(this SceneObject card) =>
        AddTag(card, "yield", Anchor.Bottom, width: ItemCardFactory.SmallCardSize.X, -Overhang);

    static SceneObject AddTag(SceneObject card, string name, Vector2 edge, float width, float verticalOffset)
    {
        var tag = card.AddChild(name).PinAt(edge, size: new(width, Height), offset: new(0, verticalOffset));
        tag.AddBackground(Theme.Pill);
        return tag;
    }

    /// <summary>Adds an empty text that fills a label.</summary>
    public static Text AddTagText(this SceneObject tag)
    {
        var text = tag.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 8 });
        text.FillParent(2);
        return text;
    }
}
