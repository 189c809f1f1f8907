namespace Vantor.SettingsData;

/// <summary>What an appraisal's outcome does to an item's worth.</summary>
public class AppraisalMultipliers
{
    public RarityMultiplier UNAPPRAISABLE = new();
    public RarityMultiplier UNAPPRAISED = new();
    public RarityMultiplier REPLICA = new();
    public RarityMultiplier AUTHENTIC = new();
    public RarityMultiplier SPECIAL_EDITION = new();

    /// <summary>An unappraised item is worth as much as one that can't be appraised.</summary>
    public RarityMultiplier GetAppraisalMultiplier(AppraisalStatus appraisalStatus) => appraisalStatus switch
    {
        AppraisalStatus.UNAPPRAISED or AppraisalStatus.UNAPPRAISABLE => UNAPPRAISABLE,
        AppraisalStatus.REPLICA => REPLICA,
        AppraisalStatus.AUTHENTIC => AUTHENTIC,
        AppraisalStatus.SPECIAL_EDITION => SPECIAL_EDITION,
        _ => throw new ArgumentException($"{appraisalStatus} is invalid"),
    };

    public float GetMultiplierValue(Rarity rarity, AppraisalStatus appraisalStatus) => GetAppraisalMultiplier(appraisalStatus).GetMultiplier(rarity);
}

public class RarityMultiplier
{
    public float COMMON = 1;
    public float UNCOMMON = 1;
    public float RARE = 1;
    public float EPIC = 1;
    public float LEGENDARY = 1;

    public float GetMultiplier(Rarity rarity) => rarity switch
    {
        Rarity.COMMON => COMMON,
        Rarity.UNCOMMON => UNCOMMON,
        Rarity.RARE => RARE,
        Rarity.EPIC => EPIC,
        Rarity.LEGENDARY => LEGENDARY,
        _ => 0,
    };
}
