namespace Vantor;

/// <summary>The pages that the city's things open.</summary>
public static class CityPages
{
    public const string
        Main = "IN_MAIN_MENU",
        Visit = "IN_VISIT_CITY",
        Settings = "IN_SETTINGS",

        // nothing lies over the city while something happens in it
        Transition = "IN_TRANSITION",
        RadialMenu = "IN_BUILDING_RADIAL_SUB_MENU",
        SubMenu = "IN_BUILDING_SUB_MENU",
        Skins = "IN_BUILDING_SKINS",
        Upgrade = "IN_POPUP_UPGRADE",

        // lies below the upgrades of a building: the city shows nothing but that building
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

    static readonly IQueuePause[] pauses = Kinds.Make<IQueuePause>();

    /// <summary>The page of a town itself: the player's own, or a neighbour's.</summary>
    public static bool IsTown(string page) => page is Main or Visit;

    /// <summary>A page about something in the town, which stays in view.</summary>
    public static bool IsBesideTown(string page) => page is Main or Transition or RadialMenu or SubMenu or BuildMenu or Info or Placement or RoadTrash or BuyLot or BuildTimer or Repair or ParkingSpot;

    /// <summary>The player looks at a town, and has opened nothing there.</summary>
    public static bool IsTownOpen => Containers.Get<RuntimePagesScriptable>().Data is { HasPopupOpen: false } pages && IsTown(pages.currentPage);

    /// <summary>Neither a popup nor boxes nor new collections lie over the town.</summary>
    public static bool IsInView => Containers.Get<RuntimePagesScriptable>().Data is { currentPage: Main, HasPopupOpen: false } && !Array.Exists(pauses, static pause => pause.IsOn);

    /// <summary>Nothing lies over the city.</summary>
    public static bool AreHidden => Containers.Get<RuntimePagesScriptable>().Data.currentPage is "" or Transition;
}
