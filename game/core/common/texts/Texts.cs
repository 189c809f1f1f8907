namespace Vantor;

/// <summary>The string tables, by the part of the game that they belong to.</summary>
public static class Texts
{
    public const string
        Assemble = "Vantor4AssembleLocalization",
        Auction = "Vantor4AuctionLocalization",
        Base = "Vantor4BaseLocalization",
        Buildings = "Vantor4BuildingsLocalization",
        Catalog = "Vantor4CatalogLocalization",
        CharactersAuction = "Vantor4CharactersAuctionLocalization",
        Characters = "Vantor4CharactersLocalization",
        Collection = "Vantor4CollectionLocalization",
        CollectionLore = "Vantor4CollectionLoreLocalization",
        CollectionNames = "Vantor4CollectionNamesLocalization",
        College = "Vantor4CollegeLocalization",
        DailyTasks = "Vantor4DailyTasksLocalization",
        DecorationBuildings = "Vantor4DecorationBuildingsLocalization",
        Dismantle = "Vantor4DismantleLocalization",
        FleaMarket = "Vantor4FleaMarketLocalization",
        Gallery = "Vantor4GalleryLocalization",
        GlobalMarket = "Vantor4GlobalMarketLocalization",
        Haul = "Vantor4HaulLocalization",
        HaulShop = "Vantor4HaulShopLocalization",
        HubTasks = "Vantor4HubTasksLocalization",
        Items = "Vantor4ItemsLocalization",
        ItemsLoreBigFive = "Vantor4ItemsLoreBigFiveLocalization",
        ItemsLore = "Vantor4ItemsLoreLocalization",
        League = "Vantor4LeagueLocalization",
        LocalNotification = "Vantor4LocalNotificationLocalization",
        MissionContext = "Vantor4MissionContextLocalization",
        Missions = "Vantor4MissionsLocalization",
        NetworthLevels = "Vantor4NetworthLevelsLocalization",
        Pawnshop = "Vantor4PawnshopLocalization",
        PiggyBank = "Vantor4PiggyBankLocalization",
        RepairShop = "Vantor4RepairShopLocalization",
        SeasonPass = "Vantor4SeasonPassLocalization",
        Skins = "Vantor4SkinsLocalization",
        StatuesBuildings = "Vantor4StatuesBuildingsLocalization",
        Tasks = "Vantor4TasksLocalization",
        VisitAndMaintenance = "Vantor4VisitAndMaintenanceLocalization",
        Store = "StoreLocalization";
}
