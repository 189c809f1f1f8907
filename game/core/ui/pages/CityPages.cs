namespace Vantor;

/// <summary>Names of the pages that open over the city.</summary>
public static class CityPages
{
    public const string Main = "IN_MAIN_MENU";
    public const string VisitedCity = "IN_VISIT_CITY";
    public const string Settings = "IN_SETTINGS";

    /// <summary>An empty page. It is opened to hide all other pages while the player must see the city, for example during an upgrade.</summary>
    public const string EmptyPage = "IN_TRANSITION";
    public const string BuildingRadialMenu = "IN_BUILDING_RADIAL_SUB_MENU";
    public const string BuildingSubMenu = "IN_BUILDING_SUB_MENU";
    public const string BuildingSkins = "IN_BUILDING_SKINS";
    public const string UpgradePopup = "IN_POPUP_UPGRADE";

    /// <summary>An empty page behind the upgrade popup. It hides all other pages, so that the popup lies directly over the city.</summary>
    public const string UpgradeBackground = "IN_BUILDING_UPGRADE";
    public const string UpgradeCompleted = "IN_POPUP_UPGRADE_COMPLETED";
    public const string BuildMenu = "IN_BUILDING_SELECT";
    public const string BuildingInfo = "IN_BUILDING_INFO";
    public const string BuildingPlacement = "IN_BUILDING_EDIT";
    public const string RoadTrash = "IN_ROAD_MAINTENANCE";
    public const string CityIncome = "IN_CITY_INCOME";
    public const string CityUpgrades = "IN_CITY_UPGRADES";
    public const string BuyLot = "IN_BUY_LOT";
    public const string ConstructionTimer = "IN_BUILDING_BUILD";
    public const string BuildingRepair = "IN_BUILDING_REPAIR";
    public const string ParkingSpot = "IN_PARKING_SPOT";
    public const string VisitPopup = "IN_POPUP_VISIT_CITY";
    public const string BuyTicketsPopup = "IN_POPUP_BUY_TICKETS";
    public const string MaintenanceHelp = "IN_POPUP_CITY_MAINTENANCE";
    public const string ArchiveWarning = "IN_POPUP_ARCHIVE_BUILDING";
    public const string CannotDestroyPopup = "IN_POPUP_CANNOT_DESTROY";
    public const string BuildingBenefits = "IN_POPUP_BUILDING_BENEFITS";

    /// <summary>Checks whether a page is the main page of a city, either the player's own or a visited one.</summary>
    public static bool IsCityMainPage(string pageName) => pageName is Main or VisitedCity;

    /// <summary>Checks whether the city stays visible while a page is open.</summary>
    public static bool KeepsCityVisible(string page) =>
        page is Main or EmptyPage or BuildingRadialMenu or BuildingSubMenu or BuildMenu or BuildingInfo
            or BuildingPlacement or RoadTrash or BuyLot or ConstructionTimer or BuildingRepair or ParkingSpot;

    /// <summary>True if a city's main page is open without a popup.</summary>
    public static bool IsCityMainPageOpen => !GameData.Pages.HasPopupOpen && IsCityMainPage(GameData.Pages.currentPage);

    /// <summary>True if the main page of the player's city is open without a popup, and no <see cref="IPopupBlocker"/> is active.</summary>
    public static bool IsCityInView => GameData.Pages.currentPage == Main && !GameData.Pages.HasPopupOpen && !IPopupBlocker.IsAnyActive;

    /// <summary>True if no page lies over the city.</summary>
    public static bool IsNoPageOpen => GameData.Pages.currentPage is "" or EmptyPage;
}
