namespace Vantor;

/// <summary>The places in the game that offer a play, by the names under which their rules stand.</summary>
public static class AdLocations
{
    public const string
        CityGift = "CityBuilding~CityFreeReward", HurryBuilding = "CityBuilding~HurryUpBuild", HurryUpgrade = "CityBuilding~HurryUpUpgrade",
        AllIncome = "IncomeMenu~CollectAll", Entry = "Energy~Discount", Trailer = "Haul~RentBucket", HaulSale = "Haul~Sale",
        NextBuyer = "Pawnshop~NextOffer", TakeBack = "Pawnshop~CancelOffer", RepairChance = "RepairShop~Probability",
        HurryCrane = "Dismantle~HurryUpFrame", HurryHall = "Assembly~HurryUp", Part = "Assembly~Part", Mission = "Mission~CollectReward", DailyGift = "DailyRewards~RewardBoost",
        Hunt = "Scavenge~MultiplyRewards", Level = "LevelUp~DoubleRewards", NewBins = "Dumpster~NewAttempt",
        NewStalls = "FleaMarket~ResetOffers", Haggling = "FleaMarket~ExtraBargain", HurryScout = "Scout~HurryUp";

    /// <summary>One more place in a shop for a day.</summary>
    public static string PlaceIn(BuildingType shop) => $"{NameOf(shop)}~Slot";

    /// <summary>A part of the wait in a workshop.</summary>
    public static string HurryIn(BuildingType shop) => $"{NameOf(shop)}~HurryUp";

    /// <summary>A help in an auction.</summary>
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
