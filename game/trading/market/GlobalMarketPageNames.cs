using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.UI;

/// <summary>Names of the global market's pages.</summary>
static class GlobalMarketPageNames
{
    public const string OwnDealList = "IN_NEGOTIATIONS_MENU", DealTypeChoice = "IN_SELECT_NEGOTIATION_MENU", OtherPlayersDeal = "IN_BUY_NEGOTIATION_VIEW";

    /// <summary>Returns the name of the page that shows one of the player's own deals.</summary>
    public static string GetOwnDealPageName(TypeNegotiation dealType) => $"IN_{dealType}_VIEW";

    /// <summary>Returns the name of the page on which the player chooses the item for a new deal.</summary>
    public static string GetNewDealItemListPageName(TypeNegotiation dealType) => $"IN_CREATE_{dealType}_MENU";

    /// <summary>Returns the name of the page on which the player sets the price of a new deal.</summary>
    public static string GetNewDealPricePageName(TypeNegotiation dealType) => $"IN_SET_{dealType}_MENU";

    /// <summary>Returns the name of the page that lists the deals of other players.</summary>
    public static string GetOtherPlayersDealListPageName(MenuType marketTab) => $"IN_BUY_{marketTab}_MENU";
}
