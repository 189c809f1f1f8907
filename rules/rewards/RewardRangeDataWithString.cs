namespace Vantor;

/// <summary>A reward whose amount is drawn.</summary>
public class RewardRangeDataWithString
{
    public EnumType rewardType;
    public string? rewardSubType;
    public int min;
    public int max;
}
