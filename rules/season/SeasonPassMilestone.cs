namespace Vantor.SettingsData;

/// <summary>One level of a season, reached at a number of points.</summary>
public class SeasonPassMilestone
{
    public int level;
    public int points;
    public RewardValueDataWithString? reward;
    public RewardValueDataWithString? rewardPremium;

    /// <summary>In place of a premium reward that the player owns already, such as a skin.</summary>
    public RewardValueDataWithString? rewardForOwner;

    /// <summary>The highest level; it counts with its premium reward only.</summary>
    [JsonIgnore] public bool isLast;

    public RewardValueDataWithString? GetReward(bool isPremium) => isPremium ? rewardPremium : reward;

    /// <summary>What this player gets.</summary>
    public RewardValueDataWithString? GetReward(bool isPremium, PlayerSkinsData skins) =>
        isPremium && rewardForOwner is not null && rewardPremium is { rewardType: EnumType.SKIN } skin && skins.GetUnlockedSkinById(skin.rewardSubType) is not null
            ? rewardForOwner
            : GetReward(isPremium);
}
