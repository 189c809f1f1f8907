namespace Vantor;

/// <summary>
/// Part of the upgrade page for minor levels, the small upgrades within a building level. While the player holds the button, one after another is bought. They
/// are sent to the server together when the button is released.
/// </summary>
public partial class MinorUpgradeBuildingView : Component
{
    /// <summary>Amount by which the pitch of the upgrade sound rises with each further level.</summary>
    const float PitchStep = 0.05f;

    /// <summary>Highest pitch of the upgrade sound.</summary>
    const float MaxPitch = 2;

    /// <summary>Seconds for which the player must hold the upgrade button to buy a second level. A shorter tap buys only one.</summary>
    const float SecondsBeforeSecondLevel = 0.3f;

    /// <summary>Seconds between two levels that are bought while the player holds the button.</summary>
    public float upgradeTimeFeedback = 0.1f;

    /// <summary>Minimum seconds between two upgrade sounds.</summary>
    public float upgradeSoundsTimeFeedback = 0.1f;

    public PlayAudioData upgradeSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT, useCustomPitch = true };
    public PlayAudioData finishUpgradeSound = new() { audioClip = AudioList.BUILD_UPGRADE };

    readonly Listeners listeners = new();
    BuildingSaveData? buildingSaveData;
    BuildingView? selectedBuilding;

    /// <summary>True for a moment after each level that was bought. No further level is bought then.</summary>
    bool doingMinorUpgrades;

    /// <summary>True while the server processes the bought levels.</summary>
    bool sendingMinors;

    /// <summary>True for a moment after each upgrade sound. No further sound is played then.</summary>
    bool doingUpgradeSounds;

    /// <summary>True while the player holds the upgrade button.</summary>
    bool holdCostMinorButton;

    /// <summary>Number of levels that were bought but aren't confirmed by the server yet.</summary>
    int minorIncreased;

    /// <summary>Coins that were taken from the wallet for levels that the server hasn't confirmed yet.</summary>
    int tempCosts;

    /// <summary>Number of levels that are missing until the next storage slot.</summary>
    int levelDiffToSlot;

    /// <summary>True if a level was bought since the player last started to hold the button.</summary>
    bool hasBought;

    /// <summary>Wait after which the next level can be bought.</summary>
    Routine? waitMinorUpgrade;

    /// <summary>True while the server hasn't confirmed all levels that were bought.</summary>
    public bool minorUpgradesPending { get; private set; }

    BuildingData? CurrentLevel => buildingSaveData?.GetBuildingData();

    int CurrentMinorLevel => (buildingSaveData?.minorLevel ?? 0) + minorIncreased;

    protected override void OnCreated() => listeners
        .Add<OnUpgradeMinorBuilding>(upgraded => OnUpgradeAnswered(upgraded.buildingSaveData))
        .Add<OnRequestRefused>(_ =>
        {
            // the building hasn't changed
            if (sendingMinors && buildingSaveData is not null)
                OnUpgradeAnswered(buildingSaveData);
        })
        .Add<OnHoldClick>(_ =>
        {
            if (holdCostMinorButton)
                DoMinorUpgrade();
        });

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        ReturnTemporaryCosts();
    }

    /// <summary>Shows the building's minor levels, and the price and benefits of the next one.</summary>
    public void FillMinorView()
    {
        selectedBuilding = GameData.City.SelectedBuilding;
        buildingSaveData = GameData.UpgradingBuilding.buildingSaveData;
        var level = CurrentLevel;
        var minorLevels = level?.minorLevel;
        if (minorLevels is null)
            return;

        upgradeTransition.Show();
        // the button has no action, because OnButtonHeld already buys levels while the player holds it
        upgradeBt.FillCheckCostsButton(actionButton: null, textButton: null, minorLevels.costData);
        ShowBenefits(doFeedback: false);
        currentLevelElement.Show(level);
        nextLevelElement.Show(level!.GetNextLevelBuilding()?.Data);
        bar.StartMinorBar(minorLevels.amount, buildingSaveData!.minorLevel);
        FillUpgradeUntilSlot();
    }

    public void ResetView()
    {
        SendDoMinorUpgrade();
        upgradeTransition.Hide();
        Array.ForEach(benefitBuildingViews, static row => row.ResetBenefitView());
    }

    /// <summary>Shows the benefits of the next small upgrade (minor level), and the total price up to the building's next major level.</summary>
    void ShowBenefits(bool doFeedback)
    {
        if (CurrentLevel is not { } level)
            return;

        var nextMinorLevel = Math.Min(CurrentMinorLevel + 1, level.GetLastMinorLevel());
        benefitBuildingViews.ShowImprovements((level, CurrentMinorLevel), (level, nextMinorLevel), doFeedback);

        var nextLevel = level.GetNextLevelBuilding()?.Data;
        var totalPriceRow = totalPrice.Object.Parent!;
        totalPriceRow.SetActive(nextLevel is not null);
        if (nextLevel is not null && level.minorLevel is not null)
            totalPrice.Fill(GetTotalPrice(level, level.minorLevel, nextLevel));
    }

    /// <summary>Returns the price of all missing minor levels and of the next major level, with one entry for each currency.</summary>
    IEnumerable<CostData> GetTotalPrice(BuildingData level, MinorLevelsData minorLevels, BuildingData nextLevel)
    {
        var missingMinorLevels = level.GetLastMinorLevel() - CurrentMinorLevel;
        var allCosts = minorLevels.GetCumulativeCost(missingMinorLevels).Concat(nextLevel.finalCost);
        return allCosts.GroupBy(static cost => cost.currencySubType,
            static (currency, costs) => Currencies.CreateCost(currency, costs.Sum(static cost => cost.price)));
    }

    // --- holding the button

    void OnButtonHeld(bool isHeld)
    {
        if (isHeld)
            OnStartHold();
        else
            SendDoMinorUpgrade();
    }

    public void OnStartHold()
    {
        holdCostMinorButton = true;
        hasBought = false;
        // even a short tap buys one level
        DoMinorUpgrade();
    }

    /// <summary>Buys one minor level. The server is informed when the player releases the button, or can't buy any more levels.</summary>
    void DoMinorUpgrade()
    {
        var level = CurrentLevel;
        var minorLevels = level?.minorLevel;
        var isPausing = doingMinorUpgrades;
        if (isPausing || sendingMinors || minorLevels is null)
            return;

        var hasAllMinorLevels = level!.FullMinorLevels(CurrentMinorLevel);
        var canBuyLevel = !hasAllMinorLevels && GameData.Wallet.CheckCosts(minorLevels.costData);
        if (canBuyLevel)
            BuyMinorLevel(minorLevels.costData, minorLevels.amount);
        else
            SendDoMinorUpgrade();
    }

    /// <summary>Shows the building with one more minor level, and takes its price from the shown balance. The next level can be bought after a pause.</summary>
    /// <param name="levelCount">Number of minor levels up to the next major level.</param>
    void BuyMinorLevel(CostData[] price, int levelCount)
    {
        // the pause after the first level has its own length
        var pauseSeconds = hasBought ? upgradeTimeFeedback : SecondsBeforeSecondLevel;
        hasBought = true;
        doingMinorUpgrades = true;
        minorUpgradesPending = true;
        minorIncreased++;

        PlaySounds();
        selectedBuilding.NullIfDestroyed()?.SetDoingMinorUpgrade(true);
        SubtractTemporaryCosts(price);
        ShowBenefits(doFeedback: true);
        bar.SetMinorBar(levelCount, CurrentMinorLevel);

        // no other level can be bought until this pause has ended
        waitMinorUpgrade?.Stop();
        waitMinorUpgrade = StartRoutine(RunAfterDelay(pauseSeconds, () => doingMinorUpgrades = false));
    }

    /// <summary>Plays the upgrade sound. It gets higher with each level that is bought.</summary>
    void PlaySounds()
    {
        if (doingUpgradeSounds)
            return;

        doingUpgradeSounds = true;
        upgradeSound.pitch = MathF.Min(1 + PitchStep * (minorIncreased - 1), MaxPitch);
        Send(new TriggerAudio(upgradeSound));
        StartRoutine(RunAfterDelay(upgradeSoundsTimeFeedback, () => doingUpgradeSounds = false));
    }

    static IEnumerator RunAfterDelay(float seconds, Action action)
    {
        yield return new WaitSeconds(seconds);
        action();
    }

    /// <summary>Sends the bought levels to the server. Runs when the player releases the button or closes the page.</summary>
    public void SendDoMinorUpgrade()
    {
        holdCostMinorButton = false;
        doingMinorUpgrades = false;
        waitMinorUpgrade?.Stop();
        selectedBuilding.NullIfDestroyed()?.SetDoingMinorUpgrade(false);
        if (sendingMinors || minorIncreased == 0)
            return;

        sendingMinors = true;
        Send(new TriggerAudio(finishUpgradeSound));
        Send(new TriggerUpgradeMinorBuilding(minorIncreased));
    }

    /// <summary>Shows a building after the server has confirmed or refused its new levels.</summary>
    void OnUpgradeAnswered(BuildingSaveData building)
    {
        ReturnTemporaryCosts();
        sendingMinors = false;
        minorUpgradesPending = false;
        minorIncreased = 0;

        var isStillShown = upgradeBuildingView.page.isPageEnabled && buildingSaveData?.playerBuildingId == building.playerBuildingId;
        if (!isStillShown)
            return;

        buildingSaveData = building;
        var hasAllMinorLevels = building.FullMinorLevels(minorIncreased: 0);
        if (hasAllMinorLevels)
        {
            // the page now offers the next major level
            upgradeBuildingView.FillMenu();
            return;
        }

        // otherwise, shows the next minor level
        var nextPrice = CurrentLevel?.minorLevel?.costData;
        upgradeBt.FillCheckCostsButton(actionButton: null, textButton: null, nextPrice);
        ShowBenefits(doFeedback: false);
        bar.SetMinorBar(CurrentLevel?.GetLastMinorLevel() ?? 0, CurrentMinorLevel);
        FillUpgradeUntilSlot();
    }

    /// <summary>Takes the price of a level from the wallet before the server confirms it, so that the player sees the new balance immediately.</summary>
    void SubtractTemporaryCosts(CostData[] costs)
    {
        var price = PlayerWalletData.GetSpecificCost(costs, CurrencyType.SC, defaultAsZero: true)!.price;
        GameData.Wallet.AddTemporarySC(-price, doFeedback: false);
        tempCosts += price;
    }

    /// <summary>Cancels the temporary deduction of coins from the wallet, because the server's response includes the real payment.</summary>
    void ReturnTemporaryCosts()
    {
        if (tempCosts != 0)
            GameData.Wallet.AddTemporarySC(tempCosts, doFeedback: false, doCheck: false);
        tempCosts = 0;
    }

    // --- buying up to the next slot

    /// <summary>Offers to buy all levels up to the one that unlocks another storage slot. Only the storage building has such levels.</summary>
    void FillUpgradeUntilSlot()
    {
        const int NoSlot = -1;
        var slotLevel = CurrentLevel?.GetMinorLevelForNextSlot(CurrentMinorLevel) ?? NoSlot;
        var isOffered = slotLevel != NoSlot && CurrentLevel?.buildingType == BuildingType.DEPOSIT;

        // shows or hides the button with an animation
        costUntilSlotBtTransition.DoTween(doEnable: isOffered);
        markerTransform.SetActive(isOffered);
        if (!isOffered)
            return;

        var positionOnBar = (float)slotLevel / CurrentLevel!.GetLastMinorLevel();
        PlaceSlotMarker(positionOnBar);

        levelDiffToSlot = slotLevel - CurrentMinorLevel;
        var price = CurrentLevel.minorLevel!.GetCumulativeCost(levelDiffToSlot);
        upgradeUntilSlotBt.FillCheckCostsButton(DoMinorUpgradeUntilSlot, textButton: null, price);
    }

    /// <summary>Places the marker for the next storage slot above the progress bar.</summary>
    /// <param name="position">From 0 at the start of the bar to 1 at its end.</param>
    void PlaceSlotMarker(float position)
    {
        var x = Math.Clamp(position, 0, 1);
        markerTransform.Rect!.AnchorMin = new(x, 1);
        markerTransform.Rect.AnchorMax = new(x, 1);
    }

    /// <summary>Buys all levels up to the next storage slot with one tap.</summary>
    public void DoMinorUpgradeUntilSlot()
    {
        if (minorUpgradesPending)
            return;

        // ignores the second tap of a double tap, because the button then already sells the levels up to the slot after the next one
        World.Ui.Input.IgnoreDoubleTap();
        minorUpgradesPending = true;
        sendingMinors = true;
        Send(new TriggerAudio(finishUpgradeSound));
        Send(new TriggerUpgradeMinorBuilding(levelDiffToSlot));

        if (selectedBuilding.NullIfDestroyed() is not { } building)
            return;

        // plays the building's effects for a moment
        building.SetDoingMinorUpgrade(true);
        StartRoutine(RunAfterDelay(upgradeTimeFeedback, () => building.NullIfDestroyed()?.SetDoingMinorUpgrade(false)));
    }
}
