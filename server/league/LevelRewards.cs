namespace Vantor.Server;

/// <summary>Whoever reaches a level is owed its rewards, and the same answer names them.</summary>
public sealed class LevelRewards(Settings settings)
{
    public object Around(Player player, Func<object> operation)
    {
        var level = player.Status.level;
        var answer = operation();
        if (answer is not GameResponseBase response)
            return answer;
        var owed = player.Get<OwedLevels>();
        while (++level <= player.Status.level)
            if (!owed.levels.Contains(level))
            {
                owed.levels.Add(level);
                response.rewardsData.AddRange(settings.Get<SettingsPlayerLevelScriptable>().Data.GetRewards(level));
            }
        return answer;
    }
}
