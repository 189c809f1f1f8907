namespace Vantor.RuntimeData;

/// <summary>A player's total net worth, and how much of it comes from each source.</summary>
public class EarningData(NetworthBreakdown breakdown)
{
    public Dictionary<EarningType, long> earnings = Enum.GetValues<EarningType>().ToDictionary(static type => type, breakdown.GetNetworthByEarningType);
    public long totalNetWorth = breakdown.GetTotalNetWorth();
}
