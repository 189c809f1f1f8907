namespace Vantor.RuntimeData;

/// <summary>The rewards that a player hasn't collected in the previous season.</summary>
public class OldSeasonPassData : BaseData
{
    public List<int> missingRewards = [];
    public List<int> missingPremium = [];
    public bool premium;
    public int points;

    public bool HasOldRewardsReceive(SettingsSeasonPassData settings) =>
        missingRewards.Count + missingPremium.Count > 0 && settings.GetSeasonPassById(id) is not null;

    /// <summary>Returns the rewards that the player hasn't collected in the previous season: first the free ones, then those of the premium pass.</summary>
    public RewardValueDataWithString[] GetAllRewards(SettingsSeasonPassData settings, PlayerSkinsData skins)
    {
        if (settings.GetSeasonPassById(id) is not { } season)
            return [];

        return [.. Of(missingRewards, isPremium: false), .. Of(missingPremium, isPremium: true)];

        IEnumerable<RewardValueDataWithString> Of(List<int> levels, bool isPremium) =>
            levels.Select(level => season.GetMilestoneByLevel(level)?.GetReward(isPremium, skins)).OfType<RewardValueDataWithString>();
    }
}
