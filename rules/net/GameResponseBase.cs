namespace Vantor;

/// <summary>Base class of all answers from the game server. An answer contains those records of the player that the operation has changed.</summary>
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

    /// <summary>The mystery boxes that the player has just received.</summary>
    public List<MysteryBoxData> mysteryboxData = [];

    /// <summary>The rewards that the player has received through the operation.</summary>
    public List<RewardValueData> rewardsData = [];

    /// <summary>Changed records of the player for which this class has no field. The keys are the names under which the records are stored.</summary>
    public Dictionary<string, object>? records;

    /// <summary>The time on the server when it sent the answer.</summary>
    public DateTime? serverTime;

    /// <summary>The server's result or error code.</summary>
    [JsonPropertyName("code")]
    public int requestCode = 200;

    public bool HasMysteryBox() => mysteryboxData is { Count: > 0 };
}
