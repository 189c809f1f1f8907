namespace Vantor.UI;

/// <summary>The dumpster's page. The player pays for a bin, chooses it and gets its reward. The page then also shows what the other bins contained.</summary>
public partial class DumpsterBuildingMenu : BaseUpgradeBuildingMenu
{
    public const string AD_LOCATION = "Dumpster~NewAttempt";

    const string TRY_AGAIN_LOCALIZATION = "dumpster_try_again", ShuffleRoutine = "shuffle";
    const float ShuffleDelaySeconds = 0.15f, MissedRewardDelaySeconds = 0.14f, WonRewardSeconds = 1.4f, MissedRewardsSeconds = 2;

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

    public int GetCurrentAttempts() => playerDumpster.GetCurrentAttempts();

    void FillUI()
    {
        isOpeningBin = false;
        // the server stores only how many bins were opened today, not which ones. If some are unknown, marks the first closed bins as opened
        for (var index = 0; selectedDumpsters.Count < GetCurrentAttempts() - 1; index++)
            if (!selectedDumpsters.Contains(index))
                selectedDumpsters.Add(index);
        for (var index = 0; index < dumpsters.Length; index++)
            dumpsters[index].Initialize(index, selectedDumpsters.Contains(index), this);
        CanChooseBin = false;
        chooseBinHint.DoTween(false);
        SetInteractionState();
    }

    void SetInteractionState()
    {
        HidePriceButtons();
        SetInteractionContent(NextAttemptCosts is not null);
        if (NextAttemptCosts is not { } attempt)
            return;

        foreach (var price in attempt.prices)
            switch (price.currencySubType)
            {
                case CurrencyType.FREE:
                case CurrencyType.AD_WATCH when DumpsterContainer.binWithWatchedAd == NextBin:
                    ChooseCost(price);
                    return;
                case CurrencyType.SC:
                    ShowPriceButton(scCostButton, CurrencyType.SC, price.price);
                    break;
                case CurrencyType.HC:
                    ShowPriceButton(hcCostButton, CurrencyType.HC, price.price);
                    break;
                case CurrencyType.AD_WATCH:
                    adButton.FillAdButton(end =>
                    {
                        if (!end.isWatchedUntilEnd)
                            return;
                        DumpsterContainer.binWithWatchedAd = NextBin;
                        ChooseCost(Currencies.CreateCost(CurrencyType.AD_WATCH, price.price));
                    }, AD_LOCATION, StringTables.Get(TextTables.Common, TRY_AGAIN_LOCALIZATION));
                    break;
            }
    }

    void ShowPriceButton(CostButtonUI button, CurrencyType currency, int amount)
    {
        var cost = Currencies.CreateCost(currency, amount);
        button.Object.SetActive(true);
        button.FillCheckCostButton(() => ChooseCost(cost), StringTables.Get(TextTables.Common, TRY_AGAIN_LOCALIZATION), cost);
    }

    void HidePriceButtons()
    {
        foreach (var button in (Component[])[scCostButton, hcCostButton, adButton])
            button.Object.SetActive(false);
    }

    void SetInteractionContent(bool canDig)
    {
        StopRoutine(ShuffleRoutine);
        availableContent.DoTween(canDig);
        waitForNextContent.DoTween(!canDig);
        txtNextAvailable.SetTimer(playerDumpster.nextDailyReset);
        newDayTimer.SetTimer(playerDumpster.nextDailyReset, () => LoadNewDay().Forget());
        if (canDig)
            room.raccoon.WakeUp();
        else
            room.raccoon.SleepInBin(room.bins[selectedDumpsters.Count > 0 ? selectedDumpsters[^1] : 0]);
    }

    /// <summary>Loads the bins of the new day. Does nothing while the player is opening a bin.</summary>
    async Task LoadNewDay()
    {
        if (isOpeningBin)
            return;

        await Load();
        if (!IsDestroyed && !isOpeningBin)
            FillUI();
    }

    // --- opening a bin

    public void ChooseCost(CostData cost)
    {
        // ignores a price that is no longer valid, because a new day with other prices may have begun while the player watched an ad
        if (NextAttemptCosts?.prices.Any(price => price.currencySubType == cost.currencySubType) != true)
            return;

        selectedCost = cost;
        HidePriceButtons();
        StartRoutine(ShuffleRoutine, Shuffle());
    }

    IEnumerator Shuffle()
    {
        yield return ShuffleDelaySeconds;
        foreach (var dumpster in dumpsters)
            dumpster.HideReward();
        HelperCore.TriggerAudio("yard_shuffle");
        room.raccoon.PushBins(3 * DumpsterUIEntry.SHUFFLE_TIME);
        room.ShuffleBins(selectedDumpsters.Contains, 3 * DumpsterUIEntry.SHUFFLE_TIME);
        yield return 3 * DumpsterUIEntry.SHUFFLE_TIME;
        CanChooseBin = true;
        chooseBinHint.DoTween(true);
    }

    public async Task ChooseEntry(int index)
    {
        if (selectedCost is not { } cost || !CanChooseBin)
            return;

        // checks the wallet again, because the player may have spent money elsewhere since choosing this price
        if (!GameData.Wallet.CheckCost(cost))
        {
            FillUI();
            return;
        }

        CanChooseBin = false;
        isOpeningBin = true;
        selectedCost = null;

        // if the server refuses the ad, the player must see the prices again
        DumpsterContainer.binWithWatchedAd = default;
        chooseBinHint.DoTween(false);
        try
        {
            if (await DumpsterContainer.CollectDumpster(GetCurrentAttempts(), cost)
                is not { isSuccess: true, Result: { reward: { } reward, playerDumpster: { } bins } result })
            {
                FillUI();
                return;
            }

            playerDumpster.UpdateValues(bins);
            RandomUtils.ShuffleList(playerDumpster.rewards!);
            selectedDumpsters.Add(index);
            if (IsDestroyed)
                return;

            await dumpsters[index].ShowWonReward(reward);
            await PresentReward(result, dumpsters[index].bin.RewardPoint.Position);
            if (!IsDestroyed)
                await ShowMissedRewards();
        }
        finally
        {
            // applies the delayed changes of the wallet and the inventory, even if the player has left the page before seeing the reward
            Send(new TriggerCheckAndUpdate());
        }

        if (!IsDestroyed)
            FillUI();
    }

    static async Task PresentReward(ResponseDumpsterCollect result, Vector3 rewardPosition)
    {
        await Wait.Seconds(WonRewardSeconds);
        foreach (var box in result.mysteryboxData)
            await box.OpenBox();
        Send(new TriggerRewardStartPosition(rewardPosition));
        Send(new TriggerCheckAndUpdate());
    }

    /// <summary>Shows the rewards that the player would have found in the other bins.</summary>
    async Task ShowMissedRewards()
    {
        var left = playerDumpster.rewards!.FindAll(static reward => !reward.collected);
        var next = 0;
        foreach (var dumpster in dumpsters)
        {
            await Wait.Seconds(MissedRewardDelaySeconds);
            if (!dumpster.isCollected && next < left.Count)
                dumpster.ShowReward(left[next++]);
        }

        await Wait.Seconds(MissedRewardsSeconds);
    }
}
