namespace Vantor.Server;

/// <summary>Whoever reaches a level is owed its rewards, and the same answer names them if it has a place for them.</summary>
public sealed class LevelRewards(Settings settings)
{
    public object Around(Player player, Func<object> operation)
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
