namespace Vantor.SettingsData;

/// <summary>Settings for appraising items.</summary>
public class SettingsCollegeData : BaseData
{
    public List<CollegeTimeByRarity> timeByRarity = [];
    public int rentalSlotsLimit;

    /// <summary>The price of each additional slot. Its slotNumber is 1 for the first purchase.</summary>
    public PurchasableValueSlot[] purchasableSlots = [];
    public Dictionary<AppraisalStatus, float> resultChances = [];

    /// <summary>The probability that an item isn't a replica.</summary>
    public float ChanceOfReal => 1 - resultChances.GetValueOrDefault(AppraisalStatus.REPLICA) / resultChances.Values.Sum();

    /// <summary>The price in hard currency for another appraisal.</summary>
    public int rerollCostIncrement;

    /// <summary>If this rarity isn't listed, the result has a duration of 0.</summary>
    public CollegeTimeByRarity GetCollegeTimeByRarity(Rarity rarity) => timeByRarity.Find(time => time.rarity == rarity) ?? new() { rarity = rarity };

    /// <param name="timeBenefit">The factor for the duration of appraisals in the player's college.</param>
    public TimeSpan GetAppraisalTime(Rarity rarity, float timeBenefit) =>
        TimeSpan.FromSeconds((int)(GetCollegeTimeByRarity(rarity).minutes * 60 * timeBenefit));
}

public class CollegeTimeByRarity
{
    public Rarity rarity;
    public float minutes;
    public float experience;
}
