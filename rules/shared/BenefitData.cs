namespace Vantor;

/// <summary>A property of a building that one of its levels improves, and the new value.</summary>
public class BenefitData
{
    public BenefitType benefitType;
    public float value;

    /// <summary>True if the total benefit of several small upgrades is rounded down to a whole number.</summary>
    public bool rounding;
}
