namespace Vantor;

/// <summary>The ids of all places outside the store that offer a rewarded ad. Their limits and rewards are in <see cref="RewardedAdConfig" />.</summary>
public static class AdLocationIds
{
    public const string CityGift = "CityBuilding~CityFreeReward";
    public const string HurryConstruction = "CityBuilding~HurryUpBuild";
    public const string HurryUpgrade = "CityBuilding~HurryUpUpgrade";
    public const string CollectAllIncome = "IncomeMenu~CollectAll";
    public const string AuctionEntryDiscount = "Energy~Discount";
    public const string TrailerRental = "Haul~RentBucket";
    public const string HaulSale = "Haul~Sale";
    public const string NextBuyer = "Pawnshop~NextOffer";
    public const string TakeItemBack = "Pawnshop~CancelOffer";
    public const string BetterRepairChance = "RepairShop~Probability";
    public const string HurryFrameDismantling = "Dismantle~HurryUpFrame";
    public const string HurryAssembly = "Assembly~HurryUp";
    public const string MissingAssemblyPart = "Assembly~Part";
    public const string MissionReward = "Mission~CollectReward";
    public const string DailyGift = "DailyRewards~RewardBoost";
    public const string ScavengeReward = "Scavenge~MultiplyRewards";
    public const string LevelUpReward = "LevelUp~DoubleRewards";
    public const string DumpsterAttempt = "Dumpster~NewAttempt";
    public const string NewFleaMarketOffers = "FleaMarket~ResetOffers";
    public const string ExtraBargain = "FleaMarket~ExtraBargain";
    public const string HurryScout = "Scout~HurryUp";

    /// <summary>Returns the id of the ad that the player watches to rent an additional slot in a shop for a day.</summary>
    public static string GetSlotRentalId(BuildingType shop) => $"{GetShopName(shop)}~Slot";

    /// <summary>Returns the id of the ad that shortens the waiting time in a workshop.</summary>
    public static string GetHurryUpId(BuildingType shop) => $"{GetShopName(shop)}~HurryUp";

    /// <summary>Returns the id of the ad that pays for a power-up in an auction.</summary>
    public static string GetPowerUpId(string powerUpId) => $"PowerUp~{powerUpId}";

    static string GetShopName(BuildingType shop) => shop switch
    {
        BuildingType.PAWNSHOP => "Pawnshop",
        BuildingType.CLEANING => "Cleaning",
        BuildingType.REPAIRSHOP => "RepairShop",
        BuildingType.COLLEGE => "College",
        BuildingType.DISMANTLE => "Dismantle",
        _ => throw new ArgumentOutOfRangeException(nameof(shop), shop, "No ads are offered there"),
    };
}
