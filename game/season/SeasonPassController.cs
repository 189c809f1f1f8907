namespace Vantor;

/// <summary>Loads the player's season pass again when a season begins or ends, and queues the popups that announce it.</summary>
public sealed class SeasonPassController : Component
{
    const string KEY_NEW_SEASON_PASS = "new_season_pass", KEY_OPEN_LAST_CHANCE_REWARDS = "last_chance_rewards_season_pass";

    /// <summary>
    /// Time until the season is requested again if the server still returns the previous one. This happens if the server's clock is slightly behind.
    /// </summary>
    static readonly TimeSpan retryDelay = TimeSpan.FromSeconds(5);

    readonly Listeners listeners = new();

    /// <summary>The season's status at the last check.</summary>
    SeasonStatusType currentSeasonStatus;

    protected override void OnEnabled()
    {
        currentSeasonStatus = CurrentSeason.CurrentSeasonStatus;
        listeners.Add<OnUpdateSeasonPass>(CheckNewSeason).Add<OnSeasonPassPremiumBought>(_ => ActivatePremiumPass());
        CheckSeason();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    void CheckNewSeason(OnUpdateSeasonPass change)
    {
        var hasNewSeason = change.changeId;
        if (hasNewSeason)
            CheckSeason();
    }

    static void ActivatePremiumPass()
    {
        CurrentSeason.PlayerPass.premium = true;
        Send(new OnUpdateSeasonPass(changeId: false, changePoints: false, changePremium: true, changeSeasonStatus: false));
    }

    /// <summary>Queues the popups that are due, and waits for the next start or end of a season.</summary>
    void CheckSeason()
    {
        var hasOldRewards = CurrentSeason.PlayerPass.oldSeason?.HasOldRewardsReceive(CurrentSeason.AllSeasonsSettings) == true;
        if (hasOldRewards)
            QueuePopup(CurrentSeason.OldRewardsPopup);
        if (HasNewLastChanceOffer())
            QueuePopup(CurrentSeason.LastChancePopup);
        CheckSeasonStatus();
    }

    /// <summary>Returns whether the player can buy rewards that were missed in the last season, and hasn't seen this offer yet.</summary>
    static bool HasNewLastChanceOffer()
    {
        var offer = CurrentSeason.PlayerPass.lastChancePurchase;
        if (offer is null || !HelperCore.IsFeatureEnabled(FeatureToggle.LAST_IAP_OLD_SEASON))
            return false;

        var hasProduct = offer.GetLastChancePurchaseGameProductId(CurrentSeason.AllSeasonsSettings).Length > 0;
        return hasProduct && !HasPlayerSeen(offer.id, KEY_OPEN_LAST_CHANCE_REWARDS);
    }

    /// <summary>Returns whether a popup about this season was marked as seen.</summary>
    /// <param name="popupKey">The preference key under which the device saves the seasons of the popup.</param>
    static bool HasPlayerSeen(string seasonId, string popupKey) => !NotificationHelper.CheckNotificationIsNew(seasonId, popupKey, addIfNew: false);

    /// <summary>Waits for the next start or end of a season. If the season's status has changed since the last check, sends an event.</summary>
    void CheckSeasonStatus()
    {
        // stops waiting for the date that the last check has set
        StopAllRoutines();

        var now = GameTimeController.GetServerCurrentTime();
        var status = CurrentSeason.CurrentSeasonStatus;
        if (status == SeasonStatusType.WAIT_NEXT)
            ReloadSeasonAt(CurrentSeason.AllSeasonsSettings.GetNextSeason(now)!.startDate);
        else if (status == SeasonStatusType.IN_PROGRESS)
            CheckSeasonInProgress(now);

        var hasStatusChanged = status != currentSeasonStatus;
        if (hasStatusChanged)
        {
            currentSeasonStatus = status;
            Send(new OnUpdateSeasonPass(changeId: false, changePoints: false, changePremium: false, changeSeasonStatus: true));
        }
    }

    /// <summary>
    /// Loads the player's pass if it belongs to another season. Otherwise waits for the end of the season, and announces the season if the player hasn't seen
    /// it yet.
    /// </summary>
    void CheckSeasonInProgress(DateTime now)
    {
        var season = CurrentSeason.AllSeasonsSettings.GetCurrentSeason(now);
        if (season is null)
            return;

        var isPassOfOtherSeason = CurrentSeason.PlayerPass.id != season.id;
        if (isPassOfOtherSeason)
        {
            ReloadSeason().Forget();
            return;
        }

        ReloadSeasonAt(season.endDate);
        if (!HasPlayerSeen(season.id, KEY_NEW_SEASON_PASS))
            QueuePopup(CurrentSeason.AnnouncementPopup);
    }

    /// <summary>Marks a season as seen, so that its announcement doesn't open by itself again.</summary>
    public static void MarkSeasonAsSeen(string seasonId)
    {
        NotificationHelper.MarkAsSeen(seasonId, KEY_NEW_SEASON_PASS);
        Send(new TriggerCancelQueuedUIPage(CurrentSeason.AnnouncementPopup));
    }

    /// <summary>Marks the offer to buy a past season's missed rewards as seen, so that it doesn't open by itself again.</summary>
    public static void MarkLastChanceOfferAsSeen(string seasonId) =>
        NotificationHelper.MarkAsSeen(seasonId, KEY_OPEN_LAST_CHANCE_REWARDS);

    static void QueuePopup(string page) => EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(page, canAccumulate: false));

