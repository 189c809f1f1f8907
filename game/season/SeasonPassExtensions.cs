namespace Vantor.RuntimeData;

/// <summary>Extension methods that update the player's season pass and announce the changes.</summary>
public static class SeasonPassExtensions
{
    extension(PlayerSeasonPassData pass)
    {
        /// <summary>
        /// Announces the differences between this season pass and a new one from the server. Changed points are reported after the new values have been stored.
        /// </summary>
        public void CheckChanges(PlayerSeasonPassData newValues)
        {
            var (changeId, changePremium) = (newValues.id != pass.id, newValues.premium != pass.premium);
            // points start at 0 in a new season
            var points = changeId ? 0 : pass.points;
            var changePoints = newValues.points != points;
            if (changePoints)
            {
                AmountChangeNotifier.NotifyLater(
                    [new() { rewardType = EnumType.SEASONPOINTS, rewardSubType = CurrencyType.SEASONPOINTS, value = newValues.points - points }]);
                if (DataContainers.Get<SettingsSeasonPassScriptable>().Data.GetSeasonPassById(newValues.id) is { } season
                    && season.GetMilestonesByPointsRange(points, newValues.points) is { Count: > 0 } reached)
                    Send(new OnUnlockSeasonPassMilestones(season, reached));
            }
            if (changeId || changePoints || changePremium)
                SendAfterUpdate(new(changeId, changePoints, changePremium, changeSeasonStatus: false)).Forget();
        }

        public void UpdateValues(PlayerSeasonPassData newValues, PlayerData player)
        {
            Send(new WillUpdateSeasonPass(pass, newValues));
            player.playerSeasonPass = newValues;
        }
    }

    static async Task SendAfterUpdate(OnUpdateSeasonPass change)
    {
        await HelperCore.WaitAtLeastOneFrame();
        EventManager.InstanceOrNull?.DispatchEvent(change);
    }
}

sealed class SeasonGameUpdates : IGameUpdates
{
    public Dictionary<GameUpdateType, IGameUpdateData> All => new()
    {
        [GameUpdateType.SeasonPass] = new GameUpdate<PlayerSeasonPassData>(static answer => answer.playerSeasonPass,
            static (player, pass) => player.playerSeasonPass.UpdateValues(pass, player),
            static (player, pass, _) => player.playerSeasonPass.CheckChanges(pass)),
    };
}
