namespace Vantor;

/// <summary>A property of a building that one of its levels improves.
/// The value is the new one or, for a small upgrade within a level, the amount that is added.</summary>
public class BenefitData
{
    public BenefitType benefitType;
    public float value;

    /// <summary>True if the total benefit of several small upgrades is rounded down to a whole number.</summary>
    public bool rounding;
}
