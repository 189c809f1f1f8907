namespace Vantor.UI;

/// <summary>Seven steps lead up to the player's front door, a gift on each.</summary>
public sealed partial class DailyRewardsPopup : Component
{
    public const string PageName = "IN_DAILY_REWARDS";

    const string REWARD_BOOST_AD_LOCATION = "DailyRewards~RewardBoost", AD_FORMAT = "<sprite=8> ×{0}";
    const float SecondsBetweenTries = 10;

    /// <summary>It opens by itself once in a run of the game.</summary>
    public sealed class Opening
    {
        public bool alreadyQueuedOpening;
    }

    public UIPage thisPage = null!;
    public DailyRewardsUIEntry[] rewardsUI = [];
    public ButtonUI collectButton = null!, adButton = null!;
    public Text txtAdMultiplier = null!;
    public Image doorstep = null!, openDoor = null!;
    public SceneObject afterwards = null!, hint = null!;

    readonly OneAtATime asking = new(), newDay = new();
    PlayerDailyReward playerDailyReward = new();
    DateTime nextDailyReset;
    bool isAdEnabled;

    static bool HasAds => Containers.Get<RuntimeAdsStateScriptable>().Data.IsRewardedAdAvailable(REWARD_BOOST_AD_LOCATION).isAvailable;

    DailyRewardsUIEntry? CurrentDayEntry => rewardsUI.ElementAtOrDefault(playerDailyReward.currentDay - 1);

    public bool HasAnythingToCollect => Array.Exists(rewardsUI, static entry => entry.hasCollectButton || entry.hasAdButton || entry.hasAdOldRewardsButton);

    protected override void OnStarted() => StartUp().Forget();

    async Task StartUp()
    {
        if (!await GetInfo())
            return;
        var opened = World.Slot<Opening>();
        if (opened.alreadyQueuedOpening || !Containers.Get<RuntimePlayerConfigsScriptable>().Data.enabledStartOfSessionPopups || !HasAnythingToCollect || playerDailyReward.status != DailyRewardStatus.ONGOING)
            return;
        opened.alreadyQueuedOpening = true;
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(thisPage.showOn[0], canAccumulate: false));
    }

    Task<bool> GetInfo() => Take(DailyRewardsRequests.GetDailyRewards);

    /// <summary>Nobody has asked for it, so a failure is silent, and the next try follows.</summary>
    async Task AskForNewDay()
    {
        await QuietRequests.Make(GetInfo);
        await Wait.Seconds(SecondsBetweenTries);
    }

    /// <summary>Every answer brings the week and the date of the next day.</summary>
    Task<bool> Take(Func<Task<WebResult<ResponseDailyRewardGetInfo>>> ask) => asking.Do(async () =>
    {
        var answer = await ask();
        if (IsDestroyed || !answer.isSuccess || answer.Result?.playerDailyReward is not { } week)
            return false;
        (playerDailyReward, nextDailyReset) = (week, answer.Result.nextDailyReset);
        FillUI();
        return true;
    });

    /// <summary>Who comes after the reset sees the new day.</summary>
    public void FillPage()
    {
        // they are large, and nobody needs them before
        (doorstep.Picture, openDoor.Picture) = (Icons.Portrait("gift_doorstep-scene"), Icons.Portrait("gift_doorstep-open-scene"));
        if (GameTimeController.GetServerCurrentTime() >= nextDailyReset)
            GetInfo().Forget();
        else
            FillUI();
    }

    void FillUI()
    {
        isAdEnabled = HasAds;
        var currentDayCollected = playerDailyReward.IsDayCollected(playerDailyReward.currentDay);
        for (var index = 0; index < rewardsUI.Length; index++)
        {
            var entry = playerDailyReward.weekTemplate.dailyRewards.ElementAtOrDefault(index);
            rewardsUI[index].Object.SetActive(entry is not null);
            if (entry is not null)
                rewardsUI[index].Initialize(entry, playerDailyReward, isAdEnabled, this, currentDayCollected, nextDailyReset);
        }
        txtAdMultiplier.Content = string.Format(AD_FORMAT, Containers.Get<SettingsDailyRewardsScriptable>().Data.adRewardMultiplier);
        collectButton.Object.SetActive(CurrentDayEntry?.hasCollectButton == true);
        adButton.Object.SetActive(CurrentDayEntry?.hasAdButton == true);
        var isLastDay = playerDailyReward.currentDay >= playerDailyReward.LastDayNumber;
        openDoor.Object.SetActive(isLastDay && playerDailyReward.CanCollectLastDay);
        afterwards.SetActive(!collectButton.Object.ActiveSelf);
        hint.SetActive(isLastDay && !currentDayCollected);
        Send(new OnUpdateDailyRewards(playerDailyReward.status == DailyRewardStatus.ONGOING, HasAnythingToCollect));
    }

    void CollectCurrentDay(bool withAd) => CollectReward(playerDailyReward.currentDay, withAd, withAdOldRewards: false).Forget();

    /// <param name="withAdMultiplyRewards">An ad makes more of today's gift.</param>
    /// <param name="withAdOldRewards">The gift of a day that was missed; an ad is its price.</param>
    public async Task CollectReward(int rewardDay, bool withAdMultiplyRewards, bool withAdOldRewards)
    {
        if (asking.IsBusy || !playerDailyReward.CanCollect(rewardDay))
            return;
        if ((withAdMultiplyRewards || withAdOldRewards) && !await WatchAd())
            return;
        var entry = rewardsUI[rewardDay - 1];
        Send(new TriggerNextGainsFrom(entry.gift.Rect!.World.Centre));
        HelperCore.TriggerAudio(withAdOldRewards ? "gift_cat" : rewardDay == playerDailyReward.LastDayNumber ? "season_door" : "season_gift");
        await Take(() => DailyRewardsRequests.PostCollectReward(rewardDay, withAdMultiplyRewards));
    }

    /// <summary>Waits for the end of its own ad: the next one elsewhere would fetch the gift.</summary>
    static async Task<bool> WatchAd()
    {
        var seen = new TaskCompletionSource<bool>();
        EventManager.Instance.AddListener<OnShowAdEnd>(Hear);
        Send(new TriggerShowAd(AdType.VIDEO, REWARD_BOOST_AD_LOCATION, doShow: true, useBackendAdControl: false, useStoreItemRewards: false));
        return await seen.Task;

        void Hear(OnShowAdEnd end)
        {
            if (end.adLocation != REWARD_BOOST_AD_LOCATION)
                return;
            EventManager.Instance.RemoveListener<OnShowAdEnd>(Hear);
            seen.TrySetResult(end.isWatchedUntilEnd);
        }
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    protected override void OnStep()
    {
        // a new day begins while the player looks at the steps, or while he plays on
        if (HelperCore.IsFrameToUpdate() && !newDay.IsBusy && playerDailyReward.status != DailyRewardStatus.ENDED && GameTimeController.GetServerCurrentTime() >= nextDailyReset)
            newDay.Do(AskForNewDay).Forget();
        if (!thisPage.isPageEnabled)
            return;
        var now = (float)World.Time.UnscaledNow;
        foreach (var entry in rewardsUI)
            entry.Live(now);
    }
}
