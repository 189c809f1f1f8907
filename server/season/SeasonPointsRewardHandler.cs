namespace Vantor.Server;

/// <summary>Gives points for the current season. Points that are given between two seasons are lost.</summary>
public sealed class SeasonPointsRewardHandler : RewardHandler
{
    public override bool CanHandle(RewardValueDataWithString reward) => reward.GetRewardSubType() == CurrencyType.SEASONPOINTS;

    public override void GiveReward(Player player, RewardValueDataWithString reward, Settings settings, DateTime now)
    {
        if (settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonStatus(player.Status.level, now) == SeasonStatusType.IN_PROGRESS)
            player.GetCurrentSeasonPass(settings, now).points += reward.value;
    }
}
