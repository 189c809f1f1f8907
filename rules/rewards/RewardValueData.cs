namespace Vantor;

/// <summary>A reward with a certain amount, for example of a currency or material.</summary>
public class RewardValueData
{
    public EnumType rewardType;
    public CurrencyType rewardSubType;
    public int value;

    public RewardValueDataWithString GetRewardValueDataWithString() =>
        new() { rewardType = rewardType, rewardSubType = rewardSubType.ToString(), value = value };
}
