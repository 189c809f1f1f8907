namespace Vantor.UI;

/// <summary>Shows the amount of one currency in a list of rewards.</summary>
public class RewardValueCell : Component
{
    /// <summary>The currency whose amount this cell can show. A cell with NONE never shows an amount.</summary>
    public CurrencyType currencyType;
    public Text? text;

    /// <summary>The format of the amount; {0} stands for the number.</summary>
    public string format = "{0}";

    /// <summary>Shows a reward and returns true if it is in this cell's currency. Otherwise the cell doesn't change.</summary>
    public bool CheckTypeAndSetValue(RewardValueDataWithString reward)
    {
        var matches = AcceptsReward(reward.GetRewardSubType(), reward.value);
        if (matches)
            SetReward(reward);
        return matches;
    }

    /// <summary>Shows a reward and returns true if it is in this cell's currency. Otherwise the cell doesn't change.</summary>
    public bool CheckTypeAndSetValue(RewardValueData reward)
    {
        var matches = AcceptsReward(reward.rewardSubType, reward.value);
        if (matches)
            SetReward(reward);
        return matches;
    }

    bool AcceptsReward(CurrencyType type, int value) => currencyType != CurrencyType.NONE && type == currencyType && value > 0;

    /// <summary>Called when the cell gets a reward of its type. An override also shows the picture of this reward, and must call the base method.</summary>
    protected virtual void SetReward(RewardValueDataWithString reward) => ShowAmount(reward.value);

    /// <summary>Called when the cell gets a reward that is only described by its currency. There is no id from which a picture could be chosen.</summary>
    protected virtual void SetReward(RewardValueData reward) => ShowAmount(reward.value);

    void ShowAmount(int value)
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
