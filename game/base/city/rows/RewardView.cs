namespace Vantor.UI;

/// <summary>A row that shows how much of one currency the player gets.</summary>
public class RewardView : Component
{
    static readonly string FORMAT_TEXT = HelperConvertAndFormat.GetTextIcon(EnumIcons.PLUS) + " {0}";

    /// <summary>The currency that this row shows. It ignores all others.</summary>
    public CurrencyType rewardType;
    public Text rewardText = null!;

    /// <summary>Shows a reward in this row. Does nothing if the reward is in another currency than the row's, or if it is 0.</summary>
    public void FillRewardView(CurrencyType rewardType, int rewardValue)
    {
        if (rewardType == CurrencyType.NONE || rewardType != this.rewardType || rewardValue <= 0)
            return;

        rewardText.Content = string.Format(FORMAT_TEXT, HelperConvertAndFormat.FormatNumber(rewardValue));
        ShowRewardView(true);
    }

    public void ShowRewardView(bool show) => Object.SetActive(show);
}
