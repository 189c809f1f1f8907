namespace Vantor.RuntimeData;

/// <summary>Everything about one player: the game state as the server keeps it, and the few parts that live on this device.</summary>
public class PlayerData
{
    public string id = "";
    public PlayerInfoData playerInfo = new();
    public PlayerStatusData playerStatus = new();
    public PlayerWalletData playerWallet = new();

    /// <summary>The player's own city, also during a visit.</summary>
    [JsonPropertyName("currentCity")] public PlayerCityData playerCity = new();

    /// <summary>The city of the player who is being visited.</summary>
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
    public OwedLevels owedLevels = new();
    public DateTime lastSaveDateTime;
    public ExtrasData extras = new();
    public DateTime? serverTime;

    /// <summary>Boxes that were paid as the state was read, for goals of a day that is over. What was in them is counted already.</summary>
    public List<MysteryBoxData> mysteryboxData = [];

    /// <summary>Further records that join the answers, by the names under which they are stored.</summary>
    public Dictionary<string, object>? records;

    /// <summary>The latest visit to another player.</summary>
    [JsonIgnore] public VisitCityData cityVisit = new();

    /// <summary>While he visits somebody, the city screens show the other player's things.</summary>
    [JsonIgnore] public bool isVisitingCity => cityVisit.isVisiting;

    /// <summary>The city in view. Writing replaces the player's own.</summary>
    [JsonIgnore]
    public PlayerCityData currentCity
    {
        get => isVisitingCity ? otherCity : playerCity;
        set => playerCity = value;
    }

    /// <summary>The skins in view. Writing replaces the player's own.</summary>
    [JsonIgnore]
    public PlayerSkinsData currentSkins
    {
        get => isVisitingCity ? otherSkins : playerSkins;
        set => playerSkins = value;
    }
}
