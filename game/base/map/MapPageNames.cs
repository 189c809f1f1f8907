namespace Vantor;

/// <summary>The pages and popups of the world map.</summary>
public static class MapPageNames
{
    public const string
        Map = "IN_GAMEPLAY_MAP",
        AuctionInfo = "IN_GAMEPLAY_INFO",
        InventoryFull = "POPUP_INVENTORY_FULL",
        InventoryFullBig5 = "POPUP_INVENTORY_FULL_BIG5",
        Invitation = "IN_AUCTION_INVITATION",
        SpecialAuction = "POPUP_SPECIAL_AUCTION";
}
