namespace Vantor;

/// <summary>One benefit of a building's level.</summary>
public class BenefitData
{
    public BenefitType benefitType;
    public float value;

    /// <summary>What is computed from it is cut down to a whole number.</summary>
    public bool rounding;
}
