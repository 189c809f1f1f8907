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
        .Add<OnBotUsedKick>(StartKickAnimation)
        .Add<OnShowAdStart>(_ => watchingAd = true)
        // lets the countdown go on after an ad, unless something else still pauses it
        .Add<OnShowAdEnd>(_ => watchingAd = false)
        .Add<TriggerLoadingUI>(e => isLoading = e.doShow)
        .Add<OnWalletUpdated>(_ => ShowChangedWallet());

    void StartKickAnimation(OnBotUsedKick e)
    {
        Gameplay.seeingPlayerKickedView = true;
        var portraitOfRival = gameplayView.GetBidderGameObject(e.bidderIndex);
        StartRoutine(botKickAnimation.TriggerAnimation(portraitOfRival.Position));
    }

    /// <summary>Called when the player's coins or gems have changed, for example after a purchase in the store.</summary>
    void ShowChangedWallet()
    {
        if (!uiPage.isPageEnabled)
            return;

        ShowMissingCoins();

        // gives the player time to use the new coins or gems
        var isPayingForReturn = buyButtons.Exists(static button => button.IsBuying);
        if (!isPayingForReturn)
            RestartCountdown();
    }

    void RestartCountdown() => ShowRemainingSeconds(KickSettings.secondsToBuy);

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        Gameplay.seeingPlayerKickedView = false;
    }

    /// <summary>Shows the full time before the animation begins. The rest of the page is filled by <see cref="Fill"/>.</summary>
    public void PreFill()
    {
        watchingAd = false;
        RestartCountdown();
    }

    /// <summary>Shows a button for each product with which the player can return into the bidding, and restarts the countdown.</summary>
    public void Fill()
    {
        var productIds = KickSettings.retryGameProductIds;
        foreach (var (index, button) in buyButtons.Index())
            if (index < productIds.Count)
                ShowProduct(button, productIds[index]);
            else
                button.Object.SetActive(false);

        ShowMissingCoins();
        RestartCountdown();
    }

    /// <summary>Lets a button sell a product. The button is hidden if the product costs an ad and no ads are available.</summary>
    void ShowProduct(GameProductBuyButton button, string productId)
    {
        button.Object.SetActive(true);
        button.SetProduct(productId, OnBoughtRetry, extraInfo: EXTRA_INFO, textButton: StringTables.Get(TextTables.Common, RETRY_KEY));

        var isAvailable = button.HasButton;
        button.Object.SetActive(isAvailable);
    }

    /// <summary>
    /// If the player has too few coins for the next bid, shows its price and the player's coins. A return is then useless unless the player buys coins as well.
    /// </summary>
    void ShowMissingCoins()
    {
        var player = Gameplay.bidderPlayer!;
        var price = HelperConvertAndFormat.FormatNumber(player.GetBidValue());
        var coins = HelperConvertAndFormat.FormatNumber(player.runtimePlayerWallet.Value.Data.Coins);
        missingCoinsText.Object.SetActive(!player.HasMoneyToBid);
        missingCoinsText.Localize(new(TextTables.Auction, "kicked_missing_coins"), price, coins);
    }

    /// <summary>True while the countdown is paused, for example during an ad or a purchase.</summary>
    bool IsPaused
    {
        get
        {
            var isBuying = buyButtons.Exists(static button => button.IsBuying);
            var isQuitPopupOpen = quitPopup is { thisPopup.isPageEnabled: true };
            var pages = runtimePagesScriptable.Value.Data;
            var isAuctionCovered = pages.HasPopupOpen || pages.currentPage != AuctionPageNames.Auction;
            return isLoading || watchingAd || isBuying || isQuitPopupOpen || isAuctionCovered;
        }
    }

    protected override void OnStep()
    {
        if (!uiPage.isPageEnabled || IsPaused)
            return;

        ShowRemainingSeconds(remainingSeconds - World.Time.DeltaSeconds);
        if (remainingSeconds <= 0)
            OnTimerEnded();
    }

    /// <summary>Sets the remaining time of the countdown and shows it. Each new number makes a sound and swings.</summary>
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
            timeText.Object.TweenRotationSwing(firstSwingDegrees: new(0, 0, 9), seconds: 0.3f);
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
