namespace Vantor;

/// <summary>A reward in the settings or in an answer of the server. Its sub-type is a currency, or the id of an item, mystery box or skin.</summary>
public class RewardValueDataWithString
{
    public EnumType rewardType;
    public string? rewardSubType;
    public int value;

    public RewardValueDataWithString Multiply(float factor) =>
        new() { rewardType = rewardType, rewardSubType = rewardSubType, value = (int)MathF.Round(value * factor) };

    public CurrencyType GetRewardSubType() => SubTypeParser.GetCurrencyTypeFromString(rewardType, rewardSubType);
}
