namespace Vantor.UI;

/// <summary>The page that opens when a rival has kicked the player out. The player can pay to return before the time runs out.</summary>
public partial class PlayerKickedView : Component
{
    const string EXTRA_INFO = "BotKickRetry", RETRY_KEY = "generic_retry";

    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplayScriptable = new();
    public AddressableScriptableReference<SettingsBidderBotScriptable> bidderBotScriptable = new();
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptable = new();
    public List<GameProductBuyButton> buyButtons = [];
    public Text timeText = null!, missingCoinsText = null!;
    public Image timeRing = null!;
    public UIPage uiPage = null!;
    public BotKickAnimation botKickAnimation = null!;
    public ClassicAuctionGameplayView gameplayView = null!;

    readonly Listeners listeners = new();

    /// <summary>The popup that asks whether the player wants to quit the game.</summary>
    QuitGamePopup? quitPopup;
    float remainingSeconds;
    int shownSeconds;
    bool isLoading, watchingAd;

    RuntimeGameplayData Gameplay => runtimeGameplayScriptable.Value.Data;

    BotPowerUpData KickSettings => bidderBotScriptable.Value.Data.powerUps.kick;

    protected override void OnCreated() => listeners
        .Add<OnBotUsedKick>(e =>
        {
            Gameplay.seeingPlayerKickedView = true;
            StartRoutine(botKickAnimation.TriggerAnimation(gameplayView.GetBidderGameObject(e.bidderIndex).Position));
        })
        .Add<OnShowAdStart>(_ => watchingAd = true)
        // lets the countdown go on after an ad, unless something else still pauses it
        .Add<OnShowAdEnd>(_ => watchingAd = false)
        .Add<TriggerLoadingUI>(e => isLoading = e.doShow)
        .Add<OnWalletUpdated>(_ =>
        {
            if (!uiPage.isPageEnabled)
                return;

            ShowMissingCoins();

            // restarts the countdown when gems arrive, so that the player has time to pay with them
            if (!buyButtons.Exists(static button => button.IsBuying))
                ShowRemainingSeconds(KickSettings.secondsToBuy);
        });

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        Gameplay.seeingPlayerKickedView = false;
    }

    public void PreFill()
    {
        watchingAd = false;
        ShowRemainingSeconds(KickSettings.secondsToBuy);
    }

    public void Fill()
    {
        foreach (var (index, button) in buyButtons.Index())
        {
            button.Object.SetActive(index < KickSettings.retryGameProductIds.Count);
            if (index < KickSettings.retryGameProductIds.Count)
                button.SetProduct(KickSettings.retryGameProductIds[index], OnBoughtRetry, EXTRA_INFO, StringTables.Get(TextTables.Common, RETRY_KEY));
            if (!button.HasButton)
                button.Object.SetActive(false);
        }
        ShowMissingCoins();
        ShowRemainingSeconds(KickSettings.secondsToBuy);
    }

    /// <summary>
    /// If the player has too few coins for the next bid, shows its price and the player's coins. A return is then useless unless the player buys coins as well.
    /// </summary>
    void ShowMissingCoins()
    {
        var player = Gameplay.bidderPlayer!;
        missingCoinsText.Object.SetActive(!player.HasMoneyToBid);
        missingCoinsText.Localize(new(TextTables.Auction, "kicked_missing_coins"), HelperConvertAndFormat.FormatNumber(player.GetBidValue()),
            HelperConvertAndFormat.FormatNumber(player.runtimePlayerWallet.Value.Data.Coins));
    }

    /// <summary>True while the countdown is paused, for example during an ad or a purchase.</summary>
    bool IsPaused => isLoading || watchingAd || buyButtons.Exists(static button => button.IsBuying)
        || quitPopup is { thisPopup.isPageEnabled: true }
        || runtimePagesScriptable.Value.Data is { HasPopupOpen: true } or { currentPage: not AuctionPageNames.Auction };

    protected override void OnStep()
    {
        if (!uiPage.isPageEnabled || IsPaused)
            return;

        ShowRemainingSeconds(remainingSeconds - World.Time.DeltaSeconds);
        if (remainingSeconds <= 0)
            OnTimerEnded();
    }

    void ShowRemainingSeconds(float seconds)
    {
        remainingSeconds = seconds;
        timeRing.FillFraction = Math.Clamp(seconds / KickSettings.secondsToBuy, 0, 1);
        var wholeSeconds = (int)MathF.Ceiling(seconds);
        if (wholeSeconds == shownSeconds)
            return;

        shownSeconds = wholeSeconds;
        timeText.Content = wholeSeconds.ToString(CultureInfo.InvariantCulture);
        if (uiPage.isPageEnabled)
        {
            HelperCore.TriggerAudio(AudioList.AUCTION_COUNTDOWN);
            timeText.Object.TweenRotationSwing(new(0, 0, 9), 0.3f);
        }
    }

    public void DoPageOpen()
    {
        Gameplay.seeingPlayerKickedView = true;
        quitPopup = World.Scenes.Find<QuitGamePopup>(withInactive: true);
        uiPage.DoPageOpen();
    }

    public void DoPageClose()
    {
        Gameplay.seeingPlayerKickedView = false;
        uiPage.DoPageClose();
        Send(new OnPlayerKickedViewClosed());
    }

    void OnBoughtRetry()
    {
        Log.Info("Player bought kick retry.");
        Gameplay.usedKickRetry = true;
        Close();
    }

    public void OnTimerEnded()
    {
        Log.Info("Player didn't buy kick retry in time.");
        Gameplay.bidderPlayer?.SetKicked(true);
        gameplayView.Pass();
        Close();
    }

    void Close()
    {
        DoPageClose();
        StartRoutine(botKickAnimation.ExitAnimation());
    }
}
