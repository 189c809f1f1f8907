namespace Vantor;

/// <summary>A number of items drawn from a pool.</summary>
public class ItemRewardRangeData
{
    public string poolConfigId = "";
    public int min;
    public int max;
}
