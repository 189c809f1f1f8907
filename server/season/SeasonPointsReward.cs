namespace Vantor.Server;

/// <summary>Points of the season that runs at the moment of the gain; outside a season they are worth nothing.</summary>
public sealed class SeasonPointsReward : RewardKind
{
    public override bool Gives(RewardValueDataWithString reward) => reward.GetRewardSubType() == CurrencyType.SEASONPOINTS;

    public override void Give(Player player, RewardValueDataWithString reward, Settings settings, DateTime now)
    {
        if (settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonStatus(player.Status.level, now) == SeasonStatusType.IN_PROGRESS)
            player.OwnSeasonPass(settings, now).points += reward.value;
    }
}
