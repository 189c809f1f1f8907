namespace Vantor.RuntimeData;

/// <summary>All data of one player. Most of it is stored on the server, and a few parts only on this device.</summary>
public class PlayerData
{
    public string id = "";
    public PlayerInfoData playerInfo = new();
    public PlayerStatusData playerStatus = new();
    public PlayerWalletData playerWallet = new();

    /// <summary>The player's own city. It doesn't change while the player visits another one.</summary>
    [JsonPropertyName("currentCity")]
    public PlayerCityData playerCity = new();

    /// <summary>The city that the player is visiting.</summary>
    public PlayerCityData otherCity = new();
    [JsonPropertyName("currentSkins")] public PlayerSkinsData playerSkins = new();
    public PlayerSkinsData otherSkins = new();
    public PlayerInventoryData playerInventory = new();
    public PlayerHaulShopData playerHaulShop = new();
    public PlayerMilestonesNetworthData playerMilestones = new();
    public PlayerStoreData playerStoreData = new();
    public PlayerTutorialData playerTutorials = new();
    public PlayerGameplayData playerGameplayData = new();
    public PlayerMapPinServerData mapPinsData = new();
    public PlayerConfigs playerConfigs = new();
    public PlayerAnalyticsData playerAnalyticsData = new();
    public PlayerDailyTasksData playerDailyTasks = new();
    public PlayerTaskData playerTasks = new();
    public PlayerLocalGameplayData playerLocalGameplayData = new();
    public PlayerMissionData playerMission = new();
    public PlayerBuffs playerBuffs = new();
    public PlayerCityMaintenanceData playerCityMaintenance = new();
    public PlayerSeasonPassData playerSeasonPass = new();
    public PlayerSurveyData playerSurveys = new();
    public PlayerAuctionsBigTasksData playerAuctionsBigTasks = new();
    public RuntimeScoutData playerScout = new();
    public UncollectedLevelRewardsRecord owedLevels = new();
    public DateTime lastSaveDateTime;
    public ExtrasData extras = new();
    public DateTime? serverTime;

    /// <summary>The mystery boxes that the player received automatically at the end of a day and hasn't seen yet.
    /// The player already owns their contents.</summary>
    public List<MysteryBoxData> mysteryboxData = [];

    /// <summary>Further data of the player, for features that have no field here. The keys are the names under which it is stored.</summary>
    public Dictionary<string, object>? records;

    /// <summary>The current or last visit to another player's city.</summary>
    [JsonIgnore]
    public VisitCityData cityVisit = new();

    /// <summary>True while the player visits another city. The screen then shows the other player's city, skins and collections.</summary>
    [JsonIgnore]
    public bool isVisitingCity => cityVisit.isVisiting;

    /// <summary>The city that is on the screen: the player's own, or the visited one. Setting this property always replaces the player's own city.</summary>
    [JsonIgnore]
    public PlayerCityData currentCity
    {
        get => isVisitingCity ? otherCity : playerCity;
        set => playerCity = value;
    }

    /// <summary>The skins of the city that is on the screen: the player's own city, or the visited one.
    /// Setting this property always replaces the player's own skins.</summary>
    [JsonIgnore]
    public PlayerSkinsData currentSkins
    {
        get => isVisitingCity ? otherSkins : playerSkins;
        set => playerSkins = value;
    }
}
