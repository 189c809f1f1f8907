using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.UI;

/// <summary>Names of the global market's pages.</summary>
static class GlobalMarketPageNames
{
    public const string OwnDeals = "IN_NEGOTIATIONS_MENU", DealType = "IN_SELECT_NEGOTIATION_MENU", OtherDeal = "IN_BUY_NEGOTIATION_VIEW";

    /// <summary>The page of one of the player's deals.</summary>
    public static string OwnDeal(TypeNegotiation type) => $"IN_{type}_VIEW";

    /// <summary>The page on which the player chooses the item of a new deal.</summary>
    public static string ItemList(TypeNegotiation type) => $"IN_CREATE_{type}_MENU";

    /// <summary>The page on which the player sets the price of a new deal.</summary>
    public static string Price(TypeNegotiation type) => $"IN_SET_{type}_MENU";

    /// <summary>The page that lists other players' deals.</summary>
    public static string OtherDeals(MenuType menu) => $"IN_BUY_{menu}_MENU";
}
