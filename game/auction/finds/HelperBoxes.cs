namespace Vantor;

/// <summary>Checks what a box in a storage unit contains.</summary>
public static class HelperBoxes
{
    static bool Holds(ItemView box, Predicate<RuntimeItemData> test) => box.boxedItems.Exists(item => item.itemData is { } data && test(data));

    static bool Holds(ItemView box, Rarity rarity) => Holds(box, item => item.Kind.rarity == rarity);

    public static bool HasCommonItem(ItemView box) => Holds(box, Rarity.COMMON);

    public static bool HasUncommonItem(ItemView box) => Holds(box, Rarity.UNCOMMON);

    public static bool HasRareItem(ItemView box) => Holds(box, Rarity.RARE);

    public static bool HasEpicItem(ItemView box) => Holds(box, Rarity.EPIC);

    public static bool HasLegendaryItem(ItemView box) => Holds(box, Rarity.LEGENDARY);

    public static bool HasCollectionItem(ItemView box) => Holds(box, static item => item.Kind.HasCollection());

    public static bool HasNewItem(ItemView box) => Holds(box, static item => item.isNew);

    public static bool HasNewNonCheapItem(ItemView box) =>
        Holds(box, static item => item.isNew && (item.Kind.rarity > Rarity.COMMON || item.price >= NewItemCollected.AVERAGE_COMMON_THRESHOLD));

    /// <summary>Checks whether a box is valuable enough to be opened in front of the player.</summary>
    public static bool IsValuableBox(ItemView box) => HasNewNonCheapItem(box) || HasEpicItem(box) || HasLegendaryItem(box) || HasCollectionItem(box);
}
