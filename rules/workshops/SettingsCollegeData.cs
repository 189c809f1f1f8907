namespace Vantor.SettingsData;

/// <summary>How items are appraised.</summary>
public class SettingsCollegeData : BaseData
{
    public List<CollegeTimeByRarity> timeByRarity = [];
    public int rentalSlotsLimit;

    /// <summary>By the number of the purchase, from 1.</summary>
    public PurchasableValueSlot[] purchasableSlots = [];
    public Dictionary<AppraisalStatus, float> resultChances = [];

    /// <summary>How likely an item turns out to be no replica.</summary>
    public float ChanceOfReal => 1 - resultChances.GetValueOrDefault(AppraisalStatus.REPLICA) / resultChances.Values.Sum();

    /// <summary>Hard currency for another appraisal.</summary>
    public int rerollCostIncrement;

    /// <summary>No time at all for a rarity that is not listed.</summary>
    public CollegeTimeByRarity GetCollegeTimeByRarity(Rarity rarity) => timeByRarity.Find(time => time.rarity == rarity) ?? new() { rarity = rarity };

    /// <param name="timeBenefit">The share of the usual time that the player's college needs.</param>
    public TimeSpan GetAppraisalTime(Rarity rarity, float timeBenefit) => TimeSpan.FromSeconds((int)(GetCollegeTimeByRarity(rarity).minutes * 60 * timeBenefit));
}

public class CollegeTimeByRarity
{
    public Rarity rarity;
    public float minutes;
    public float experience;
}
