namespace Vantor.SettingsData;

/// <summary>
/// The minor levels of a building, which are small upgrades within one building level. Prices, benefits and net worth are for a single minor level.
/// </summary>
public class MinorLevelsData
{
    public int amount = 100;
    public BenefitData[] benefitsData = [];
    public CostData[] costData = [];
    public int networth;
    public CollectData? collectData;

    public BenefitData? GetSpecificBenefitsData(BenefitType benefitType) =>
        amount == 0 ? null : Array.Find(benefitsData, benefit => benefit.benefitType == benefitType);

    public int GetNwFromMinorLevels(int minorLevel) => amount == 0 ? 0 : minorLevel * networth;

    /// <summary>Returns the price of buying several minor levels at once. A minor level is a small upgrade within a building level.</summary>
    public CostData[] GetCumulativeCost(int minorIncreased) => Array.ConvertAll(costData, cost =>
    {
        var sum = cost.Clone();
        sum.price *= minorIncreased;
        return sum;
    });
}
