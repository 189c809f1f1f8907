namespace Vantor.RuntimeData;

/// <summary>The offer to buy missed rewards after the end of a season.</summary>
public class LastChancePurchaseSeasonPassData
{
    public string id = "";

    /// <summary>The highest level of the season pass that the player had reached when the season ended.</summary>
    public int level;
    public bool premium;

    /// <summary>The rewards in this offer for a player with the premium pass. For all other players, the store product lists them.</summary>
    public RewardValueDataWithString[] rewards = [];

    /// <summary>Returns true if the offer contains only gems. Earlier versions have stored such offers, which aren't sold any more.</summary>
    public bool HasOnlyGems() => rewards is [{ rewardSubType: nameof(CurrencyType.HC) }];

    /// <summary>Returns the id of the store product for this offer.
    /// It is empty if the season no longer exists, or if it has no offer for the season-pass level that the player had reached.</summary>
    public string GetLastChancePurchaseGameProductId(SettingsSeasonPassData settings)
    {
        if (HasOnlyGems())
            return "";

        var season = settings.GetSeasonPassById(id);
        return season?.GetChancePurchaseProductIdByLevel(level, premium) ?? "";
    }
}
