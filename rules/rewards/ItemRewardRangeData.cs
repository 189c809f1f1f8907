namespace Vantor;

/// <summary>A reward of several items, which are drawn from a pool.</summary>
public class ItemRewardRangeData
{
    public string poolConfigId = "";
    public int min;
    public int max;
}
