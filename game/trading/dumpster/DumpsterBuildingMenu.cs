namespace Vantor.UI;

/// <summary>The dumpster's page. The player pays for a bin, chooses it and gets its reward. The page then also shows what the other bins contained.</summary>
public partial class DumpsterBuildingMenu : BaseUpgradeBuildingMenu
{
    public const string AD_LOCATION = "Dumpster~NewAttempt";

    const string TRY_AGAIN_LOCALIZATION = "dumpster_try_again", ShuffleRoutine = "shuffle";
    const float ShuffleDelaySeconds = 0.15f, ShuffleSeconds = 3 * DumpsterUIEntry.SHUFFLE_TIME,
        MissedRewardDelaySeconds = 0.14f, WonRewardSeconds = 0.7f, MissedRewardsSeconds = 0.7f;

    public DumpsterRoom room = null!;

    /// <summary>The price buttons, shown while the player can pay for another bin.</summary>
    public GroupTransition availableContent = null!;

    /// <summary>The countdown to the next day, shown when the player can't open another bin today.</summary>
    public GroupTransition waitForNextContent = null!;

    /// <summary>The text that asks the player to choose a bin.</summary>
    public GroupTransition chooseBinHint = null!;
    public TimerUI txtNextAvailable = null!;

    /// <summary>An invisible timer that loads the new bins when the next day begins.</summary>
    public TimerUI newDayTimer = null!;
    public DumpsterUIEntry[] dumpsters = [];
    public CostButtonUI scCostButton = null!, hcCostButton = null!;
    public AdButton adButton = null!;

    /// <summary>Indices of the bins that are shown as opened today.</summary>
    readonly List<int> selectedDumpsters = [];

    /// <summary>The price that the player will pay for the next bin. null until the player has chosen one of the possible currencies.</summary>
    CostData? selectedCost;

    /// <summary>The gems for the next bin, which are already missing from the displayed balance although the server hasn't received the payment yet.</summary>
    int unconfirmedGems;

    /// <summary>True from the choice of a bin until the player has seen all rewards.</summary>
    bool isOpeningBin;

    static RuntimeDumpsterScriptable DumpsterContainer => GameData.Get<RuntimeDumpsterScriptable>();

    static PlayerDumpster playerDumpster => DumpsterContainer.Data;

    /// <summary>The possible prices of the next bin; null if no more can be opened today.</summary>
    PossibleCostPerAttempt? NextAttemptCosts => GameData.Get<SettingsDumpsterScriptable>().Data.GetAttemptCost(GetCurrentAttempts());

    /// <summary>The number of the next bin that the player can open today, and the end of this day.</summary>
    (int Attempt, DateTime? DayEnd) NextBin => (GetCurrentAttempts(), playerDumpster.nextDailyReset);

    /// <summary>True while the player can tap a bin.</summary>
    public bool CanChooseBin { get; private set; }

    public override async Task Load()
    {
        selectedDumpsters.Clear();
        await DumpsterContainer.GetPlayerDumpster();
    }

    public override void FillMenu()
    {
        base.FillMenu();
        FillUI();
    }

    /// <summary>Returns the number of the next bin that the player can open today, starting at 1.</summary>
    public int GetCurrentAttempts() => playerDumpster.GetCurrentAttempts();

    /// <summary>Shows which bins are open, and how the player can pay for the next one.</summary>
    void FillUI()
    {
        isOpeningBin = false;
        ReturnUnconfirmedGems();
        MarkBinsOpenedEarlier();
        for (var index = 0; index < dumpsters.Length; index++)
        {
            var isOpened = selectedDumpsters.Contains(index);
            dumpsters[index].Initialize(index, collected: isOpened, this);
        }

        // the player must first pay for the next bin
        CanChooseBin = false;
        chooseBinHint.Hide();
        SetInteractionState();
    }

    /// <summary>
    /// The server stores how many bins were opened today, but not which ones. If the player has opened some before this visit, marks the first closed bins
    /// instead.
    /// </summary>
    void MarkBinsOpenedEarlier()
    {
        var openedCount = GetCurrentAttempts() - 1;
        for (var index = 0; selectedDumpsters.Count < openedCount; index++)
            if (!selectedDumpsters.Contains(index))
                selectedDumpsters.Add(index);
    }

    /// <summary>Shows the possible prices of the next bin. If the player doesn't have to pay, lets the player choose a bin immediately.</summary>
    void SetInteractionState()
    {
        HidePriceButtons();
        var costs = NextAttemptCosts;
        SetInteractionContent(canOpenBin: costs is not null);
        if (costs is null)
            return;

        // the player may have watched an ad for this bin, and then left the page before opening the bin
        var hasWatchedAd = DumpsterContainer.binWithWatchedAd == NextBin;
        foreach (var price in costs.prices)
        {
            var isFree = price.currencySubType == CurrencyType.FREE;
            var isAlreadyPaid = price.currencySubType == CurrencyType.AD_WATCH && hasWatchedAd;
            if (isFree || isAlreadyPaid)
            {
                ChooseCost(price);
                return;
            }

            ShowPrice(price);
        }
    }

