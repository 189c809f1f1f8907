namespace Vantor.UI;

/// <summary>Shows the daily gifts of a week on the seven steps to the player's front door.</summary>
public sealed partial class DailyRewardsPopup : Component
{
    public const string PageName = "IN_DAILY_REWARDS";

    const string REWARD_BOOST_AD_LOCATION = "DailyRewards~RewardBoost";

    /// <summary>Text of <see cref="adButton"/>: the icon for ads, and the factor by which an ad multiplies the gift.</summary>
    const string AD_FORMAT = "<sprite=8> ×{0}";

    const float SecondsBetweenTries = 10;

    public UIPage thisPage = null!;

    /// <summary>The gifts on the steps, one for each day of the week.</summary>
    public DailyRewardsUIEntry[] rewardsUI = [];

    /// <summary>Collect today's gift: <see cref="collectButton"/> immediately, <see cref="adButton"/> after an ad that makes the gift larger.</summary>
    public ButtonUI collectButton = null!, adButton = null!;

    /// <summary>The text on <see cref="adButton"/>.</summary>
    public Text txtAdMultiplier = null!;

    /// <summary>The background pictures. The one with the open door covers the other when the player can collect the last gift.</summary>
    public Image doorstepImage = null!, openDoorImage = null!;

    /// <summary>Replaces the buttons that collect today's gift when they are hidden. Contains the button that closes the popup.</summary>
    public SceneObject continueRow = null!;

    /// <summary>Says on the last day that the player must collect all missed gifts before the last one.</summary>
    public SceneObject lastGiftHint = null!;

    /// <summary>Sends one request at a time.</summary>
    readonly SingleTaskRunner requestRunner = new();

    /// <summary>Runs <see cref="LoadNewDay"/>, and is busy until the next attempt is allowed.</summary>
    readonly SingleTaskRunner newDayRunner = new();

    /// <summary>The player's current week of gifts.</summary>
    PlayerDailyReward playerDailyReward = new();
    DateTime nextDailyReset;
    bool isAdEnabled;

    static bool IsAdAvailable => GameData.AdsState.CanWatchAd(REWARD_BOOST_AD_LOCATION);

    /// <summary>True if a new day has begun since the gifts were loaded, or if they haven't been loaded yet.</summary>
    bool AreGiftsOutdated => GameTimeController.GetServerCurrentTime() >= nextDailyReset;

    public bool HasAnythingToCollect => Array.Exists(rewardsUI, static gift => gift.hasCollectButton || gift.hasAdButton || gift.hasAdOldRewardsButton);

    /// <summary>How many gifts the player can collect now: today's gift, and each missed one after an ad.</summary>
    int CollectableGiftCount => rewardsUI.Count(static gift => gift.hasCollectButton || gift.hasAdOldRewardsButton);

    protected override void OnStarted() => LoadAndQueuePopup().Forget();

