namespace Vantor.Server;

/// <summary>Saves which levels the player reaches during an operation, so that the rewards can be collected later. Also adds these rewards to the
/// response.</summary>
public sealed class LevelRewardMiddleware(Settings settings)
{
    /// <summary>Runs an operation, and returns its response. If the player has reached new levels, the response also contains their rewards.</summary>
    public object RunOperationAndAddLevelRewards(Player player, Func<object> operation)
    {
        var levelBefore = player.Status.level;
        var response = operation();
        for (var level = levelBefore + 1; level <= player.Status.level; level++)
        {
            var uncollectedLevels = player.Get<UncollectedLevelRewardsRecord>().levels;
            if (uncollectedLevels.Contains(level))
                continue;

            uncollectedLevels.Add(level);

            // creates a new list, because the old one may belong to the settings
            if (response is GameResponseBase gameResponse)
                gameResponse.rewardsData = [.. gameResponse.rewardsData, .. settings.Get<SettingsPlayerLevelScriptable>().Data.GetRewards(level)];
        }

        return response;
    }
}
