namespace Vantor.UI;

/// <summary>A row of item pictures in the colours of their rarity. The most valuable items come first.</summary>
public sealed class ItemPictureRow : Component
{
    const float Margin = 6;

    readonly List<(BoxGraphic Card, Image Picture)> itemCells = [];
    Text otherCountText = null!;

    /// <param name="maxItems">The largest number of items to show. A number after them tells how many more there are.</param>
    public static ItemPictureRow Build(SceneObject parent, int maxItems, float pictureSize, TextStyle? textStyle = null)
    {
        var row = parent.AddRow(spacing: Theme.SpacingXS, name: "finds").SetSize(height: pictureSize).AlignChildren(Anchor.Centre);
        return row.Add<ItemPictureRow>(pictureRow =>
        {
            for (var index = 0; index < maxItems; index++)
            {
                var card = row.AddChild("find").SetSize(pictureSize, pictureSize);
                var picture = card.AddEmptyPicture(pictureSize - 2 * Margin);
                picture.FillParent(Margin);
                pictureRow.itemCells.Add((card.Add<BoxGraphic>(), picture));
            }

            pictureRow.otherCountText = row.AddEmptyText((textStyle ?? Theme.Number) with { FontSize = pictureSize * 0.32f });
        });
    }

    /// <summary>Shows the most valuable items, and how many more there are. Leaves out trash and boxes.</summary>
    public void ShowItems(IEnumerable<RuntimeItemData> items)
    {
        var sortedItems = items.Where(static item => !item.isTrash && !item.isBox).OrderByDescending(static item => item.price).ToList();

        // negative if there are more cells than items
        var hiddenCount = sortedItems.Count - itemCells.Count;
        otherCountText.Content = hiddenCount > 0 ? $"+{hiddenCount}" : "";

        foreach (var (index, (card, picture)) in itemCells.Index())
        {
            var hasItem = index < sortedItems.Count;
            card.Object.SetActive(hasItem);
            if (hasItem)
                ShowItem(sortedItems[index], card, picture);
        }
    }

    static void ShowItem(RuntimeItemData item, BoxGraphic card, Image picture)
    {
        var colour = HelperConvertAndFormat.GetRarityColor(item.Definition.rarity);
        card.Style = Theme.Card with
        {
            FillColour = Colour.Lerp(colour, Colour.White, 0.7f),
            GradientBottomColour = Colour.Lerp(colour, Colour.White, 0.35f),
            EdgeColour = colour,
        };
        picture.Picture = Icons.GetModelPicture(item.itemConfigId);
    }
}
