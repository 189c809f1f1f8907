namespace Vantor.Server;

/// <summary>Saves which levels the player reaches during an operation, so that their rewards can be collected later, and adds these rewards to the
/// answer.</summary>
public sealed class LevelRewardMiddleware(Settings settings)
{
    public object Invoke(Player player, Func<object> operation)
    {
        var level = player.Status.level;
        var answer = operation();
        while (++level <= player.Status.level)
        {
            var owed = player.Get<OwedLevels>().levels;
            if (owed.Contains(level))
                continue;
            owed.Add(level);
            (answer as GameResponseBase)?.rewardsData.AddRange(settings.Get<SettingsPlayerLevelScriptable>().Data.GetRewards(level));
        }
        return answer;
    }
}
