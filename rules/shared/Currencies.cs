namespace Vantor;

/// <summary>Creates, finds and combines amounts of currencies, as they occur in prices and rewards.</summary>
public static class Currencies
{
    const string POWER_UP_CURRENCY_PREFIX = "POWER_UP_";

    /// <summary>All building materials, in the order of their values in <see cref="CurrencyType"/>. These values have no gaps, because the storage finds a
    /// material's icon by its value.</summary>
    public static readonly IReadOnlyList<CurrencyType> Materials =
        [CurrencyType.TOOL, CurrencyType.GLASS, CurrencyType.GEAR, CurrencyType.BRICK, CurrencyType.SLAB, CurrencyType.CEMENT];

    /// <summary>Returns how much of this currency or material the player has.</summary>
    public static long GetCurrencyValueByType(CurrencyType currency, PlayerData player) => currency switch
    {
        CurrencyType.SC => player.playerWallet.Coins,
        CurrencyType.HC => player.playerWallet.Gems,
        CurrencyType.ENERGY => player.playerWallet.energy,
        CurrencyType.EXPERIENCE => player.playerStatus.experience,
        CurrencyType.ITEM => player.playerInventory.itemsData.Count,
        _ when GetEnumTypeByCurrencyType(currency) == EnumType.MATERIAL => player.playerWallet.GetAmountMaterial(currency),
        _ => throw new ArgumentException($"{currency} is not valid!"),
    };

    public static EnumType GetEnumTypeByCurrencyType(CurrencyType currency) => currency switch
    {
        CurrencyType.FREE or CurrencyType.SC or CurrencyType.HC or CurrencyType.ENERGY or CurrencyType.BUS_TICKET or CurrencyType.SOCIAL_COIN
            or CurrencyType.AD_WATCH or CurrencyType.POWER_UP_KICK or CurrencyType.POWER_UP_CALCULATOR or CurrencyType.POWER_UP_WALLET => EnumType.CURRENCY,
        CurrencyType.EXPERIENCE or CurrencyType.NET_WORTH => EnumType.STATUS,
        CurrencyType.REAL_MONEY => EnumType.REAL_MONEY,
        CurrencyType.ITEM => EnumType.ITEM,
        CurrencyType.SEASONPOINTS => EnumType.SEASONPOINTS,
        _ when Materials.Contains(currency) => EnumType.MATERIAL,
        _ => EnumType.NONE,
    };

    public static CostData CreateCost(CurrencyType currency, int price) =>
        new() { currencyType = GetEnumTypeByCurrencyType(currency), currencySubType = currency, price = price };

    public static bool IsCurrencyPowerUp(CurrencyType currency) => currency.ToString().Contains(POWER_UP_CURRENCY_PREFIX);

    /// <summary>Returns the first price with this type and sub-type. If the sub-type is NONE, any sub-type matches.</summary>
    public static CostData? GetCost(IEnumerable<CostData?> costs, EnumType currencyType, CurrencyType currencySubType)
    {
        var costsOfType = costs.Where(cost => cost?.currencyType == currencyType);
        if (currencySubType == CurrencyType.NONE)
            return costsOfType.FirstOrDefault();
        return costsOfType.FirstOrDefault(cost => cost!.currencySubType == currencySubType);
    }

    public static RewardValueData? GetSpecificReward(IEnumerable<RewardValueData> rewards, CurrencyType currencySubType) =>
        rewards.FirstOrDefault(reward => reward.rewardSubType == currencySubType);

    /// <summary>Combines rewards of the same kind by adding their values.</summary>
    public static RewardValueDataWithString[] MergeRewards(IEnumerable<RewardValueDataWithString> rewards)
    {
        var groups = rewards.GroupBy(static reward => (reward.rewardType, reward.rewardSubType));
        var mergedRewards = groups.Select(static group => new RewardValueDataWithString
        {
            rewardType = group.Key.rewardType,
            rewardSubType = group.Key.rewardSubType,
            value = group.Sum(static reward => reward.value),
        });
        return [.. mergedRewards];
    }
}
