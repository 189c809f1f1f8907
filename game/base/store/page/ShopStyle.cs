namespace Vantor.UI;

/// <summary>The look of the shop in which a group of products is sold.</summary>
/// <param name="Name">The end of the names of the shop's 3D models.</param>
/// <param name="ShopkeeperOffset">The shopkeeper's distance from the middle of the shop.</param>
/// <param name="SteamOffset">The position of a steaming cup on the counter, or null if there is none.</param>
/// <param name="SpeaksAboveHead">True if the speech balloon is above the shopkeeper's head. Beside it, it would cover an important part of the shop.</param>
public sealed record ShopStyle(string Name, CharacterType Shopkeeper, string AwningColour, string StripeColour,
    float ShopkeeperOffset = 0, float? SteamOffset = null, bool SpeaksAboveHead = false)
{
    static readonly Dictionary<string, ShopStyle> stylesByName = new ShopStyle[]
    {
        new("HCGroup", CharacterType.KAITLYN, "F4BE4A", "FFF6E0"),
        new("SCGroup", CharacterType.EDGAR, "3C6E55", "F4E6C8", -190, SpeaksAboveHead: true),
        new("ENERGYGroup", CharacterType.CRISTOPHER, "3BA7A0", "FFF3DC", SteamOffset: -195),
        new("boxes", CharacterType.ZAIRE, "E2574C", "FFF6E0"),
        new("power_ups", CharacterType.SARAH, "5E2A2A", "F4D9A8"),
        new("ResourcePackages", CharacterType.DAREZEDIV, "F2913D", "FFF3DC"),
        new("offers", CharacterType.NED, "F2913D", "FFF6E0"),
        new("daily", CharacterType.AVA, "3E8E58", "FFF6E0"),
    }.ToDictionary(static style => style.Name);

    /// <summary>
    /// Returns the look of the shop that sells a group of products. A group without a look of its own gets a plain shop in the group's colour.
    /// </summary>
    public static ShopStyle GetStyle(GroupVisualData productGroup) =>
        stylesByName.GetValueOrDefault(productGroup.groupId) ?? new("", CharacterType.BOB, GetGroupColour(productGroup), StripeColour: "FFF6E0");

    static string GetGroupColour(GroupVisualData productGroup) => productGroup.visualStyle switch
    {
        StoreSettings.GroupStyle.DEFAULT_GOLD => "E59A12",
        StoreSettings.GroupStyle.DEFAULT_BLUE => "2C86C4",
        _ => "8455D6",
    };

    /// <summary>Returns the shopkeeper who sells a product. Products that are in no shop are sold by Ned.</summary>
    public static CharacterType GetShopkeeper(ProductData product)
    {
        var allGroups = GameData.StoreSettings.storeData.storeVisual.SelectMany(static store => store.groups);
        var group = allGroups.FirstOrDefault(group => group.products.Exists(entry => entry.gameProductId == product.gameProductId));
        return group is null ? CharacterType.NED : GetStyle(group).Shopkeeper;
    }

    public string WallModelName => Name.Length > 0 ? $"store_shop_{Name}" : "store_shop";
    public string CounterModelName => Name.Length > 0 ? $"store_counter_{Name}" : "store_counter";
}
