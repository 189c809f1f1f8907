namespace Vantor;

/// <summary>The stages of the tutorial. Their order is defined in the settings, not by these numbers.</summary>
[SerializedByName(0)]
public enum TutorialStageType
{
    None = 0,
    FirstAuction = 1,
    Pawnshop = 2,
    Map = 3,
    Haul = 4,
    FleaMarket = 5,
    Building = 6,
    Collections = 7,
    College = 8,
    Dismantle = 9,
    PlayerHouse01 = 10,
    PlayerHouse02 = 11,
    GameplayMap01 = 12,
    GameplayMap02 = 13,
    HaulShop = 14,
    Gallery = 15,
    Assemble = 16,
    Ranking = 17,
    Collections02 = 18,
    Mission = 19,
    League01 = 20,
    League02 = 21,
    GuessThePrice = 22,
    Networth = 23,
    DutchAuction = 24,
    CityVisit = 25,
    Experience = 26,
    Inspect = 27,
    PowerUpCalculator = 28,
    PowerUpKick = 29,
    Big5 = 30,
    ArchiveOldUsers = 31,
    AllCollectionsPin = 32,
    AllBig5Pin = 33,
    BigTasks = 34,
    SneakPeek = 35,
    BidOrPass = 36,
    MissionComplete = 37,
    Tasks = 38,
    BigTasksComplete = 39,
    CollectionsHaul = 40,
    MissionChapters = 41,
    PowerUpWallet = 42,
    UpgradeBuildingMinor = 43,
    UpgradeBuildingMajor = 44,
    SquareStatue = 45,
    SquareStatueComplete = 46,
    Big5Pin = 47,
}

/// <summary>The actions that cost nothing the first time, because the tutorial explains them.</summary>
[SerializedByName(-1)]
public enum TutorialFreeChargeType
{
    None = -1,
    PawnshopHurryUp = 0,
    HaulFinishAuctionHC = 1,
    CollegeHurryUp = 2,
    BuildingHurryUp = 3,
    DismantleItemHurryUp = 4,
    BuildingFree = 5,
}
