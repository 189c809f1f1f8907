namespace Vantor;

/// <summary>Base of every answer of the game server: whatever the operation changed comes along as whole blocks.</summary>
public class GameResponseBase
{
    public PlayerInventoryData? playerInventory;
    public PlayerWalletData? playerWallet;
    public PlayerStatusData? playerStatus;
    public PlayerHaulShopData? playerHaulShop;
    public PlayerMissionData? playerMission;
    public PlayerSkinsData? playerSkins;
    public PlayerDailyTasksData? playerDailyTasks;
    public PlayerTaskData? playerTasks;
    public PlayerSeasonPassData? playerSeasonPass;
    public PlayerAuctionsBigTasksData? playerAuctionsBigTasks;
    public List<TaskSaveData>? changedPlayerTasks;
    public List<DailyTaskSaveData>? changedPlayerDailyTasks;
    public List<AuctionData>? changedAuctionData;
    public PlayerBuffs? playerBuffs;
    public PlayerSurveyData? playerSurveys;
    public ExtrasData? extras;
    public RewardedAdState? playerAdControl;

    /// <summary>Mystery boxes that the operation granted.</summary>
    public List<MysteryBoxData> mysteryboxData = [];

    /// <summary>Rewards that the operation granted.</summary>
    public List<RewardValueData> rewardsData = [];

    /// <summary>Further records that the operation changed, by the names under which they are stored.</summary>
    public Dictionary<string, object>? records;

    /// <summary>The server's time when it answered.</summary>
    public DateTime? serverTime;

    /// <summary>The server's result or error code.</summary>
    [JsonPropertyName("code")]
    public int requestCode = 200;

    public bool HasMysteryBox() => mysteryboxData is { Count: > 0 };
}
