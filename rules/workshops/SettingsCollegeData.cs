namespace Vantor.SettingsData;

/// <summary>Settings for appraising items in the college.</summary>
public class SettingsCollegeData : BaseData
{
    public List<CollegeTimeByRarity> timeByRarity = [];
    public int rentalSlotsLimit;

    /// <summary>The price of each slot that the player can buy. The slotNumber is 1 for the first purchase.</summary>
    public PurchasableValueSlot[] purchasableSlots = [];

    /// <summary>The probabilities of the possible results. Only their ratio matters, because they needn't add up to 1.</summary>
    public Dictionary<AppraisalStatus, float> resultChances = [];

    /// <summary>The probability that an item isn't a replica.</summary>
    public float ChanceOfReal
    {
        get
        {
            var chanceOfReplica = resultChances.GetValueOrDefault(AppraisalStatus.REPLICA) / resultChances.Values.Sum();
            return 1 - chanceOfReplica;
        }
    }

    /// <summary>Despite its name, this is the whole price in hard currency (gems) for appraising an item again.</summary>
    public int rerollCostIncrement;

    /// <summary>Returns the duration and experience for appraising items of this rarity. Both are 0 if the rarity isn't listed.</summary>
    public CollegeTimeByRarity GetCollegeTimeByRarity(Rarity rarity) => timeByRarity.Find(time => time.rarity == rarity) ?? new() { rarity = rarity };

    /// <summary>Returns how long it takes to appraise an item of this rarity.</summary>
    /// <param name="timeBenefit">The factor for the duration. It depends on the level of the player's college.</param>
    public TimeSpan GetAppraisalTime(Rarity rarity, float timeBenefit)
    {
        var minutes = GetCollegeTimeByRarity(rarity).minutes;
        return TimeSpan.FromSeconds((int)(minutes * 60 * timeBenefit));
    }
}

public class CollegeTimeByRarity
{
    public Rarity rarity;
    public float minutes;
    public float experience;
}
