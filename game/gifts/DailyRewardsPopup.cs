namespace Vantor.UI;

/// <summary>Shows the daily gifts of a week on the seven steps to the player's front door.</summary>
public sealed partial class DailyRewardsPopup : Component
{
    public const string PageName = "IN_DAILY_REWARDS";

    const string REWARD_BOOST_AD_LOCATION = "DailyRewards~RewardBoost", AD_FORMAT = "<sprite=8> ×{0}";
    const float SecondsBetweenTries = 10;

    public UIPage thisPage = null!;
    public DailyRewardsUIEntry[] rewardsUI = [];
    public ButtonUI collectButton = null!, adButton = null!;
    public Text txtAdMultiplier = null!;
    public Image doorstepImage = null!, openDoorImage = null!;
    public SceneObject continueRow = null!, lastGiftHint = null!;

    readonly SingleTaskRunner requestRunner = new(), newDayRunner = new();
    PlayerDailyReward playerDailyReward = new();
    DateTime nextDailyReset;
    bool isAdEnabled;

    static bool IsAdAvailable => DataContainers.Get<RuntimeAdsStateScriptable>().Data.IsRewardedAdAvailable(REWARD_BOOST_AD_LOCATION).isAvailable;

    DailyRewardsUIEntry? CurrentDayEntry => rewardsUI.ElementAtOrDefault(playerDailyReward.currentDay - 1);

    public bool HasAnythingToCollect => Array.Exists(rewardsUI, static entry => entry.hasCollectButton || entry.hasAdButton || entry.hasAdOldRewardsButton);

    protected override void OnStarted() => LoadAndQueuePopup().Forget();

