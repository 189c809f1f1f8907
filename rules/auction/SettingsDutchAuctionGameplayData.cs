namespace Vantor.SettingsData;

/// <summary>How the auction runs in which the price falls.</summary>
public class SettingsDutchAuctionGameplayData : BaseData
{
    public float startingPricePercentageMin;
    public float startingPricePercentageMax;
    public float secondsToChangeValue;

    /// <summary>The stages between two prices at which a bidder may strike.</summary>
    public List<BotReactionData> botReactions = [];
}

public class BotReactionData
{
    /// <summary>The weight of this stage when a bidder picks one.</summary>
    public float chanceOfBid;

    /// <summary>The stage's share of the time between two prices.</summary>
    public float timePercentage;
}
