namespace Vantor.SettingsData;

/// <summary>Settings for Dutch auctions, in which the price falls until a bidder accepts it.</summary>
public class SettingsDutchAuctionGameplayData : BaseData
{
    public float startingPricePercentageMin;
    public float startingPricePercentageMax;
    public float secondsToChangeValue;

    /// <summary>The stages in which a rival looks more and more eager to buy while the price falls.</summary>
    public List<BotReactionData> botReactions = [];
}

public class BotReactionData
{
    /// <summary>How likely a rival buys in this stage of the falling price, as a weight relative to the other stages.</summary>
    public float chanceOfBid;

    /// <summary>How long this stage of the falling price lasts, relative to the other stages.</summary>
    public float timePercentage;
}
