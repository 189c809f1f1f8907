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
    SeasonStatusType currentSeasonStatus;

    protected override void OnEnabled()
    {
        currentSeasonStatus = CurrentSeason.CurrentSeasonStatus;
        listeners
            .Add<OnUpdateSeasonPass>(change =>
            {
                if (change.changeId)
                    CheckSeason();
            })
            .Add<OnSeasonPassPremiumBought>(_ =>
            {
                CurrentSeason.PlayerPass.premium = true;
                Send(new OnUpdateSeasonPass(changeId: false, changePoints: false, changePremium: true, changeSeasonStatus: false));
            });
        CheckSeason();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    void CheckSeason()
    {
        if (CurrentSeason.PlayerPass.oldSeason?.HasOldRewardsReceive(CurrentSeason.AllSeasonsSettings) == true)
            QueuePopup(CurrentSeason.OldRewardsPopup);
        if (HelperCore.IsFeatureEnabled(FeatureToggle.LAST_IAP_OLD_SEASON) && CurrentSeason.PlayerPass.lastChancePurchase is { } chance
            && chance.GetLastChancePurchaseGameProductId(CurrentSeason.AllSeasonsSettings).Length > 0
            && NotificationHelper.CheckNotificationIsNew(chance.id, KEY_OPEN_LAST_CHANCE_REWARDS, addIfNew: false))
            QueuePopup(CurrentSeason.LastChancePopup);
        CheckSeasonStatus();
    }

    void CheckSeasonStatus()
    {
        StopAllRoutines();
        var now = GameTimeController.GetServerCurrentTime();
        var status = CurrentSeason.CurrentSeasonStatus;
        var pass = CurrentSeason.PlayerPass;
        if (status == SeasonStatusType.WAIT_NEXT)
            SetSeasonDateCheck(CurrentSeason.AllSeasonsSettings.GetNextSeason(now)!.startDate);
        else if (status == SeasonStatusType.IN_PROGRESS && CurrentSeason.AllSeasonsSettings.GetCurrentSeason(now) is { } current)
        {
            if (current.id != pass.id)
                ReloadSeason().Forget();
            else
            {
                SetSeasonDateCheck(current.endDate);
                if (NotificationHelper.CheckNotificationIsNew(current.id, KEY_NEW_SEASON_PASS, addIfNew: false))
                    QueuePopup(CurrentSeason.AnnouncementPopup);
            }
        }

        if (status == currentSeasonStatus)
            return;

        currentSeasonStatus = status;
        Send(new OnUpdateSeasonPass(changeId: false, changePoints: false, changePremium: false, changeSeasonStatus: true));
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

    void SetSeasonDateCheck(DateTime date) => StartRoutine(HelperCore.DateTimeEvent(date, () => ReloadSeason().Forget()));

    /// <summary>Loads the season pass from the server. Schedules the next request if the server still returns the same season.</summary>
    async Task ReloadSeason()
    {
        var id = CurrentSeason.PlayerPass.id;
        await SilentRequestScope.Run(SeasonPassRequests.GetSeasonPassRequest);
        if (!IsDestroyed && CurrentSeason.PlayerPass.id == id)
            ScheduleNextCheck();
    }

    void ScheduleNextCheck()
    {
        var now = GameTimeController.GetServerCurrentTime();
        if (CurrentSeason.CurrentSeasonStatus == SeasonStatusType.IN_PROGRESS
            && CurrentSeason.AllSeasonsSettings.GetCurrentSeason(now)?.id != CurrentSeason.PlayerPass.id)
            // loads the season again when it starts. If it should already have started, tries again after a few seconds, because the server may be late.
            SetSeasonDateCheck(CurrentSeason.SeasonOfPlayerPass?.startDate is { } start && start > now ? start : now + retryDelay);
        else
            CheckSeason();
    }

    sealed class SeasonPassOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen()
        {
            if (CurrentSeason.SeasonOfPlayerPass is { } season)
                MarkSeasonAsSeen(season.id);
        }
    }
}