    async Task LoadAndQueuePopup()
    {
        if (!await GetInfo())
            return;

        var opened = World.GetSingleton<DailyGiftsPopupState>();
        if (opened.alreadyQueuedOpening || !DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.enabledStartOfSessionPopups
            || !HasAnythingToCollect || playerDailyReward.status != DailyRewardStatus.ONGOING)
            return;

        opened.alreadyQueuedOpening = true;
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(thisPage.showOn[0], canAccumulate: false));
    }

    Task<bool> GetInfo() => SendAndShow(DailyRewardsRequests.GetDailyRewards);

    /// <summary>Loads the gifts after a new day has begun. Shows no error if that fails, and then waits before the next attempt.</summary>
    async Task LoadNewDay()
    {
        await SilentRequestScope.Run(GetInfo);
        await Wait.Seconds(SecondsBetweenTries);
    }

    /// <summary>Sends a request and shows the gifts of the week that its response contains. Returns false if the request failed.</summary>
    Task<bool> SendAndShow(Func<Task<WebResult<ResponseDailyRewardGetInfo>>> sendRequest) => requestRunner.RunUnlessBusy(async () =>
    {
        var response = await sendRequest();
        if (IsDestroyed || !response.isSuccess || response.Result?.playerDailyReward is not { } week)
            return false;

        playerDailyReward = week;
        nextDailyReset = response.Result.nextDailyReset;
        FillUI();
        return true;
    });

    /// <summary>Shows the gifts of the week. Loads them again first if a new day has begun.</summary>
    public void FillPage()
    {
        // loads the two background pictures only now, because they need much memory and the popup may never be opened
        (doorstepImage.Picture, openDoorImage.Picture) = (Icons.GetPortrait("gift_doorstep-scene"), Icons.GetPortrait("gift_doorstep-open-scene"));
        if (GameTimeController.GetServerCurrentTime() >= nextDailyReset)
            GetInfo().Forget();
        else
            FillUI();
    }

    void FillUI()
    {
        isAdEnabled = IsAdAvailable;
        var currentDayCollected = playerDailyReward.IsDayCollected(playerDailyReward.currentDay);
        for (var index = 0; index < rewardsUI.Length; index++)
        {
            var entry = playerDailyReward.weekTemplate.dailyRewards.ElementAtOrDefault(index);
            rewardsUI[index].Object.SetActive(entry is not null);
            if (entry is not null)
                rewardsUI[index].Initialize(entry, playerDailyReward, isAdEnabled, this, currentDayCollected, nextDailyReset);
        }

        txtAdMultiplier.Content = string.Format(AD_FORMAT, DataContainers.Get<SettingsDailyRewardsScriptable>().Data.adRewardMultiplier);
        collectButton.Object.SetActive(CurrentDayEntry?.hasCollectButton == true);
        adButton.Object.SetActive(CurrentDayEntry?.hasAdButton == true);
        var isLastDay = playerDailyReward.currentDay >= playerDailyReward.LastDayNumber;
        openDoorImage.Object.SetActive(isLastDay && playerDailyReward.CanCollectLastDay);
        continueRow.SetActive(!collectButton.Object.IsActiveSelf);
        lastGiftHint.SetActive(isLastDay && !currentDayCollected);
        Send(new OnDailyRewardsUpdated(playerDailyReward.status == DailyRewardStatus.ONGOING, HasAnythingToCollect));
    }

    void CollectCurrentDay(bool withAd) => CollectReward(playerDailyReward.currentDay, withAd, withAdOldRewards: false).Forget();

    /// <param name="withAdMultiplyRewards">True to watch an ad for a larger gift.</param>
    /// <param name="withAdOldRewards">True to watch an ad for the gift of a missed day.</param>
    public async Task CollectReward(int rewardDay, bool withAdMultiplyRewards, bool withAdOldRewards)
    {
        if (requestRunner.IsBusy || !playerDailyReward.CanCollect(rewardDay))
            return;

        var dayEnd = nextDailyReset;
        if ((withAdMultiplyRewards || withAdOldRewards) && !await WatchAd())
            return;

        var entry = rewardsUI[rewardDay - 1];
        Send(new TriggerNextRewardScreenPosition(entry.giftObject.Rect!.WorldBounds.Centre));
        HelperCore.TriggerAudio(withAdOldRewards ? "gift_cat" : rewardDay == playerDailyReward.LastDayNumber ? "season_door" : "season_gift");
        await SendAndShow(() => DailyRewardsRequests.PostCollectReward(rewardDay, withAdMultiplyRewards));

        // if the week has ended during the ad, the response still contains the old week
        if (GameTimeController.GetServerCurrentTime() >= dayEnd)
            await GetInfo();
    }

    /// <summary>Shows an ad and returns whether the player watched it to the end.</summary>
    static async Task<bool> WatchAd()
    {
        var watched = new TaskCompletionSource<bool>();
        EventManager.Instance.AddListener<OnShowAdEnd>(OnAdEnded);
        Send(new TriggerShowAd(AdType.VIDEO, REWARD_BOOST_AD_LOCATION, doShow: true, useBackendAdControl: false, useStoreItemRewards: false));
        return await watched.Task;

        void OnAdEnded(OnShowAdEnd end)
        {
            if (end.adLocation != REWARD_BOOST_AD_LOCATION)
                return;
            EventManager.Instance.RemoveListener<OnShowAdEnd>(OnAdEnded);
            watched.TrySetResult(end.isWatchedUntilEnd);
        }
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    protected override void OnStep()
    {
        // loads the gifts of a new day even while the popup is closed, because the button's badge depends on them. Waits during an ad, because the player may
        // be watching it for a gift of the old week, which this request would end
        if (HelperCore.IsFrameToUpdate() && !newDayRunner.IsBusy && playerDailyReward.status != DailyRewardStatus.ENDED && !ExpiryGracePeriod.IsAdPlaying
            && GameTimeController.GetServerCurrentTime() >= nextDailyReset)
            newDayRunner.RunUnlessBusy(LoadNewDay).Forget();
        if (!thisPage.isPageEnabled)
            return;

        var now = World.Time.UnscaledAnimationSeconds;
        foreach (var entry in rewardsUI)
            entry.UpdateAnimation(now);
    }

    /// <summary>Remembers whether the popup has already opened by itself since the game was started.</summary>
    public sealed class DailyGiftsPopupState
    {
        public bool alreadyQueuedOpening;
    }
}
