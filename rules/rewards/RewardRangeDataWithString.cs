namespace Vantor;

/// <summary>A reward whose amount is chosen at random between min and max.</summary>
public class RewardRangeDataWithString
{
    public EnumType rewardType;
    public string? rewardSubType;
    public int min;
    public int max;
}
