namespace Vantor.SettingsData;

/// <summary>Settings for the rivals that the computer plays.</summary>
public class SettingsBidderBotData : BaseData
{
    public List<FTUEPreset> ftuePresets = [];
    public List<BotMoodData> moods = [];
    public BotPowerUpsData powerUps = new();

    public FTUEPreset? GetFTUEPresetByAuctionId(string auctionId) => ftuePresets.Find(preset => preset.auctionId == auctionId);
}

/// <summary>One way of bidding. The chances are relative weights, not percentages.</summary>
public class BotMoodData
{
    public CharacterMood type;
    public float chanceToSelect;
    public float chanceToBidNext;
    public List<BidTimeRange> bidTimeRanges = [];
    public BotPowerUpChanges chanceToPowerUp = new();
}

/// <summary>How many seconds a rival waits before a bid, and for which share of the bids this range is used.</summary>
public class BidTimeRange
{
    public float min;
    public float max;
    public float probability;
}

public class BotPowerUpChanges
{
    public float kick;
}

public class BotPowerUpsData
{
    public BotPowerUpData kick = new();
}

/// <summary>When a rival kicks the player out of the auction, and how the player can return.</summary>
public class BotPowerUpData
{
    /// <summary>The store products that let the player return.</summary>
    public List<string> retryGameProductIds = [];

    /// <summary>Seconds from the announcement of the kick until it happens.</summary>
    public float secondsToUse;
    public float secondsToBuy;
    public float chanceToUse;

    /// <summary>The player is kicked after this number of bids on a unit.</summary>
    public int minPlayerBids;
    public int minPlayerLevel;
}
