namespace Vantor.SettingsData;

/// <summary>The factors by which appraisal changes the value of items. They depend on the appraisal status and on the rarity.</summary>
public class AppraisalMultipliers
{
    public RarityMultiplier UNAPPRAISABLE = new();
    public RarityMultiplier UNAPPRAISED = new();
    public RarityMultiplier REPLICA = new();
    public RarityMultiplier AUTHENTIC = new();
    public RarityMultiplier SPECIAL_EDITION = new();

    /// <summary>Returns the factors for items with this appraisal status.
    /// An item that isn't appraised yet has the same value as one that can't be appraised.</summary>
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
