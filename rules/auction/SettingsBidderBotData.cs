namespace Vantor.SettingsData;

/// <summary>Settings for the rivals that the computer plays.</summary>
public class SettingsBidderBotData : BaseData
{
    public List<FTUEPreset> ftuePresets = [];
    public List<BotMoodData> moods = [];
    public BotPowerUpsData powerUps = new();

    public FTUEPreset? GetFTUEPresetByAuctionId(string auctionId) => ftuePresets.Find(preset => preset.auctionId == auctionId);
}

/// <summary>One style of bidding that a rival can have. The fields whose names begin with "chance" are relative weights, not percentages.</summary>
public class BotMoodData
{
    public CharacterMood type;
    public float chanceToSelect;
    public float chanceToBidNext;
    public List<BidTimeRange> bidTimeRanges = [];
    public BotPowerUpChanges chanceToPowerUp = new();
}

/// <summary>The minimum and maximum number of seconds until a rival makes the next bid, and the probability that this range is used.</summary>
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
    /// <summary>The store products that let the player return to an auction after being kicked out.</summary>
    public List<string> retryGameProductIds = [];

    /// <summary>Seconds between a rival's threat to kick the player out of the auction, and the moment when this happens.</summary>
    public float secondsToUse;
    public float secondsToBuy;
    public float chanceToUse;

    /// <summary>How many bids the player must make on a storage unit before a rival can kick the player out of the auction.</summary>
    public int minPlayerBids;
    public int minPlayerLevel;
}