    /// <summary>Waits until a certain time, and then loads the season pass again.</summary>
    void ReloadSeasonAt(DateTime date) => SetSeasonDateCheck(date);

    void SetSeasonDateCheck(DateTime date) => StartRoutine(HelperCore.DateTimeEvent(date, () => ReloadSeason().Forget()));

    /// <summary>Loads the season pass from the server.</summary>
    async Task ReloadSeason()
    {
        var previousSeasonId = CurrentSeason.PlayerPass.id;
        await SilentRequestScope.Run(SeasonPassRequests.GetSeasonPassRequest);
        if (IsDestroyed)
            return;

        // if the pass belongs to a new season, an event has already called CheckNewSeason
        var hasNewSeason = CurrentSeason.PlayerPass.id != previousSeasonId;
        if (!hasNewSeason)
            CheckUnchangedPass();
    }

    /// <summary>
    /// Called when the server has returned the same season pass as before. If this pass isn't for the season in progress, asks the server again later.
    /// </summary>
    void CheckUnchangedPass()
    {
        var now = GameTimeController.GetServerCurrentTime();
        if (IsPassOfOtherSeason(now))
            ReloadSeasonAt(GetRetryTime(now));
        else
            CheckSeason();
    }

    /// <summary>Returns when to ask the server again, after it has returned the pass of another season than the one in progress.</summary>
    static DateTime GetRetryTime(DateTime now)
    {
        // the pass of a future season is valid as soon as this season begins
        var seasonOfPass = CurrentSeason.SeasonOfPlayerPass;
        if (seasonOfPass is not null && seasonOfPass.startDate > now)
            return seasonOfPass.startDate;

        // the server's clock is slightly behind, so it still returns the pass of the previous season
        return now + retryDelay;
    }

    /// <summary>Returns whether a season is in progress, and the player's pass belongs to another one.</summary>
    static bool IsPassOfOtherSeason(DateTime now)
    {
        var isSeasonInProgress = CurrentSeason.CurrentSeasonStatus == SeasonStatusType.IN_PROGRESS;
        return isSeasonInProgress && CurrentSeason.AllSeasonsSettings.GetCurrentSeason(now)?.id != CurrentSeason.PlayerPass.id;
    }

    /// <summary>Marks the announcement of the season as seen, for players who continue on a new device.</summary>
    sealed class SeasonPassOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen()
        {
            if (CurrentSeason.SeasonOfPlayerPass is { } season)
                MarkSeasonAsSeen(season.id);
        }
    }
}
