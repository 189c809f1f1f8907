namespace Vantor.UI;

/// <summary>A row of item pictures in the colours of their rarity. The most valuable items come first.</summary>
public sealed class ItemStrip : Component
{
    const float Margin = 6;

    readonly List<(BoxGraphic Card, Image Picture)> places = [];
    Text others = null!;

    /// <param name="maxItems">The largest number of items to show. A number after them tells how many more there are.</param>
    public static ItemStrip Build(SceneObject parent, int maxItems, float size, TextStyle? textStyle = null)
    {
        var row = parent.Row(null, Theme.SpacingXS, name: "finds").CentreChildren();
        row.SetSize(height: size).Get<RowLayout>()!.Alignment = new(0.5f);
        return row.Add<ItemStrip>(strip =>
        {
            for (var index = 0; index < maxItems; index++)
            {
                var card = row.Child("find").SetSize(size, size);
                var picture = card.Picture(null, size - 2 * Margin);
                picture.Object.FillParent(Margin);
                strip.places.Add((card.Add<BoxGraphic>(), picture));
            }
            strip.others = row.Text("", (textStyle ?? Theme.Number) with { Size = size * 0.32f });
        });
    }

    public void Show(IEnumerable<RuntimeItemData> items)
    {
        var sortedItems = items.Where(static item => !item.isTrash && !item.isBox).OrderByDescending(static item => item.price).ToList();
        others.Content = sortedItems.Count > places.Count ? $"+{sortedItems.Count - places.Count}" : "";
        foreach (var (index, (card, picture)) in places.Index())
        {
            card.Object.SetActive(index < sortedItems.Count);
            if (index >= sortedItems.Count)
                continue;
            var colour = HelperConvertAndFormat.GetRarityColor(sortedItems[index].Kind.rarity);
            card.Style = Theme.Card with
            {
                Fill = Colour.Lerp(colour, Colour.White, 0.7f),
                FillBelow = Colour.Lerp(colour, Colour.White, 0.35f),
                EdgeColour = colour,
            };
            picture.Picture = Icons.Portrait(sortedItems[index].itemConfigId);
        }
    }
}
