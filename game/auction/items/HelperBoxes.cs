namespace Vantor;

/// <summary>Checks what a box in a storage unit contains.</summary>
public static class HelperBoxes
{
    static bool ContainsItem(ItemView box, Predicate<RuntimeItemData> test) =>
        box.boxedItems.Exists(item => item.itemData is not null && test(item.itemData));

    static bool ContainsItem(ItemView box, Rarity rarity) => ContainsItem(box, item => item.Definition.rarity == rarity);

    public static bool HasCommonItem(ItemView box) => ContainsItem(box, Rarity.COMMON);

    public static bool HasUncommonItem(ItemView box) => ContainsItem(box, Rarity.UNCOMMON);

    public static bool HasRareItem(ItemView box) => ContainsItem(box, Rarity.RARE);

    public static bool HasEpicItem(ItemView box) => ContainsItem(box, Rarity.EPIC);

    public static bool HasLegendaryItem(ItemView box) => ContainsItem(box, Rarity.LEGENDARY);

    public static bool HasCollectionItem(ItemView box) => ContainsItem(box, static item => item.Definition.HasCollection());

    public static bool HasNewItem(ItemView box) => ContainsItem(box, static item => item.isNew);

    /// <summary>Checks whether a box contains an item that is new to the player, and not one of the cheap common items.</summary>
    public static bool HasNewNonCheapItem(ItemView box) => ContainsItem(box, static item =>
    {
        var isCheap = item.Definition.rarity <= Rarity.COMMON && item.price < NewItemCollected.AVERAGE_COMMON_THRESHOLD;
        return item.isNew && !isCheap;
    });

    /// <summary>Checks whether a box is valuable enough to be opened in front of the player.</summary>
    public static bool IsValuableBox(ItemView box) => HasNewNonCheapItem(box) || HasEpicItem(box) || HasLegendaryItem(box) || HasCollectionItem(box);
}
