namespace Vantor.RuntimeData;

/// <summary>The last chance to buy what a finished season offered.</summary>
public class LastChancePurchaseSeasonPassData
{
    public string id = "";

    /// <summary>The highest level that was reached.</summary>
    public int level;
    public bool premium;

    /// <summary>What a player with the pass can still buy; for all others the store's product lists it.</summary>
    public RewardValueDataWithString[] rewards = [];

    /// <summary>Nobody buys gems for gems; earlier versions have stored such offers.</summary>
    public bool HasOnlyGems() => rewards is [{ rewardSubType: nameof(CurrencyType.HC) }];

    /// <summary>The store's product; empty when the season is gone, or sells nothing for this level.</summary>
    public string GetLastChancePurchaseGameProductId(SettingsSeasonPassData settings) =>
        HasOnlyGems() ? "" : settings.GetSeasonPassById(id)?.GetChancePurchaseProductIdByLevel(level, premium) ?? "";
}
