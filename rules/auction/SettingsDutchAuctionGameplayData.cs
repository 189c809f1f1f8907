namespace Vantor.SettingsData;

/// <summary>Settings for Dutch auctions, in which the price falls until a bidder accepts it.</summary>
public class SettingsDutchAuctionGameplayData : BaseData
{
    public float startingPricePercentageMin;
    public float startingPricePercentageMax;
    public float secondsToChangeValue;

    /// <summary>The stages of a rival's reaction, from the opening price until the price has fallen to the rival's limit.</summary>
    public List<BotReactionData> botReactions = [];
}

public class BotReactionData
{
    /// <summary>How likely a rival buys in this stage of the falling price, as a weight relative to the other stages.</summary>
    public float chanceOfBid;

    /// <summary>How long this stage of the falling price lasts, relative to the other stages.</summary>
    public float timePercentage;
}
