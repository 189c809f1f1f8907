namespace Vantor;

/// <summary>A reward of several items, which are chosen at random from an item pool.</summary>
public class ItemRewardRangeData
{
    public string poolConfigId = "";
    public int min;
    public int max;
}
