namespace Vantor;

/// <summary>Names of the string tables with the game's texts. Features add their own tables with an extension of this class.</summary>
public static class TextTables
{
    public const string VehicleAssembly = "Vantor4AssembleLocalization";
    public const string Auction = "Vantor4AuctionLocalization";
    public const string Common = "Vantor4BaseLocalization";
    public const string Buildings = "Vantor4BuildingsLocalization";
    public const string Catalog = "Vantor4CatalogLocalization";
    public const string CharactersAuction = "Vantor4CharactersAuctionLocalization";
    public const string Characters = "Vantor4CharactersLocalization";
    public const string Collection = "Vantor4CollectionLocalization";
    public const string City = "CityLocalization";
    public const string CollectionLore = "Vantor4CollectionLoreLocalization";
    public const string CollectionNames = "Vantor4CollectionNamesLocalization";
    public const string College = "Vantor4CollegeLocalization";
    public const string DailyTasks = "Vantor4DailyTasksLocalization";
    public const string DecorationBuildings = "Vantor4DecorationBuildingsLocalization";
    public const string Dismantling = "Vantor4DismantleLocalization";
    public const string FleaMarket = "Vantor4FleaMarketLocalization";
    public const string Rewards = "GainsLocalization";
    public const string Gallery = "Vantor4GalleryLocalization";
    public const string GlobalMarket = "Vantor4GlobalMarketLocalization";
    public const string Haul = "Vantor4HaulLocalization";
    public const string HaulShop = "Vantor4HaulShopLocalization";
    public const string HubTasks = "Vantor4HubTasksLocalization";
    public const string Items = "Vantor4ItemsLocalization";
    public const string ItemsLoreBigFive = "Vantor4ItemsLoreBigFiveLocalization";
    public const string ItemsLore = "Vantor4ItemsLoreLocalization";
    public const string UiKit = "KitLocalization";
    public const string League = "Vantor4LeagueLocalization";
    public const string Map = "MapLocalization";
    public const string LocalNotification = "Vantor4LocalNotificationLocalization";
    public const string MissionContext = "Vantor4MissionContextLocalization";
    public const string Missions = "Vantor4MissionsLocalization";
    public const string NetworthLevels = "Vantor4NetworthLevelsLocalization";
    public const string Pawnshop = "Vantor4PawnshopLocalization";
    public const string PiggyBank = "Vantor4PiggyBankLocalization";
    public const string RepairShop = "Vantor4RepairShopLocalization";
    public const string SeasonPass = "Vantor4SeasonPassLocalization";
    public const string Skins = "Vantor4SkinsLocalization";
    public const string StartUp = "StartUpLocalization";
    public const string StatuesBuildings = "Vantor4StatuesBuildingsLocalization";
    public const string Tasks = "Vantor4TasksLocalization";
    public const string VisitAndMaintenance = "Vantor4VisitAndMaintenanceLocalization";
    public const string Store = "StoreLocalization";
}
