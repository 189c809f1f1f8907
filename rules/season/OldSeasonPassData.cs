namespace Vantor.RuntimeData;

/// <summary>The rewards that a player hasn't collected in the previous season.</summary>
public class OldSeasonPassData : BaseData
{
    /// <summary>The levels of the season pass whose free reward the player hasn't collected.</summary>
    public List<int> missingRewards = [];

    /// <summary>The levels of the season pass whose premium reward the player hasn't collected.</summary>
    public List<int> missingPremium = [];
    public bool premium;
    public int points;

    /// <summary>Returns true if there are rewards that the player can still collect. Their season must still exist in the settings.</summary>
    public bool HasOldRewardsReceive(SettingsSeasonPassData settings)
    {
        var hasMissingRewards = missingRewards.Count > 0 || missingPremium.Count > 0;
        return hasMissingRewards && settings.GetSeasonPassById(id) is not null;
    }

    /// <summary>Returns the rewards that the player hasn't collected in the previous season: first the free ones, then those of the premium pass.</summary>
    public RewardValueDataWithString[] GetAllRewards(SettingsSeasonPassData settings, PlayerSkinsData skins)
    {
        var season = settings.GetSeasonPassById(id);
        if (season is null)
            return [];

        var rewards = new List<RewardValueDataWithString>();
        AddRewardsOfLevels(missingRewards, isPremium: false);
        AddRewardsOfLevels(missingPremium, isPremium: true);
        return [.. rewards];

        void AddRewardsOfLevels(List<int> levels, bool isPremium)
        {
            foreach (var level in levels)
                if (season.GetMilestoneByLevel(level)?.GetReward(isPremium, skins) is { } reward)
                    rewards.Add(reward);
        }
    }
}
