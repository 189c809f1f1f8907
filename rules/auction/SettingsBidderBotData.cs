namespace Vantor.SettingsData;

/// <summary>How the computer's bidders behave.</summary>
public class SettingsBidderBotData : BaseData
{
    public List<FTUEPreset> ftuePresets = [];
    public List<BotMoodData> moods = [];
    public BotPowerUpsData powerUps = new();

    public FTUEPreset? GetFTUEPresetByAuctionId(string auctionId) => ftuePresets.Find(preset => preset.auctionId == auctionId);
}

/// <summary>One temper of bidders; chances are weights among all that take part.</summary>
public class BotMoodData
{
    public CharacterMood type;
    public float chanceToSelect;
    public float chanceToBidNext;
    public List<BidTimeRange> bidTimeRanges = [];
    public BotPowerUpChanges chanceToPowerUp = new();
}

/// <summary>Seconds before a bid, and the share of bids that take so long.</summary>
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

/// <summary>When a bidder throws the player out, and what brings the player back.</summary>
public class BotPowerUpData
{
    /// <summary>The store's products that buy a return.</summary>
    public List<string> retryGameProductIds = [];

    /// <summary>From the announcement to the deed.</summary>
    public float secondsToUse;
    public float secondsToBuy;
    public float chanceToUse;

    /// <summary>The player's bid at which it begins.</summary>
    public int minPlayerBids;
    public int minPlayerLevel;
}
