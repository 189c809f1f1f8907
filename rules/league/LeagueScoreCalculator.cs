namespace Vantor;

/// <summary>Decides which items can take part in a week of the league, and calculates their score.</summary>
/// <param name="WeeklyBonus">The bonus that certain items get this week, or null if there is none.</param>
/// <param name="AllowsVehicles">True if vehicles and their frames can take part, too.</param>
public sealed record LeagueScoreCalculator(SeasonModifierData? WeeklyBonus, EconomyConfigData EconomySettings, bool AllowsVehicles)
{
    /// <summary>Checks whether an item can take part in the league. It must be intact and clean, and must not have been used in the league before.</summary>
    public bool CanEnterLeague(RuntimeItemData item)
    {
        if (item.state != ItemState.NORMAL || item.leagueUsed)
            return false;

        var isVehicleOrFrame = item.itemConfig?.Data.itemType is ItemType.FRAME or ItemType.ASSEMBLED_ITEM;
        return AllowsVehicles || !isVehicleOrFrame;
    }

    /// <summary>Checks whether an item has the category, collection or rarity that gets a bonus this week.</summary>
    public bool HasWeeklyBonus(RuntimeItemData item)
    {
        if (WeeklyBonus is null || item.itemConfig is null)
            return false;

        var kind = item.itemConfig.Data;
        return WeeklyBonus.type switch
        {
            LeagueModifier.CATEGORY => kind.category == WeeklyBonus.subType,
            LeagueModifier.COLLECTION => kind.HasThisCollection(WeeklyBonus.subType),
            LeagueModifier.RARITY => kind.rarity.ToString() == WeeklyBonus.subType,
            _ => false,
        };
    }

    /// <summary>Returns the score that an item gives in the league. It is 0 if the item was used in the league before.</summary>
    public int GetScore(RuntimeItemData item)
    {
        if (item.leagueUsed)
            return 0;

        var multiplier = HasWeeklyBonus(item) ? WeeklyBonus!.multiplier : 1;
        return (int)MathF.Floor(multiplier * item.GetNetworth(EconomySettings));
    }

    public int GetScore(IEnumerable<RuntimeItemData> items) => items.Sum(GetScore);

    /// <summary>Returns the items that give the highest total score. No two of them are of the same kind.</summary>
    public List<RuntimeItemData> FindBestItems(IEnumerable<RuntimeItemData> items, int amount)
    {
        var sortedItems = items.Where(CanEnterLeague).OrderByDescending(GetScore);
        return [.. sortedItems.DistinctBy(static item => item.itemConfigId).Take(amount)];
    }
}
