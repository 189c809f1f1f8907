namespace Vantor;

/// <summary>A reward as it is configured or sent; its sub-type may also name an item, box or skin.</summary>
public class RewardValueDataWithString
{
    public EnumType rewardType;
    public string? rewardSubType;
    public int value;

    public RewardValueDataWithString Times(float factor) => new() { rewardType = rewardType, rewardSubType = rewardSubType, value = (int)MathF.Round(value * factor) };

    public CurrencyType GetRewardSubType() => SubTypes.GetCurrencyTypeFromString(rewardType, rewardSubType);
}
