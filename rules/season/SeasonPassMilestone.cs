namespace Vantor.SettingsData;

/// <summary>One level of the season pass, and the points at which the player reaches it.</summary>
public class SeasonPassMilestone
{
    public int level;
    public int points;
    public RewardValueDataWithString? reward;
    public RewardValueDataWithString? rewardPremium;

    /// <summary>The reward that the player gets instead of the premium reward, if that is a skin that the player already owns.</summary>
    public RewardValueDataWithString? rewardForOwner;

    /// <summary>True for the highest level. It has only a premium reward.</summary>
    [JsonIgnore]
    public bool isLast;

    public RewardValueDataWithString? GetReward(bool isPremium) => isPremium ? rewardPremium : reward;

    /// <summary>Returns the reward for this player. It depends on the skins that the player owns.</summary>
    public RewardValueDataWithString? GetReward(bool isPremium, PlayerSkinsData skins)
    {
        var ownsRewardedSkin = rewardPremium?.rewardType == EnumType.SKIN
            && skins.GetUnlockedSkinById(rewardPremium.rewardSubType) is not null;
        if (isPremium && ownsRewardedSkin && rewardForOwner is not null)
            return rewardForOwner;
        return GetReward(isPremium);
    }

    internal SeasonPassMilestone Copy() => (SeasonPassMilestone)MemberwiseClone();
}
