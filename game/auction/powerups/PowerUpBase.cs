namespace Vantor;

/// <summary>A power-up that the player can use during an auction. The auction is paused while the power-up takes effect.</summary>
public abstract class PowerUpBase : AuctionActor
{
    const string DESCRIPTION_KEY_FORMAT = "power_up_{0}_description", OFFER_EXTRA_INFO_FORMAT = "_POWER_UP_SINGLE_{0}", FREE_LOCALIZATION = "free";

    protected const string ShowRoutineName = "ShowCoroutine";

    public AddressableScriptableReference<SettingsPowerUpScriptable> powerUpScriptable = new();
    public AddressableScriptableReference<SettingsPowerUpOffersScriptable> powerUpOffersScriptable = new();
    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> runtimePlayerWallet = new();
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();

    public PowerUpReferences references = null!;

    /// <summary>The id under which the power-up is bought, offered and described.</summary>
    public string powerUpId = "";
    public string adLocation = "";

    /// <summary>
    /// The popup that sells more of this power-up when the player has none left. Null in the price quiz, where the player can't own a stock of power-ups.
    /// </summary>
    public PowerUpBundleOffer? bundleOffer;

    protected readonly Listeners listenersWhileEnabled = new();
    bool usesPowerUpCurrency;

    /// <summary>True if the player can own a stock of this power-up. Each use then takes one from the stock, instead of money or an ad.</summary>
    bool HasStock { get => usesPowerUpCurrency; set => usesPowerUpCurrency = value; }

    public bool showingThisPowerUp { get; private set; }
    public bool usingThisPowerUp { get; private set; }
    public int timesUsed { get; private set; }

    protected RuntimeGameplayData Gameplay => runtimeGameplay.Value.Data;

    protected PowerUpConfigs Configs => powerUpScriptable.Value.Data;

    /// <summary>The kind of this power-up. Power-ups of the same kind share one cooldown.</summary>
    public abstract string PowerUpType { get; }

    public abstract PowerUpConfig GetConfig();

    /// <summary>Returns what the power-up is used for, such as the index of a storage unit. The server receives it with the purchase.</summary>
    public virtual string GetExtraId() => "";

    /// <summary>Applies the effect of the power-up. The auction is paused until the task is completed.</summary>
    protected abstract Task ApplyPowerUp();

    /// <summary>Called when the power-up is paid for, before it takes effect.</summary>
    protected virtual Task OnPowerUpAcceptedPostActions() => Task.CompletedTask;

    /// <summary>Checks whether this auction offers the power-up. Called once, when the auction is built.</summary>
    public virtual bool IsEnabled()
    {
        if (!GetConfig().enabled)
            return false;

        // this power-up isn't offered during any other tutorial
        return HelperCore.GetCurrentTutorial() is TutorialStageType.None or TutorialStageType.GuessThePrice;
    }

    public virtual bool IsNew() => false;

    public virtual bool IsFree() => false;

    /// <summary>The position of the power-up's middle on the screen. The position of its object is the corner or edge with which it is pinned.</summary>
    public Vector3 MiddlePosition => new(Rect.WorldBounds.Centre, 0);

    public bool HasLevelToUnlock => runtimePlayerStatus.Value.Data.level >= GetConfig().unlockLevel;

    public string GetDescription() => StringTables.Get(TextTables.Auction, string.Format(CultureInfo.InvariantCulture, DESCRIPTION_KEY_FORMAT, powerUpId));

    public int GetAmount() => runtimePlayerWallet.Value.Data.GetAmountCurrency(GetConfig().costData.currencySubType);

    protected override void OnCreated()
    {
        base.OnCreated();
        HasStock = Currencies.IsCurrencyPowerUp(GetConfig().costData.currencySubType);
        var isOfferedInAuction = IsEnabled();
        if (!isOfferedInAuction)
        {
            Object.SetActive(false);
            return;
        }

        // shows a lock if the player's level is too low for this power-up
        references.unlockByLevel?.Fill(this);
    }

    protected override void OnEnabled()
    {
        FillButtons();
        references.descriptionText?.Content = GetDescription();
        UpdateNewTag();
        listenersWhileEnabled.Add<OnWalletUpdated>(_ => FillAmount());
    }

    protected override void OnDisabled() => listenersWhileEnabled.RemoveAll();

    /// <summary>Prepares the button for the way in which this power-up is paid: from the stock, with an ad or with money. The page lacks the buttons for the
    /// other ways.</summary>
    void FillButtons()
    {
        // appears again if an ad is available
        references.adButton?.Object.SetActive(false);

        var cost = GetConfig().costData;
        if (HasStock)
            references.useFromStockButton?.SetAction(UseFromStock);
        else if (cost.currencySubType == CurrencyType.AD_WATCH)
        {
            references.costButton?.Object.SetActive(false);
            references.adButton?.FillAdButton(_ => PayAndUse(), adLocation, text: "");
        }
        else
        {
            references.costButton?.SetIsFreeButton(IsFree());
            references.costButton?.FillCheckCostButton(PayAndUse, textButton: "", cost);
        }
    }

    void UpdateNewTag()
    {
        references.tagNew?.SetActive(IsNew());
        references.glow?.SetActive(IsNew());
    }

    /// <summary>Shows how many power-ups the player owns, or a plus if there are none left.</summary>
    void FillAmount()
    {
        if (!HasStock)
            return;

        var amount = GetAmount();
        references.amountText?.Content = GetAmountText(amount);
        references.plusIcon?.SetActive(!IsFree() && amount == 0);
    }