    /// <summary>Shows the button with which the player pays this price. A free bin has no button.</summary>
    void ShowPrice(CostData price)
    {
        switch (price.currencySubType)
        {
            case CurrencyType.SC:
                ShowPriceButton(scCostButton, price);
                break;
            case CurrencyType.HC:
                ShowPriceButton(hcCostButton, price);
                break;
            case CurrencyType.AD_WATCH:
                ShowAdButton(price);
                break;
        }
    }

    void ShowAdButton(CostData price)
    {
        var buttonText = StringTables.Get(TextTables.Common, TRY_AGAIN_LOCALIZATION);
        adButton.FillAdButton(ad => PayWithAd(ad, price), AD_LOCATION, buttonText);
    }

    void PayWithAd(OnShowAdEnd ad, CostData price)
    {
        if (!ad.isWatchedUntilEnd)
            return;

        DumpsterContainer.binWithWatchedAd = NextBin;
        ChooseCost(Currencies.CreateCost(CurrencyType.AD_WATCH, price.price));
    }

    /// <summary>Lets a watched ad no longer count as the price of the next bin.</summary>
    static void ForgetWatchedAd() => DumpsterContainer.binWithWatchedAd = default;

    void ShowPriceButton(CostButtonUI button, CostData price)
    {
        var cost = Currencies.CreateCost(price.currencySubType, price.price);
        button.Object.SetActive(true);
        button.FillCheckCostButton(() => ChooseCost(cost), StringTables.Get(TextTables.Common, TRY_AGAIN_LOCALIZATION), cost);
    }

    void HidePriceButtons()
    {
        foreach (var button in (Component[])[scCostButton, hcCostButton, adButton])
            button.Object.SetActive(false);
    }

    /// <summary>Shows the price buttons if the player can open another bin today, otherwise the countdown to the next day.</summary>
    void SetInteractionContent(bool canOpenBin)
    {
        // a new day may have begun while the bins were being shuffled
        StopRoutine(ShuffleRoutine);
        availableContent.DoTween(canOpenBin);
        waitForNextContent.DoTween(!canOpenBin);
        StartNewDayTimers();

        if (canOpenBin)
            room.raccoon.WakeUp();
        else
            LetRaccoonSleep();
    }

    /// <summary>Starts the countdown that the player sees, and the invisible timer that loads the bins of the next day.</summary>
    void StartNewDayTimers()
    {
        txtNextAvailable.SetTimer(playerDumpster.nextDailyReset);
        newDayTimer.SetTimer(playerDumpster.nextDailyReset, () => LoadNewDay().Forget());
    }

    /// <summary>Lets all rewards that the player has missed disappear, and the raccoon sleep in the bin that was opened last.</summary>
    void LetRaccoonSleep()
    {
        foreach (var bin in dumpsters)
            bin.HideReward();

        var lastOpenedIndex = selectedDumpsters.Count > 0 ? selectedDumpsters[^1] : 0;
        room.raccoon.SleepInBin(room.bins[lastOpenedIndex]);
    }

    /// <summary>Loads the bins of the new day. Does nothing while the player is opening a bin.</summary>
    async Task LoadNewDay()
    {
        if (isOpeningBin)
            return;

        await Load();

        // the player may have chosen a bin in the meantime
        if (!IsDestroyed && !isOpeningBin)
            FillUI();
    }

    // --- opening a bin

    /// <summary>Sets the price that the player will pay for the next bin, and shuffles the bins before the player chooses one.</summary>
    public void ChooseCost(CostData cost)
    {
        // a new day with other prices may have begun while the player watched an ad
        var acceptsCurrency = NextAttemptCosts is { } costs && costs.prices.Any(price => price.currencySubType == cost.currencySubType);
        if (!acceptsCurrency)
            return;

        selectedCost = cost;
        if (cost.currencySubType == CurrencyType.HC)
            SubtractUnconfirmedGems(cost.price);
        HidePriceButtons();
        StartRoutine(ShuffleRoutine, Shuffle());
    }

    /// <summary>Subtracts the price from the displayed gems as soon as the player has tapped it. The server receives the payment when the player chooses a bin.
    /// </summary>
    void SubtractUnconfirmedGems(int price)
    {
        ReturnUnconfirmedGems();
        unconfirmedGems = price;
        GameData.Wallet.AddTemporaryHC(-price);
    }

    /// <summary>Adds the gems again that were subtracted for a bin which the player hasn't opened.</summary>
    void ReturnUnconfirmedGems()
    {
        if (unconfirmedGems == 0)
            return;

        GameData.Wallet.AddTemporaryHC(unconfirmedGems);
        unconfirmedGems = 0;
    }

