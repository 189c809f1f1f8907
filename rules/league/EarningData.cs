namespace Vantor.RuntimeData;

/// <summary>A player's net worth, as a total and for each of its sources.</summary>
public class EarningData(NetworthBreakdown breakdown)
{
    public Dictionary<EarningType, long> earnings = Enum.GetValues<EarningType>().ToDictionary(static type => type, breakdown.GetNetworthByEarningType);
    public long totalNetWorth = breakdown.GetTotalNetWorth();
}
