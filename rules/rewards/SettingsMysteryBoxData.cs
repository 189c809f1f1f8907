namespace Vantor.SettingsData;

/// <summary>The settings of one kind of mystery box.</summary>
public class SettingsMysteryBoxData : BaseData
{
    static readonly Dictionary<string, int> textIcons = new()
    {
        ["mysterybox-1_icon"] = 32,
        ["mysterybox-2_icon"] = 33,
        ["mysterybox-3_icon"] = 34,
    };

    /// <summary>The possible contents of the mystery box. Each entry applies from a certain player level on.
    /// The contents are worth more at higher levels, because players also earn more in auctions there.</summary>
    public List<MysteryBoxContentByPlayerLevel> contents = [];

    /// <summary>The asset address of the picture that shows the closed box.</summary>
    public string iconId = "";

    /// <summary>Returns the number of the small icon that represents this mystery box within texts.</summary>
    public int GetTextIconId() => textIcons.GetValueOrDefault(iconId);

    /// <summary>Returns the possible content of this mystery box for a player of this level.</summary>
    public MysteryBoxContentByPlayerLevel GetContent(int level)
    {
        var contentsUpToLevel = contents.Where(content => content.level <= level);
        return contentsUpToLevel.MaxBy(static content => content.level) ?? contents.FirstOrDefault() ?? new();
    }
}

/// <summary>The possible contents of a mystery box for players who have reached a certain level.</summary>
public class MysteryBoxContentByPlayerLevel
{
    public int level;
    public List<RewardRangeDataWithString> rewards = [];

    /// <summary>The items that the mystery box can contain, or null if it contains none.</summary>
    public ItemRewardRangeData? itemRewards;
}
