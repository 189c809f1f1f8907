namespace Vantor.UI;

/// <summary>A row of items in the colours of their rarity, the most valuable ones first.</summary>
public sealed class ItemStrip : Component
{
    const float Margin = 6;

    readonly List<(BoxGraphic Card, Image Picture)> places = [];
    Text others = null!;

    /// <param name="most">The largest number of items to show. A number stands for all others.</param>
    public static ItemStrip Build(SceneObject parent, int most, float size, TextStyle? letters = null)
    {
        var row = parent.Row(null, Theme.SpacingXS, name: "finds").CentreChildren();
        row.SetSize(height: size).Get<RowLayout>()!.Alignment = new(0.5f);
        return row.Add<ItemStrip>(strip =>
        {
            for (var place = 0; place < most; place++)
            {
                var card = row.Child("find").SetSize(size, size);
                var picture = card.Picture(null, size - 2 * Margin);
                picture.Object.FillParent(Margin);
                strip.places.Add((card.Add<BoxGraphic>(), picture));
            }
            strip.others = row.Text("", (letters ?? Theme.Number) with { Size = size * 0.32f });
        });
    }

    public void Show(IEnumerable<RuntimeItemData> items)
    {
        var best = items.Where(static item => !item.isTrash && !item.isBox).OrderByDescending(static item => item.price).ToList();
        others.Content = best.Count > places.Count ? $"+{best.Count - places.Count}" : "";
        foreach (var (index, (card, picture)) in places.Index())
        {
            card.Object.SetActive(index < best.Count);
            if (index >= best.Count)
                continue;
            var colour = HelperConvertAndFormat.GetRarityColor(best[index].Kind.rarity);
            card.Style = Theme.Card with
            {
                Fill = Colour.Lerp(colour, Colour.White, 0.7f),
                FillBelow = Colour.Lerp(colour, Colour.White, 0.35f),
                EdgeColour = colour,
            };
            picture.Picture = Icons.Portrait(best[index].itemConfigId);
        }
    }
}
