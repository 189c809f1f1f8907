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

    /// <summary>By the player's level, so that a box is always worth as many auctions.</summary>
    public List<MysteryBoxContent> contents = [];

    /// <summary>Address of the closed box's picture.</summary>
    public string iconId = "";

    /// <summary>The box's place on the sheet of the icons that stand in texts.</summary>
    public int GetTextIconId() => textIcons.GetValueOrDefault(iconId);

    /// <summary>What is in the box of a player who has come so far.</summary>
    public MysteryBoxContent GetContent(int level) =>
        contents.Where(content => content.level <= level).MaxBy(static content => content.level) ?? contents.FirstOrDefault() ?? new();
}

/// <summary>What may be in a box from a level on.</summary>
public class MysteryBoxContent
{
    public int level;
    public List<RewardRangeDataWithString> rewards = [];

    /// <summary>None when the box holds no items.</summary>
    public ItemRewardRangeData? itemRewards;
}
