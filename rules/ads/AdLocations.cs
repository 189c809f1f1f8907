namespace Vantor;

/// <summary>The ids of all places in the game that offer a rewarded ad. Their limits and rewards are in <see cref="RewardedAdConfig" />.</summary>
public static class AdLocations
{
    public const string
        CityGift = "CityBuilding~CityFreeReward", HurryBuilding = "CityBuilding~HurryUpBuild", HurryUpgrade = "CityBuilding~HurryUpUpgrade",
        CollectAllIncome = "IncomeMenu~CollectAll", AuctionEntry = "Energy~Discount", CarBucket = "Haul~RentBucket", HaulSale = "Haul~Sale",
        NextBuyer = "Pawnshop~NextOffer", TakeItemBack = "Pawnshop~CancelOffer", RepairChance = "RepairShop~Probability",
        HurryFrameDismantling = "Dismantle~HurryUpFrame", HurryAssembly = "Assembly~HurryUp",
        AssemblyPart = "Assembly~Part", MissionReward = "Mission~CollectReward", DailyGift = "DailyRewards~RewardBoost",
        ScavengeReward = "Scavenge~MultiplyRewards", LevelUpReward = "LevelUp~DoubleRewards", DumpsterAttempt = "Dumpster~NewAttempt",
        FleaMarketOffers = "FleaMarket~ResetOffers", ExtraBargain = "FleaMarket~ExtraBargain", HurryScout = "Scout~HurryUp";

    /// <summary>Returns the id of the ad that rents an additional slot in a shop for a day.</summary>
    public static string GetSlotRentalId(BuildingType shop) => $"{NameOf(shop)}~Slot";

    /// <summary>Returns the id of the ad that shortens the waiting time in a workshop.</summary>
    public static string GetHurryUpId(BuildingType shop) => $"{NameOf(shop)}~HurryUp";

    /// <summary>Returns the id of the ad that pays for a power-up in an auction.</summary>
    public static string GetPowerUpId(string powerUpId) => $"PowerUp~{powerUpId}";

    static string NameOf(BuildingType shop) => shop switch
    {
        BuildingType.PAWNSHOP => "Pawnshop",
        BuildingType.CLEANING => "Cleaning",
        BuildingType.REPAIRSHOP => "RepairShop",
        BuildingType.COLLEGE => "College",
        BuildingType.DISMANTLE => "Dismantle",
        _ => throw new ArgumentOutOfRangeException(nameof(shop), shop, "No plays are offered there"),
    };
}
