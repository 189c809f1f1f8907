namespace Vantor;

/// <summary>A property of a building that one of its levels improves, and the new value.</summary>
public class BenefitData
{
    public BenefitType benefitType;
    public float value;

    /// <summary>True if results that are calculated with this value are rounded down.</summary>
    public bool rounding;
}
