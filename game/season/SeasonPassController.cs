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
        return hasProduct && NotificationHelper.CheckNotificationIsNew(offer.id, KEY_OPEN_LAST_CHANCE_REWARDS, addIfNew: false);
    }

    void CheckSeasonStatus()
    {
        // stops waiting for the date that the last check has set
        StopAllRoutines();

        var now = GameTimeController.GetServerCurrentTime();
        var status = CurrentSeason.CurrentSeasonStatus;
        if (status == SeasonStatusType.WAIT_NEXT)
            SetSeasonDateCheck(CurrentSeason.AllSeasonsSettings.GetNextSeason(now)!.startDate);
        else if (status == SeasonStatusType.IN_PROGRESS)
            CheckSeasonInProgress(now);

        if (status != currentSeasonStatus)
        {
            currentSeasonStatus = status;
            Send(new OnUpdateSeasonPass(changeId: false, changePoints: false, changePremium: false, changeSeasonStatus: true));
        }
    }

    /// <summary>Loads the player's pass if it belongs to another season. Otherwise waits for the end of the season, and announces a new season.</summary>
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

        SetSeasonDateCheck(season.endDate);
        if (NotificationHelper.CheckNotificationIsNew(season.id, KEY_NEW_SEASON_PASS, addIfNew: false))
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

    /// <summary>Loads the season pass again at a certain time.</summary>
    void SetSeasonDateCheck(DateTime date) => StartRoutine(HelperCore.DateTimeEvent(date, () => ReloadSeason().Forget()));

    /// <summary>Loads the season pass from the server. Schedules the next request if the server still returns the same season.</summary>
    async Task ReloadSeason()
    {
        var previousSeasonId = CurrentSeason.PlayerPass.id;
        await SilentRequestScope.Run(SeasonPassRequests.GetSeasonPassRequest);

        if (IsDestroyed)
            return;

        var isSameSeason = CurrentSeason.PlayerPass.id == previousSeasonId;
        if (isSameSeason)
            ScheduleNextCheck();
    }

    void ScheduleNextCheck()
    {
        var now = GameTimeController.GetServerCurrentTime();
        var isSeasonInProgress = CurrentSeason.CurrentSeasonStatus == SeasonStatusType.IN_PROGRESS;
        var isPassOfOtherSeason = CurrentSeason.AllSeasonsSettings.GetCurrentSeason(now)?.id != CurrentSeason.PlayerPass.id;
        var needsOtherPass = isSeasonInProgress && isPassOfOtherSeason;
        if (!needsOtherPass)
        {
            CheckSeason();
            return;
        }

        // if the season of the pass hasn't begun yet, waits for its start. Otherwise the server still returns the previous season, and is soon asked again
        var passSeason = CurrentSeason.SeasonOfPlayerPass;
        if (passSeason is not null && passSeason.startDate > now)
            SetSeasonDateCheck(passSeason.startDate);
        else
            SetSeasonDateCheck(now + retryDelay);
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
