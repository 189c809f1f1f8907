namespace Vantor;

/// <summary>Names of the pages that open over the city.</summary>
public static class CityPages
{
    public const string
        Main = "IN_MAIN_MENU",
        Visit = "IN_VISIT_CITY",
        Settings = "IN_SETTINGS",

        // shown while something happens in the city that no page may cover
        Transition = "IN_TRANSITION",
        RadialMenu = "IN_BUILDING_RADIAL_SUB_MENU",
        SubMenu = "IN_BUILDING_SUB_MENU",
        Skins = "IN_BUILDING_SKINS",
        Upgrade = "IN_POPUP_UPGRADE",

        // open behind the upgrade popup; the city then shows only the upgraded building
        BuildingUpgrade = "IN_BUILDING_UPGRADE",
        UpgradeCompleted = "IN_POPUP_UPGRADE_COMPLETED",
        BuildMenu = "IN_BUILDING_SELECT",
        Info = "IN_BUILDING_INFO",
        Placement = "IN_BUILDING_EDIT",
        RoadTrash = "IN_ROAD_MAINTENANCE",
        Incomes = "IN_CITY_INCOME",
        Upgrades = "IN_CITY_UPGRADES",
        BuyLot = "IN_BUY_LOT",
        BuildTimer = "IN_BUILDING_BUILD",
        Repair = "IN_BUILDING_REPAIR",
        ParkingSpot = "IN_PARKING_SPOT",
        PopupVisit = "IN_POPUP_VISIT_CITY",
        PopupBuyTickets = "IN_POPUP_BUY_TICKETS",
        MaintenanceHelp = "IN_POPUP_CITY_MAINTENANCE",
        ArchiveWarning = "IN_POPUP_ARCHIVE_BUILDING",
        CannotDestroy = "IN_POPUP_CANNOT_DESTROY",
        Benefits = "IN_POPUP_BUILDING_BENEFITS";

    static readonly IPageQueuePause[] pauses = Kinds.CreateAll<IPageQueuePause>();

    /// <summary>Checks whether a page is the main page of a city, either the player's own or a visited one.</summary>
    public static bool IsCityMainPage(string page) => page is Main or Visit;

    /// <summary>Checks whether the city stays visible while a page is open.</summary>
    public static bool KeepsCityVisible(string page) =>
        page is Main or Transition or RadialMenu or SubMenu or BuildMenu or Info or Placement or RoadTrash or BuyLot or BuildTimer or Repair or ParkingSpot;

    /// <summary>True if a city's main page is open without a popup.</summary>
    public static bool IsCityMainPageOpen =>
        DataContainers.Get<RuntimePagesScriptable>().Data is { HasPopupOpen: false } pages && IsCityMainPage(pages.currentPage);

    /// <summary>True if the main page of the player's city is open without a popup, and no <see cref="IPageQueuePause"/> is active.</summary>
    public static bool IsCityInView => DataContainers.Get<RuntimePagesScriptable>().Data is { currentPage: Main, HasPopupOpen: false }
        && !Array.Exists(pauses, static pause => pause.IsActive);

    /// <summary>True if no page lies over the city.</summary>
    public static bool IsNoneOpen => DataContainers.Get<RuntimePagesScriptable>().Data.currentPage is "" or Transition;
}
