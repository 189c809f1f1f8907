using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.UI;

/// <summary>What is shown in the market hall, by name.</summary>
static class MarketPages
{
    public const string Negotiations = "IN_NEGOTIATIONS_MENU", Choice = "IN_SELECT_NEGOTIATION_MENU", Buy = "IN_BUY_NEGOTIATION_VIEW";

    /// <summary>One of the player's deals.</summary>
    public static string View(TypeNegotiation type) => $"IN_{type}_VIEW";

    /// <summary>Which find a new deal is about.</summary>
    public static string Create(TypeNegotiation type) => $"IN_CREATE_{type}_MENU";

    /// <summary>What it is worth to the player.</summary>
    public static string Set(TypeNegotiation type) => $"IN_SET_{type}_MENU";

    /// <summary>Other people's deals.</summary>
    public static string List(MenuType menu) => $"IN_BUY_{menu}_MENU";
}