    /// <summary>Loads the gifts. If the player can collect one, the popup then opens by itself, but only once after each start of the game.</summary>
    async Task LoadAndQueuePopup()
    {
        var isLoaded = await GetInfo();
        if (!isLoaded)
            return;

        var popupState = World.GetSingleton<DailyGiftsPopupState>();
        if (popupState.alreadyQueuedOpening || !CanOpenByItself)
            return;

        // the popup opens as soon as nothing else needs the player's attention
        popupState.alreadyQueuedOpening = true;
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(PageName, canAccumulate: false));
    }

    /// <summary>True if there is a gift to collect, and if popups may open without a tap after the start of the game.</summary>
    bool CanOpenByItself => GameData.PlayerConfigs.enabledStartOfSessionPopups
        && HasAnythingToCollect && playerDailyReward.status == DailyRewardStatus.ONGOING;

    /// <summary>Loads the gifts of the week from the server and shows them. Returns false if the request fails, or if another one is still running.</summary>
    Task<bool> GetInfo() => SendAndShowGifts(DailyRewardsRequests.GetDailyRewards);

    /// <summary>Loads the gifts after a new day has begun. Shows no error if that fails, and then waits before the next attempt.</summary>
    async Task LoadNewDay()
    {
        await SilentRequestScope.Run(GetInfo);
        await Wait.Seconds(SecondsBetweenTries);
    }

    /// <summary>
    /// Sends a request and shows the gifts of the week that its response contains. Returns false if the request fails, or if another one is still running.
    /// </summary>
    Task<bool> SendAndShowGifts(Func<Task<WebResult<ResponseDailyRewardGetInfo>>> sendRequest) => requestRunner.RunUnlessBusy(async () =>
    {
        var response = await sendRequest();
        if (IsDestroyed || !response.isSuccess)
            return false;

        var gifts = response.Result;
        if (gifts?.playerDailyReward is null)
            return false;

        playerDailyReward = gifts.playerDailyReward;
        nextDailyReset = gifts.nextDailyReset;
        FillUI();
        return true;
    });

    /// <summary>Called when the popup opens. Shows the gifts of the week, and loads them again first if a new day has begun.</summary>
    public void FillPage()
    {
        // loads the two background pictures only now, because they need much memory and the popup may never be opened
        doorstepImage.Picture = Icons.GetModelPicture("gift_doorstep-scene");
        openDoorImage.Picture = Icons.GetModelPicture("gift_doorstep-open-scene");

        Object.Get<WindowTransition>()!.closingPlace = World.Scenes.Find<DailyGiftsButton>(withInactive: true)?.button;
        if (AreGiftsOutdated)
            GetInfo().Forget();
        else
            FillUI();
    }

    /// <summary>Shows the gifts and the buttons for the current day, and updates the button in the city that opens this popup.</summary>
    void FillUI()
    {
        isAdEnabled = IsAdAvailable;
        FillGifts();
        FillButtons();
        Send(new OnDailyRewardsUpdated(areGiftsAvailable: playerDailyReward.status == DailyRewardStatus.ONGOING, CollectableGiftCount));
    }

    void FillGifts()
    {
        var rewards = playerDailyReward.weekTemplate.dailyRewards;
        for (var index = 0; index < rewardsUI.Length; index++)
        {
            var gift = rewardsUI[index];
            var hasReward = index < rewards.Count;
            gift.Object.SetActive(hasReward);
            if (hasReward)
                gift.Initialize(rewards[index], week: playerDailyReward, isAdEnabled, controller: this, IsTodayCollected, nextDailyReset);
        }
    }

    bool IsTodayCollected => playerDailyReward.IsDayCollected(playerDailyReward.currentDay);

    /// <summary>Shows the buttons that collect today's gift or, if it can't be collected, the row that replaces them.</summary>
    void FillButtons()
    {
        var adRewardMultiplier = GameData.Get<SettingsDailyRewardsScriptable>().Data.adRewardMultiplier;
        txtAdMultiplier.Content = string.Format(AD_FORMAT, adRewardMultiplier);

        // before the player's first week of gifts, there is no gift for today
        var todaysGift = rewardsUI.ElementAtOrDefault(playerDailyReward.currentDay - 1);
        var canCollectToday = todaysGift?.hasCollectButton == true;
        collectButton.Object.SetActive(canCollectToday);
        adButton.Object.SetActive(todaysGift?.hasAdButton == true);
        continueRow.SetActive(!canCollectToday);
        ShowLastDay();
    }

    /// <summary>On the last day, opens the door to the last gift, or shows the hint that the player must collect all missed gifts before.</summary>
    void ShowLastDay()
    {
        var isLastDay = playerDailyReward.currentDay >= playerDailyReward.LastDayNumber;
        openDoorImage.Object.SetActive(isLastDay && playerDailyReward.CanCollectLastDay);
        lastGiftHint.SetActive(isLastDay && !IsTodayCollected);
    }

    /// <summary>Collects today's gift. With an ad, the gift is larger.</summary>
    public void CollectCurrentDay(bool withAd) => CollectReward(playerDailyReward.currentDay, withAd, withAdOldRewards: false).Forget();

    /// <summary>Collects the gift of a missed day, after an ad.</summary>
    public Task CollectMissedGift(int day) => CollectReward(day, withAdMultiplyRewards: false, withAdOldRewards: true);

    /// <summary>Collects the gift of a day. If an ad is needed for that, the player must watch it to the end first.</summary>
    /// <param name="withAdMultiplyRewards">True to watch an ad for a larger gift.</param>
    /// <param name="withAdOldRewards">True to watch an ad for the gift of a missed day.</param>
    public async Task CollectReward(int rewardDay, bool withAdMultiplyRewards, bool withAdOldRewards)
    {
        if (requestRunner.IsBusy || !playerDailyReward.CanCollect(rewardDay))
            return;

        // the response replaces nextDailyReset
        var endOfDay = nextDailyReset;
        var needsAd = withAdMultiplyRewards || withAdOldRewards;
        if (needsAd)
        {
            var isWatchedUntilEnd = await WatchAd();
            if (!isWatchedUntilEnd)
                return;
        }

        SetRewardStartPosition(rewardDay);
        HelperCore.TriggerAudio(GetCollectSound(rewardDay, isMissedGift: withAdOldRewards));
        await SendAndShowGifts(() => DailyRewardsRequests.PostCollectReward(rewardDay, withAdMultiplyRewards));

        // if a new week has begun together with the new day, only this request loads its gifts
        var hasNewDayBegun = GameTimeController.GetServerCurrentTime() >= endOfDay;
        if (hasNewDayBegun)
            await GetInfo();
    }

    /// <summary>Lets the next reward fly to the player's balance from the gift of this day.</summary>
    void SetRewardStartPosition(int rewardDay)
    {
        var gift = rewardsUI[rewardDay - 1];
        Send(new TriggerNextRewardScreenPosition(gift.giftObject.Rect!.WorldBounds.Centre));
    }

    /// <summary>Returns the sound of the cat beside a missed gift, of the door in front of the last gift, or of any other gift.</summary>
    string GetCollectSound(int rewardDay, bool isMissedGift)
    {
        if (isMissedGift)
            return "gift_cat";

        var isLastGift = rewardDay == playerDailyReward.LastDayNumber;
        return isLastGift ? "season_door" : "season_gift";
    }

    /// <summary>Shows an ad and returns whether the player watched it to the end.</summary>
    static async Task<bool> WatchAd()
    {
        var isWatchedUntilEnd = new TaskCompletionSource<bool>();
        EventManager.Instance.AddListener<OnShowAdEnd>(OnAdEnded);
        Send(new TriggerShowAd(AdType.VIDEO, REWARD_BOOST_AD_LOCATION));
        return await isWatchedUntilEnd.Task;

        void OnAdEnded(OnShowAdEnd end)
        {
            if (end.adLocation != REWARD_BOOST_AD_LOCATION)
                return;

            EventManager.Instance.RemoveListener<OnShowAdEnd>(OnAdEnded);
            isWatchedUntilEnd.TrySetResult(end.isWatchedUntilEnd);
        }
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate() && ShouldLoadNewDay())
            newDayRunner.RunUnlessBusy(LoadNewDay).Forget();

        if (thisPage.isPageEnabled)
            AnimateGifts();
    }

    /// <summary>
    /// Returns whether the gifts of a new day must be loaded now. They are also loaded while the popup is closed, because the badge of its button in the city
    /// depends on them.
    /// </summary>
    bool ShouldLoadNewDay()
    {
        if (newDayRunner.IsBusy || playerDailyReward.status == DailyRewardStatus.ENDED)
            return false;

        // waits during an ad, because the player may be watching it for a gift of the old week, which this request would end
        return !ExpiryGracePeriod.IsAdPlaying && AreGiftsOutdated;
    }

    void AnimateGifts()
    {
        var now = World.Time.UnscaledAnimationSeconds;
        foreach (var gift in rewardsUI)
            gift.UpdateAnimation(now);
    }

    /// <summary>Remembers whether the popup has already opened by itself since the game was started.</summary>
    public sealed class DailyGiftsPopupState
    {
        public bool alreadyQueuedOpening;
    }
}