    /// <summary>Called when the server has received the payment.</summary>
    void ConfirmGems()
    {
        GameData.Wallet.MakeTemporaryAmountPermanent(CurrencyType.HC, -unconfirmedGems);
        unconfirmedGems = 0;
    }

    /// <summary>If the player leaves without opening a bin, returns the gems for it. Otherwise, the response to the running request decides.</summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (!isOpeningBin)
            ReturnUnconfirmedGems();
    }

    /// <summary>Shuffles the closed bins. Afterwards, the player can choose one of them.</summary>
    IEnumerator Shuffle()
    {
        // first closes the bins with the rewards that the player has missed
        foreach (var bin in dumpsters)
            bin.HideReward();
        yield return new WaitSeconds(ShuffleDelaySeconds);

        HelperCore.TriggerAudio("yard_shuffle");
        room.raccoon.PushBins(ShuffleSeconds);

        // the bins stand still for a moment before the player can choose one
        const float restSeconds = 0.15f;
        room.ShuffleBins(isBinOpened: selectedDumpsters.Contains, durationSeconds: ShuffleSeconds - restSeconds);
        yield return new WaitSeconds(ShuffleSeconds);

        CanChooseBin = true;
        chooseBinHint.Show();
    }

    /// <summary>Pays for a bin, opens it and shows its reward. Then shows what the other bins contained.</summary>
    public async Task ChooseEntry(int index)
    {
        if (selectedCost is not { } cost || !CanChooseBin)
            return;

        // checks the wallet again, because the player may have spent money elsewhere since choosing this price. Gems are already subtracted from the balance,
        // and are enough unless it is negative now
        var isAlreadySubtracted = unconfirmedGems > 0;
        var canPay = isAlreadySubtracted ? GameData.Wallet.Gems >= 0 : GameData.Wallet.CheckCost(cost);
        if (!canPay)
        {
            FillUI();
            return;
        }

        CanChooseBin = false;
        isOpeningBin = true;
        selectedCost = null;
        chooseBinHint.Hide();
        try
        {
            var isOpened = await TryOpenBin(index, cost);
            if (!isOpened)
                return;
        }
        finally
        {
            // applies the delayed changes of the wallet and the inventory, even if the player has left the page before seeing the reward
            HelperCore.ApplyDelayedUpdates();
        }

        if (!IsDestroyed)
            FillUI();
    }

    /// <summary>Pays for a bin, opens it and shows all rewards. Returns false if the server refuses.</summary>
    async Task<bool> TryOpenBin(int index, CostData cost)
    {
        // if the server refuses an ad as the price, the player must choose another price
        ForgetWatchedAd();
        var result = await DumpsterContainer.CollectDumpster(GetCurrentAttempts(), cost);
        if (!result.TryGetResponse(out var response) || response.reward is null || response.playerDumpster is null)
        {
            FillUI();
            return false;
        }

        ConfirmGems();
        playerDumpster.UpdateValues(response.playerDumpster);

        // the rewards that the player has missed will appear in random bins
        RandomUtils.ShuffleList(playerDumpster.rewards!);
        selectedDumpsters.Add(index);

        // the player may have left the page while the server answered
        if (!IsDestroyed)
            await ShowRewards(dumpsters[index], response, response.reward);
        return true;
    }

    /// <summary>Shows the reward in the opened bin, and then those that the player has missed.</summary>
    async Task ShowRewards(DumpsterUIEntry openedBin, ResponseDumpsterCollect response, DumpsterReward wonReward)
    {
        await openedBin.ShowWonReward(wonReward);
        await PresentReward(response, openedBin.bin.RewardPoint.Position);
        if (IsDestroyed)
            return;

        openedBin.GiveRewardToPlayer(isItem: wonReward.rewardType == EnumType.ITEM);
        await ShowMissedRewards();
    }

    /// <summary>Lets the player look at the reward, opens it if it is a mystery box, and then adds it to the player's belongings on the screen.</summary>
    static async Task PresentReward(ResponseDumpsterCollect response, Vector3 rewardPosition)
    {
        await Wait.Seconds(WonRewardSeconds);
        foreach (var box in response.mysteryboxData)
            await box.OpenBox();

        // the flying icons take the place of the reward
        Send(new TriggerRewardStartPosition(rewardPosition));
        HelperCore.ApplyDelayedUpdates();
    }

    /// <summary>Shows the rewards that the player would have found in the other bins.</summary>
    async Task ShowMissedRewards()
    {
        var missedRewards = new Queue<DumpsterReward>(playerDumpster.rewards!.Where(static reward => !reward.collected));
        foreach (var bin in dumpsters)
        {
            await Wait.Seconds(MissedRewardDelaySeconds);
            var isClosed = !bin.isCollected;
            if (isClosed && missedRewards.TryDequeue(out var reward))
                bin.ShowReward(reward);
        }

        await Wait.Seconds(MissedRewardsSeconds);
    }
}
