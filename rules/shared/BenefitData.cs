namespace Vantor;

/// <summary>One property that a building level improves, and its value.</summary>
public class BenefitData
{
    public BenefitType benefitType;
    public float value;

    /// <summary>True if results that are calculated with this value must be rounded down.</summary>
    public bool rounding;
}
