namespace Vantor.RuntimeData;

public class RuntimePlayerInfoScriptable()
    : PlayerDataPartScriptable<PlayerInfoData>(static player => player.playerInfo, static (player, part) => player.playerInfo = part);

public class RuntimePlayerStatusScriptable()
    : PlayerDataPartScriptable<PlayerStatusData>(static player => player.playerStatus, static (player, part) => player.playerStatus = part);

public class RuntimePlayerWalletScriptable()
    : PlayerDataPartScriptable<PlayerWalletData>(static player => player.playerWallet, static (player, part) => player.playerWallet = part);

public class RuntimePlayerInventoryScriptable()
    : PlayerDataPartScriptable<PlayerInventoryData>(static player => player.playerInventory, static (player, part) => player.playerInventory = part);

public class RuntimePlayerCityScriptable()
    : PlayerDataPartScriptable<PlayerCityData>(static player => player.currentCity, static (player, part) => player.currentCity = part);

public class RuntimePlayerSkinsScriptable()
    : PlayerDataPartScriptable<PlayerSkinsData>(static player => player.currentSkins, static (player, part) => player.currentSkins = part)
{
    /// <summary>Returns the id of a place whose look can be changed by a skin.</summary>
    /// <param name="info">Additional id for places of the same type, such as the id of a building.</param>
    public static string GetPlacement(SkinType type, SkinSubType subType, string info) =>
        SkinPlacementData.CreatePlacementId(type, subType, info);
}

public class RuntimePlayerHaulShopScriptable()
    : PlayerDataPartScriptable<PlayerHaulShopData>(static player => player.playerHaulShop, static (player, part) => player.playerHaulShop = part);

public class RuntimePlayerMilestonesScriptable()
    : PlayerDataPartScriptable<PlayerMilestonesNetworthData>(static player => player.playerMilestones, static (player, part) => player.playerMilestones = part);

[SavedOnDevice("playerStoreData")]
public class RuntimePlayerStoreScriptable()
    : PlayerDataPartScriptable<PlayerStoreData>(static player => player.playerStoreData, static (player, part) => player.playerStoreData = part);

public class RuntimePlayerGameplayScriptable()
    : PlayerDataPartScriptable<PlayerGameplayData>(static player => player.playerGameplayData, static (player, part) => player.playerGameplayData = part);

public class RuntimePlayerMapPinsServerDataScriptable()
    : PlayerDataPartScriptable<PlayerMapPinServerData>(static player => player.mapPinsData, static (player, part) => player.mapPinsData = part);

[SavedOnDevice("playerConfigs")]
public class RuntimePlayerConfigsScriptable()
    : PlayerDataPartScriptable<PlayerConfigs>(static player => player.playerConfigs, static (player, part) => player.playerConfigs = part);

[SavedOnDevice("playerAnalyticsData")]
public class RuntimePlayerAnalyticsScriptable()
    : PlayerDataPartScriptable<PlayerAnalyticsData>(static player => player.playerAnalyticsData, static (player, part) => player.playerAnalyticsData = part);

public class RuntimePlayerDailyTasksScriptable()
    : PlayerDataPartScriptable<PlayerDailyTasksData>(static player => player.playerDailyTasks, static (player, part) => player.playerDailyTasks = part);

public class RuntimePlayerTasksScriptable()
    : PlayerDataPartScriptable<PlayerTaskData>(static player => player.playerTasks, static (player, part) => player.playerTasks = part);

[SavedOnDevice("playerLocalGameplayData")]
public class RuntimePlayerLocalGameplayScriptable() : PlayerDataPartScriptable<PlayerLocalGameplayData>(static player => player.playerLocalGameplayData,
    static (player, part) => player.playerLocalGameplayData = part);

public class RuntimePlayerMissionScriptable()
    : PlayerDataPartScriptable<PlayerMissionData>(static player => player.playerMission, static (player, part) => player.playerMission = part);

public class RuntimePlayerBuffsScriptable()
    : PlayerDataPartScriptable<PlayerBuffs>(static player => player.playerBuffs, static (player, part) => player.playerBuffs = part);

public class RuntimePlayerCityMaintenanceScriptable() : PlayerDataPartScriptable<PlayerCityMaintenanceData>(static player => player.playerCityMaintenance,
    static (player, part) => player.playerCityMaintenance = part);

public class RuntimeVisitCityScriptable()
    : PlayerDataPartScriptable<VisitCityData>(static player => player.cityVisit, static (player, part) => player.cityVisit = part);

public class RuntimePlayerSeasonPassScriptable()
    : PlayerDataPartScriptable<PlayerSeasonPassData>(static player => player.playerSeasonPass, static (player, part) => player.playerSeasonPass = part);

public class RuntimePlayerSurveysScriptable()
    : PlayerDataPartScriptable<PlayerSurveyData>(static player => player.playerSurveys, static (player, part) => player.playerSurveys = part);

public class RuntimePlayerAuctionsBigTasksScriptable() : PlayerDataPartScriptable<PlayerAuctionsBigTasksData>(static player => player.playerAuctionsBigTasks,
    static (player, part) => player.playerAuctionsBigTasks = part);

public class RuntimePlayerExtrasScriptable()
    : PlayerDataPartScriptable<ExtrasData>(static player => player.extras, static (player, part) => player.extras = part);
