namespace Vantor.RuntimeData;

/// <summary>Stores a new season pass from the server and informs the game about what has changed.</summary>
public static class SeasonPassExtensions
{
    extension(PlayerSeasonPassData pass)
    {
        /// <summary>
        /// Compares this season pass with a new one from the server and sends events about the differences. <see cref="OnUpdateSeasonPass"/> is sent at least
        /// one frame later, when the new values have been stored.
        /// </summary>
        public void CheckChanges(PlayerSeasonPassData newValues)
        {
            var hasNewSeason = newValues.id != pass.id;
            var hasPremiumChanged = newValues.premium != pass.premium;

            // a new season begins with 0 points
            var oldPoints = hasNewSeason ? 0 : pass.points;
            var havePointsChanged = newValues.points != oldPoints;
            if (havePointsChanged)
                ReportNewPoints(oldPoints, newValues);

            if (hasNewSeason || havePointsChanged || hasPremiumChanged)
            {
                var changes = new OnUpdateSeasonPass(hasNewSeason, havePointsChanged, hasPremiumChanged, changeSeasonStatus: false);
                SendAfterUpdate(changes).Forget();
            }
        }

        /// <summary>Replaces the player's season pass with a new one from the server.</summary>
        public void UpdateValues(PlayerSeasonPassData newValues, PlayerData player)
        {
            Send(new WillUpdateSeasonPass(pass, newValues));
            player.playerSeasonPass = newValues;
        }
    }

    /// <summary>Shows the new season points, and sends an event if the player has reached new levels of the pass.</summary>
    static void ReportNewPoints(int oldPoints, PlayerSeasonPassData newValues)
    {
        var pointsChange = new RewardValueData
        {
            rewardType = EnumType.SEASONPOINTS,
            rewardSubType = CurrencyType.SEASONPOINTS,
            value = newValues.points - oldPoints,
        };
        BalanceDisplayNotifier.ShowChangesNextFrame([pointsChange]);

        var season = CurrentSeason.AllSeasonsSettings.GetSeasonPassById(newValues.id);
        if (season is null)
            return;

        var reachedMilestones = season.GetMilestonesByPointsRange(oldPoints, newValues.points);
        if (reachedMilestones.Count > 0)
            Send(new OnUnlockSeasonPassMilestones(season, reachedMilestones));
    }

    static async Task SendAfterUpdate(OnUpdateSeasonPass changes)
    {
        await HelperCore.WaitAtLeastOneFrame();
        EventManager.InstanceOrNull?.DispatchEvent(changes);
    }
}

/// <summary>Applies season passes that arrive with the server's responses.</summary>
sealed class SeasonStateUpdateProvider : IGameStateUpdateProvider
{
    public Dictionary<GameUpdateType, IGameUpdateData> StateUpdatersByType => new()
    {
        [GameUpdateType.SeasonPass] = new GameStateUpdater<PlayerSeasonPassData>(static response => response.playerSeasonPass,
            static (player, pass) => player.playerSeasonPass.UpdateValues(pass, player),
            static (player, pass, _) => player.playerSeasonPass.CheckChanges(pass)),
    };
}