    /// <summary>Returns the text that says how many power-ups the player owns, or that the use is free. It is empty if the player owns none.</summary>
    string GetAmountText(int amount)
    {
        // a new power-up shows the tag "new" in the place of this text
        if (IsNew())
            return "";

        if (IsFree())
            return StringTables.Get(TextTables.Common, FREE_LOCALIZATION).ToUpperInvariant();

        return amount > 0 ? string.Format(CultureInfo.InvariantCulture, references.amountFormat, amount) : "";
    }

    void SetInteractable(bool isOn)
    {
        references.useFromStockButton?.SetEnabled(isOn);
        references.costButton?.DisableButton(!isOn);
        references.adButton?.SetEnabledAdButton(isOn);
    }

    // --- showing and hiding

    public virtual bool ShouldShow() => !references.powerUpPage.isPageEnabled;

    public virtual void Show() => StartRoutine(ShowRoutineName, ShowCoroutine());

    protected virtual IEnumerator ShowCoroutine()
    {
        // a power-up that is still visible must disappear first
        while (showingThisPowerUp)
            yield return null;

        // the player may not be able to use it any more
        if (!ShouldShow())
            yield break;

        showingThisPowerUp = true;
        FillButtons();
        SetInteractable(true);
        FillAmount();
        references.powerUpPage.DoPageOpen();
        Send(new OnPowerUpPageChanged(opened: true));
    }

    public virtual void Hide()
    {
        if (!references.powerUpPage.isPageEnabled)
            return;

        SetInteractable(false);
        references.powerUpPage.DoPageClose();
        showingThisPowerUp = false;
        Send(new OnPowerUpPageChanged(opened: false));
    }

    // --- using

    void UseFromStock() => TryBuyPowerUp();

    /// <summary>Uses one power-up from the player's stock. If the stock is empty, opens the popup that sells more.</summary>
    public void TryBuyPowerUp()
    {
        if (!HasLevelToUnlock || usingThisPowerUp)
            return;

        var isStockEmpty = !runtimePlayerWallet.Value.Data.CheckCost(GetConfig().costData);
        if (isStockEmpty && !IsFree())
            OpenOffer();
        else
            PayAndUse();
    }

    /// <summary>Opens the popup that sells more of this power-up.</summary>
    void OpenOffer()
    {
        var product = powerUpOffersScriptable.Value.Data.GetOfferForPowerUp(powerUpId);
        if (product is null)
        {
            VtrLogger.LogException($"Power-up '{powerUpId}' not found in single offers.");
            return;
        }

        var reasonForAnalytics = string.Format(CultureInfo.InvariantCulture, OFFER_EXTRA_INFO_FORMAT, powerUpId);
        bundleOffer?.Fill(product.gameProductId, reasonForAnalytics);
        bundleOffer?.OpenPopup();
    }

    /// <summary>Pays for the power-up and lets it take effect, without waiting for the end.</summary>
    void PayAndUse() => OnPowerUpAccepted().Forget();

    /// <summary>
    /// Buys the power-up and applies it once the server has confirmed the purchase. The auction goes on afterwards, whether this succeeds or not.
    /// </summary>
    public async Task OnPowerUpAccepted()
    {
        var isOtherActionRunning = Gameplay.isUsingPowerUp || Gameplay.seeingPlayerKickedView;
        if (usingThisPowerUp || isOtherActionRunning || !HasLevelToUnlock)
            return;

        usingThisPowerUp = Gameplay.isUsingPowerUp = true;
        try
        {
            Send(new OnPowerUpStarted());
            Object.PlayRingEffect(MiddlePosition, Colour.White, diameter: 260);
            UpdateAuctionPause();

            // a free use is sent to the server as well, because each use brings experience
            Send(new TriggerVirtualTransactionExtraInfo(powerUpId));
            var purchase = await AuctionRequests.BuyPowerUp(powerUpId, adLocation, GetExtraId(), canFail: false);
            if (!purchase.isSuccess)
                return;

            Gameplay.AddPowerUpUsed(powerUpId);
            await OnPowerUpAcceptedPostActions();
            Hide();
            if (!IsDestroyed)
                await ApplyPowerUp();
            timesUsed++;
        }
        catch (OperationCanceledException)
        {
            // does nothing: the request has failed, and the player already sees an error page
        }
        finally
        {
            FinishUse();
        }
    }

    /// <summary>Lets the auction go on, and reports that the power-up is no longer in use.</summary>
    void FinishUse()
    {
        usingThisPowerUp = Gameplay.isUsingPowerUp = false;
        if (!IsDestroyed)
            UpdateAuctionPause();

        // the auction may already be destroyed, but other listeners must still receive this event
        EventManager.InstanceOrNull?.DispatchEvent(new OnPowerUpFinished());
        if (!IsDestroyed)
        {
            UpdateNewTag();
            FillAmount();
        }
    }

    /// <summary>Waits for the length of an animation. Adds up the times of the frames, as the animation does, so that both end in the same frame.</summary>
    protected async Task WaitForAnimation(float seconds)
    {
        for (var secondsLeft = seconds; secondsLeft > 0 && !IsDestroyed; secondsLeft -= World.Time.DeltaSeconds)
            await Wait.NextFrame();
    }

    /// <summary>Pauses the auction while a power-up is used, and resumes it afterwards unless there is another reason for a pause.</summary>
    protected virtual void UpdateAuctionPause()
    {
        // an auction with bidding can also be paused for other reasons, which its controller checks. The price quiz has no such controller
        var biddingController = World.Scenes.Find<ClassicAuctionGameplayController>();
        if (biddingController is not null)
        {
            biddingController.CheckPageAndPopups();
            return;
        }

        var pauseSettings = new AuctionPauseSettings { pauseEverything = Gameplay.isUsingPowerUp };
        pauseSettings.Trigger();
    }
}
