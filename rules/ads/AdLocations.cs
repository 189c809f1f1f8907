namespace Vantor;

/// <summary>The ids of all places in the game that offer a rewarded ad. Their limits and rewards are in <see cref="RewardedAdConfig" />.</summary>
public static class AdLocations
{
    public const string
        CityGift = "CityBuilding~CityFreeReward", HurryBuilding = "CityBuilding~HurryUpBuild", HurryUpgrade = "CityBuilding~HurryUpUpgrade",
        AllIncome = "IncomeMenu~CollectAll", Entry = "Energy~Discount", Trailer = "Haul~RentBucket", HaulSale = "Haul~Sale",
        NextBuyer = "Pawnshop~NextOffer", TakeBack = "Pawnshop~CancelOffer", RepairChance = "RepairShop~Probability",
        HurryCrane = "Dismantle~HurryUpFrame", HurryHall = "Assembly~HurryUp", Part = "Assembly~Part", Mission = "Mission~CollectReward", DailyGift = "DailyRewards~RewardBoost",
        Hunt = "Scavenge~MultiplyRewards", Level = "LevelUp~DoubleRewards", NewBins = "Dumpster~NewAttempt",
        NewStalls = "FleaMarket~ResetOffers", Haggling = "FleaMarket~ExtraBargain", HurryScout = "Scout~HurryUp";

    /// <summary>Returns the id of the ad that rents an additional slot in a shop for a day.</summary>
    public static string PlaceIn(BuildingType shop) => $"{NameOf(shop)}~Slot";

    /// <summary>Returns the id of the ad that shortens the waiting time in a workshop.</summary>
    public static string HurryIn(BuildingType shop) => $"{NameOf(shop)}~HurryUp";

    /// <summary>Returns the id of the ad that pays for a power-up in an auction.</summary>
    public static string Help(string powerUpId) => $"PowerUp~{powerUpId}";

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
