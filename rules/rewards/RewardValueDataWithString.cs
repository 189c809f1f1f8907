namespace Vantor;

/// <summary>A reward as it is stored in settings and answers. Its sub-type can also be the id of an item, mystery box or skin.</summary>
public class RewardValueDataWithString
{
    public EnumType rewardType;
    public string? rewardSubType;
    public int value;

    public RewardValueDataWithString Multiply(float factor) =>
        new() { rewardType = rewardType, rewardSubType = rewardSubType, value = (int)MathF.Round(value * factor) };

    public CurrencyType GetRewardSubType() => SubTypeParser.GetCurrencyTypeFromString(rewardType, rewardSubType);
}
