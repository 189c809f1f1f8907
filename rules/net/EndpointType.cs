namespace Vantor;

/// <summary>The operations of the game server. Each feature has its own range of numbers.</summary>
public enum EndpointType
{
    /// <summary>Stands for all operations that are identified only by their path.</summary>
    ByPath = 0,

    ClearCache = 20,
    ValidateConfig = 21,
    GetConfigsForClient = 22,
    GetPlayerGameState = 23,
    PostPlayerGameState = 24,
    PostPurchaseStoreItem = 25,
    PutPlayerGameState = 26,
    PutUpdatePlayerInfo = 27,
    PostGlobalMarketAddOffers = 28,

    PutGallery = 50,
    GetGallery = 51,
    GetOthersGallery = 52,
    PostCloneGallery = 53,
    PostGalleryBuyRoom = 54,

    GetRepairShopInfo = 70,
    PostItemToRepairShop = 71,
    PostRepairResult = 72,
    PostRepairCollectItem = 73,
    PostRepairHurryUpItem = 74,
    PostBuySlotRepairShop = 75,
    PostRentSlotRepairShop = 76,

    PostUnlockLot = 90,
    PostRepairBuilding = 95,
    PostPurchaseBuilding = 96,
    PostCompleteBuilding = 97,
    PostUpgradeBuilding = 98,
    PostMinorUpgradeBuilding = 99,
    PostCompleteUpgradeBuilding = 100,
    PostCollectBuilding = 101,
    PostArchiveBuilding = 102,
    PostUnarchiveBuilding = 103,
    PostBuildingCollectAll = 104,

    PostAddSquareStatueBuilding = 140,
    PostRemoveSquareStatueBuilding = 141,
    PostCollectSquareStatueBuilding = 142,
    PostUpgradeSquareStatueBuilding = 143,
    PosRepairStatueBuilding = 144,

    PostHurryUpBuilding = 161,
    DeleteCityBuildingData = 163,

    PostVisitCity = 180,
    GetVisitPlayerList = 181,

    GetFleaMarketFair = 200,
    PostFleaMarketAttemptBargain = 201,
    PostFleaMarketDiscardOffer = 202,
    PostFleaMarketPurchaseExtraBargain = 203,
    PostFleaMarketResetOffers = 204,
    PostAdResetFleaMarketOffers = 205,

    GetAuction = 230,
    PostFinishAuction = 231,
    PostBuyPowerUp = 232,
    GetAuctionAdmin = 233,
    PostGetIdTokens = 234,
    AdminSimulateAuction = 235,

    GetPawnshopInfo = 250,
    PostPawnshopAddItem = 251,
    PostPawnshopRemoveItem = 252,
    PostPawnshopAcceptOffer = 253,
    PostPawnshopRentSlot = 254,
    PostPawnshopUpdate = 255,
    PostPawnshopHurryUpOffer = 256,
    PostPawnshopBuySlot = 257,

    GetDismantleInfo = 290,
    PostDismantlePurchaseSlot = 291,
    PostDismantleAdd = 292,
    GetDismantleCollectItem = 293,
    GetDismantleCollectFrame = 294,
    PostDismantleItemHurryUp = 295,
    PostDismantleFrameHurryUp = 296,
    PostDismantleRentSlotItem = 297,

    GetCollegeInfo = 330,
    PostItemToCollege = 331,
    PostCollegeCollectItem = 332,
    PostCollegeHurryUpItem = 333,
    PostRentSlotCollege = 334,
    PostBuySlotCollege = 335,
    PostCollegeRetry = 336,

    GetPlayerAdReward = 350,
    GetPlayerAdControl = 351,

    PostCompleteTask = 401,
    PostCollectBoxTask = 402,
    PostReplaceTask = 403,

    GetCleaningInfo = 430,
    PostAddItemCleaning = 431,
    PostHurryUpCleaning = 432,
    PostCollectCleaning = 433,
    PostBuySlotCleaning = 434,
    PostRentSlotCleaning = 435,

    GetCollectionInfo = 460,
    PostCollectionAddItem = 461,
    PostCollectionCollectReward = 462,
    PostCollectionBuyScout = 464,

    GetRankingGlobal = 490,
    PostCollectMilestone = 491,

    GetCatalogInfo = 530,
    PostCollectCatalogMilestone = 531,

    PostCollectLevelUpReward = 550,

    GetMarketNegotiations = 570,
    PostGlobalMarketTypeNegotiationList = 571,
    PostAddMarketNegotiation = 572,
    PostRenewMarketNegotiation = 573,
    PostAcceptMarketNegotiation = 574,
    PostRemoveMarketNegotiation = 575,
    PostCollectMarketNegotiation = 576,
    PostGlobalMarketRentSlot = 577,
    PostGlobalMarketBuySlot = 578,

    GetPlayerHaulShop = 600,
    PostPurchaseHaulCar = 601,
    PostPurchaseHaulCarSlot = 602,
    PostSetDefaultHaulCar = 603,
    PostRentCarBucket = 604,

    GetAssembleInfo = 630,
    PostAssembleAddFrame = 631,
    PostAssembleAddPart = 632,
    PostAssembleStart = 633,
    PostAssembleCollectItem = 634,
    PostAssembleSellFrame = 635,
    PostAssembleHurryUp = 636,
    PostAssemblePurchasePart = 637,

    PostCheckFtueStep = 701,

    GetSupportRefunds = 720,

    GetDailyRewardsInfo = 730,
    PostDailyRewardsCollect = 731,

    GetPlayerDumpster = 740,
    PostCollectDumpsterReward = 741,

    PostCollectMissionReward = 750,

    GetPlayerHouse = 780,
    PostPlayerHouseAddItem = 781,
    PostPlayerHouseRemoveItem = 782,

    PostRemoveMaterials = 810,

    GetPlayerLeagueInfo = 830,
    PostRegisterPlayerSync = 831,
    PostRegisterPlayerAsync = 832,
    PostLeaguePostScore = 833,
    PostLeagueCollectReward = 834,

    PostApplySkin = 850,
    PostRemoveSkin = 851,

    PostPiggyDismissPiggy = 890,

    GetSeasonPass = 900,
    PostCollectMilestoneSeasonPass = 901,
    PostCollectRelicPointsSeasonPass = 902,
    PostSeasonPassCollectOldSeason = 903,

    PostCollectScavenge = 915,
    PostPurchaseMapPin = 916,

    PostBuffsFirstBuff = 920,

    PostSurveyCollectReward = 940,

    GetUpdateMaintenances = 950,
    PostRepairPlayerCityMaintenance = 951,
    PostRepairVisitRoadMaintenance = 952,

    PostCompleteBigTasks = 970,

    PostConvertCurrency = 1000,

    PostParkingSpotBuy = 1031,
    PostParkingSpotAddItem = 1032,
    PostParkingSpotRemoveItem = 1033,

    PostScoutStartExchange = 1060,
    PostScoutHurryRetry = 1061,
    PostScoutFinishExchange = 1062,
    PostPurchaseScout = 1063,

    PostAdminBackupGameState = 1090,
    PostAdminRestoreGameState = 1091,
    GetAdminGameStateBackups = 1092,
    PostAdminSaveFullGameState = 1093,
    GetAdminFullGameState = 1094,
    DeleteAdminBackupGameState = 1095,

    PostCollectDailyTask = 1150,
    PostCollectDailyTaskBox = 1151,
    PostCollectAllDailyTask = 1152,
}
