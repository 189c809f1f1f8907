namespace Vantor.UI;

/// <summary>Shows an amount of one currency among rewards.</summary>
public class RewardValueCell : Component
{
    /// <summary>The only currency that it takes; NONE takes nothing.</summary>
    public CurrencyType currencyType;
    public Text? text;

    /// <summary>How the amount is written.</summary>
    public string format = "{0}";

    /// <summary>Shows a reward if it is one of this cell's currency; else the cell stays as it is.</summary>
    public bool CheckTypeAndSetValue(RewardValueDataWithString reward)
    {
        var isMine = Takes(reward.GetRewardSubType(), reward.value);
        if (isMine)
            SetReward(reward);
        return isMine;
    }

    public bool CheckTypeAndSetValue(RewardValueData reward)
    {
        var isMine = Takes(reward.rewardSubType, reward.value);
        if (isMine)
            SetReward(reward);
        return isMine;
    }

    bool Takes(CurrencyType type, int value) => currencyType != CurrencyType.NONE && type == currencyType && value > 0;

    protected virtual void SetReward(RewardValueDataWithString reward) => Show(reward.value);

    protected virtual void SetReward(RewardValueData reward) => Show(reward.value);

    void Show(int value)
    {
        ShowRewardView(true);
        SetValue(value);
    }

    public void ShowRewardView(bool show) => Object.SetActive(show);

    public void SetValue(int value)
    {
        if (text is not null)
            text.Content = string.Format(format, HelperConvertAndFormat.FormatNumber(value));
    }
}
