namespace Vantor.Server;

/// <summary>Whoever reaches a level is rewarded by the same answer.</summary>
public sealed class LevelRewards(Settings settings)
{
    public object Around(Player player, DateTime now, Func<object> operation)
    {
        var level = player.Status.level;
        var answer = operation();
        if (answer is GameResponseBase response)
            while (++level <= player.Status.level)
            {
                var rewards = Array.Find(settings.Get<SettingsPlayerLevelScriptable>().Data.levelReward, reward => reward.level == level)?.rewardsData ?? [];
                player.Give(rewards, settings, now);
                response.rewardsData.AddRange(rewards);
            }
        return answer;
    }
}
