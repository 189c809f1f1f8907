namespace Vantor;

/// <summary>Decides which items can take part in a week of the league, and calculates their score.</summary>
/// <param name="WeeklyBonus">The bonus that certain items get this week, or null if there is none.</param>
/// <param name="AllowsVehicles">True if vehicles and their frames can take part, too.</param>
public sealed record LeagueScoreCalculator(SeasonModifierData? WeeklyBonus, EconomyConfigData EconomySettings, bool AllowsVehicles)
{
    /// <summary>Checks whether an item can take part in the league. It must be intact and clean, and must not have been used in the league before.</summary>
    public bool CanEnterLeague(RuntimeItemData item) => item is { state: ItemState.NORMAL, leagueUsed: false }
        && (AllowsVehicles || item.itemConfig?.Data.itemType is not (ItemType.FRAME or ItemType.ASSEMBLED_ITEM));

    public bool HasWeeklyBonus(RuntimeItemData item) => item.itemConfig?.Data is { } kind && WeeklyBonus?.type switch
    {
        LeagueModifier.CATEGORY => kind.category == WeeklyBonus.subType,
        LeagueModifier.COLLECTION => kind.HasThisCollection(WeeklyBonus.subType),
        LeagueModifier.RARITY => kind.rarity.ToString() == WeeklyBonus.subType,
        _ => false,
    };

    public int GetScore(RuntimeItemData item) =>
        item.leagueUsed ? 0 : (int)MathF.Floor((HasWeeklyBonus(item) ? WeeklyBonus!.multiplier : 1) * item.GetNetworth(EconomySettings));

    public int GetScore(IEnumerable<RuntimeItemData> items) => items.Sum(GetScore);

    /// <summary>Returns the items that give the highest total score. No two of them are of the same kind.</summary>
    public List<RuntimeItemData> FindBestItems(IEnumerable<RuntimeItemData> items, int amount) =>
        [.. items.Where(CanEnterLeague).OrderByDescending(GetScore).DistinctBy(static item => item.itemConfigId).Take(amount)];
}
