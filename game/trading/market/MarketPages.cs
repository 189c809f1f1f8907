using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.UI;

/// <summary>Names of the global market's pages.</summary>
static class MarketPages
{
    public const string Negotiations = "IN_NEGOTIATIONS_MENU", Choice = "IN_SELECT_NEGOTIATION_MENU", Buy = "IN_BUY_NEGOTIATION_VIEW";

    /// <summary>The page of one of the player's deals.</summary>
    public static string View(TypeNegotiation type) => $"IN_{type}_VIEW";

    /// <summary>The page on which the player chooses the item of a new deal.</summary>
    public static string Create(TypeNegotiation type) => $"IN_CREATE_{type}_MENU";

    /// <summary>The page on which the player sets the price of a new deal.</summary>
    public static string Set(TypeNegotiation type) => $"IN_SET_{type}_MENU";

    /// <summary>The page that lists other players' deals.</summary>
    public static string List(MenuType menu) => $"IN_BUY_{menu}_MENU";
}
