namespace Vantor;

/// <summary>Which finds may be shown in a week of the league, and what they count.</summary>
/// <param name="bonus">The week's.</param>
/// <param name="takesAssembled">Frames and what was built in them may be shown, too.</param>
public sealed record LeagueScore(SeasonModifierData? bonus, EconomyConfigData economy, bool takesAssembled)
{
    /// <summary>Only what is whole and clean, and was never shown before.</summary>
    public bool IsValid(RuntimeItemData item) => item is { state: ItemState.NORMAL, leagueUsed: false }
        && (takesAssembled || item.itemConfig?.Data.itemType is not (ItemType.FRAME or ItemType.ASSEMBLED_ITEM));

    public bool HasBonus(RuntimeItemData item) => item.itemConfig?.Data is { } kind && bonus?.type switch
    {
        LeagueModifier.CATEGORY => kind.category == bonus.subType,
        LeagueModifier.COLLECTION => kind.HasThisCollection(bonus.subType),
        LeagueModifier.RARITY => kind.rarity.ToString() == bonus.subType,
        _ => false,
    };

    public int Of(RuntimeItemData item) =>
        item.leagueUsed ? 0 : (int)MathF.Floor((HasBonus(item) ? bonus!.multiplier : 1) * item.GetNetworth(economy));

    public int Of(IEnumerable<RuntimeItemData> items) => items.Sum(Of);

    /// <summary>The most valuable selection: each kind once, the best first.</summary>
    public List<RuntimeItemData> FindBest(IEnumerable<RuntimeItemData> items, int amount) =>
        [.. items.Where(IsValid).OrderByDescending(Of).DistinctBy(static item => item.itemConfigId).Take(amount)];
}
