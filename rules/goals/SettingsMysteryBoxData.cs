namespace Vantor.SettingsData;

/// <summary>One kind of mystery box, and what may be in it.</summary>
public class SettingsMysteryBoxData : BaseData
{
    static readonly Dictionary<string, int> textIcons = new()
    {
        ["mysterybox-1_icon"] = 32,
        ["mysterybox-2_icon"] = 33,
        ["mysterybox-3_icon"] = 34,
    };

    public List<RewardRangeDataWithString> rewards = [];

    /// <summary>Address of the closed box's picture.</summary>
    public string iconId = "";

    /// <summary>None when the box holds no items.</summary>
    public ItemRewardRangeData? itemRewards;

    /// <summary>The box's place on the sheet of the icons that stand in texts.</summary>
    public int GetTextIconId() => textIcons.GetValueOrDefault(iconId);
}
