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

    /// <summary>Keeps the label of a price button while its price changes.</summary>
    const string? UnchangedLabel = null;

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

    /// <summary>Value of <see cref="IsPausing"/>.</summary>
    bool doingMinorUpgrades;

    /// <summary>Value of <see cref="IsWaitingForServer"/>.</summary>
    bool sendingMinors;

    /// <summary>True for a moment after each upgrade sound. No further sound is played then.</summary>
    bool doingUpgradeSounds;

    /// <summary>True while the player holds the upgrade button.</summary>
    bool holdCostMinorButton;

    /// <summary>Value of <see cref="UnconfirmedLevelCount"/>.</summary>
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

    /// <summary>The building's minor level, including those that the server hasn't confirmed yet.</summary>
    int CurrentMinorLevel => (buildingSaveData?.minorLevel ?? 0) + UnconfirmedLevelCount;

    /// <summary>Number of levels that were bought but aren't confirmed by the server yet.</summary>
    int UnconfirmedLevelCount { get => minorIncreased; set => minorIncreased = value; }

    /// <summary>True while the server processes the bought levels.</summary>
    bool IsWaitingForServer { get => sendingMinors; set => sendingMinors = value; }

    /// <summary>True for a moment after each level that was bought. No further level is bought then.</summary>
    bool IsPausing { get => doingMinorUpgrades; set => doingMinorUpgrades = value; }

    /// <summary>Seconds between two levels that are bought while the player holds the button.</summary>
    float SecondsBetweenLevels => upgradeTimeFeedback;

    protected override void OnCreated() => listeners
        .Add<OnUpgradeMinorBuilding>(upgraded => OnUpgradeAnswered(upgraded.buildingSaveData))
        .Add<OnRequestRefused>(_ =>
        {
            // the building hasn't changed
            if (IsWaitingForServer && buildingSaveData is not null)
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
        if (CurrentLevel is not { } level)
            return;
        if (level.minorLevel is not { } minorLevels)
            return;

        upgradeTransition.Show();
        ShowPriceOfNextMinorLevel(minorLevels.costData);
        ShowBenefits(doFeedback: false);
        currentLevelElement.Show(level);
        nextLevelElement.Show(level.GetNextLevelBuilding()?.Data);
        bar.StartMinorBar(totalMinor: minorLevels.amount, currentMinor: buildingSaveData!.minorLevel);
        FillUpgradeUntilSlot();
    }

    void ShowPriceOfNextMinorLevel(CostData[]? price)
    {
        // the button has no action, because OnButtonHeld already buys levels while the player holds it
        upgradeBt.FillCheckCostsButton(actionButton: null, UnchangedLabel, price);
    }

    public void ResetView()
    {
        SendBoughtLevels();
        upgradeTransition.Hide();
        costUntilSlotBtTransition.Hide();
        Array.ForEach(benefitBuildingViews, static row => row.ResetBenefitView());
    }

    /// <summary>Shows the benefits of the next minor level, and the total price up to the building's next major level.</summary>
    /// <param name="doFeedback">True to animate the benefits, because the player has just bought a level.</param>
    void ShowBenefits(bool doFeedback)
    {
        if (CurrentLevel is not { } level)
            return;

        var nextMinorLevel = Math.Min(CurrentMinorLevel + 1, level.GetLastMinorLevel());
        benefitBuildingViews.ShowImprovements(from: (level, CurrentMinorLevel), to: (level, nextMinorLevel), doFeedback);
        ShowTotalPrice(level);
    }

    /// <summary>Shows the price of everything up to the next major level. Hides it with its label if the building has no such level.</summary>
    void ShowTotalPrice(BuildingData level)
    {
        var nextLevel = level.GetNextLevelBuilding()?.Data;
        var priceAndLabel = totalPrice.Object.Parent!;
        priceAndLabel.SetActive(nextLevel is not null);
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
            SendBoughtLevels();
    }

    public void OnStartHold()
    {
        holdCostMinorButton = true;
        hasBought = false;
        // even a short tap buys one level
        DoMinorUpgrade();
    }

    /// <summary>
    /// Buys one minor level, or sends the bought ones to the server if the player can't buy another one. Called again and again while the button is held.
    /// </summary>
    void DoMinorUpgrade()
    {
        if (IsPausing || IsWaitingForServer)
            return;
        if (CurrentLevel is not { } level)
            return;
        if (level.minorLevel is not { } minorLevels)
            return;

        var hasAllMinorLevels = level.FullMinorLevels(CurrentMinorLevel);
        var canBuyLevel = !hasAllMinorLevels && GameData.Wallet.CheckCosts(minorLevels.costData);
        if (canBuyLevel)
            BuyMinorLevel(price: minorLevels.costData, levelCount: minorLevels.amount);
        else
            SendBoughtLevels();
    }

    /// <summary>Shows the building with one more minor level, and takes its price from the shown balance. The next level can be bought after a pause.</summary>
    /// <param name="levelCount">Number of minor levels up to the next major level.</param>
    void BuyMinorLevel(CostData[] price, int levelCount)
    {
        // the first pause is longer, so that a short tap buys only one level
        var isFirstLevel = !hasBought;
        var pauseSeconds = isFirstLevel ? SecondsBeforeSecondLevel : SecondsBetweenLevels;
        IsPausing = true;

        hasBought = true;
        minorUpgradesPending = true;
        UnconfirmedLevelCount++;

        PlayUpgradeSound();
        PlayBuildingEffects(true);
        SubtractTemporaryCosts(price);
        ShowBenefits(doFeedback: true);
        bar.SetMinorBar(totalMinor: levelCount, currentMinor: CurrentMinorLevel);

        waitMinorUpgrade?.Stop();
        waitMinorUpgrade = StartRoutine(RunAfterDelay(pauseSeconds, () => IsPausing = false));
    }

    /// <summary>Plays the upgrade sound, unless the last one has only just begun. The sound is higher for each further level.</summary>
    void PlayUpgradeSound()
    {
        if (doingUpgradeSounds)
            return;

        upgradeSound.pitch = MathF.Min(1 + PitchStep * (UnconfirmedLevelCount - 1), MaxPitch);
        Send(new TriggerAudio(upgradeSound));

        doingUpgradeSounds = true;

        // started by the world, because a routine of this component would stop when the page shows the next major level
        World.Routines.Start(RunAfterDelay(upgradeSoundsTimeFeedback, () => doingUpgradeSounds = false));
    }

    /// <summary>Starts or stops the effects that the building shows while it gets new minor levels.</summary>
    void PlayBuildingEffects(bool isPlaying) => selectedBuilding.NullIfDestroyed()?.SetDoingMinorUpgrade(isPlaying);

    static IEnumerator RunAfterDelay(float seconds, Action action)
    {
        yield return new WaitSeconds(seconds);
        action();
    }

    /// <summary>
    /// Stops buying levels, and sends the bought ones to the server. Called when the player releases the button, closes the page or can't buy another level.
    /// </summary>
    public void SendDoMinorUpgrade()
    {
        StopBuyingLevels();
        if (IsWaitingForServer || UnconfirmedLevelCount == 0)
            return;

        IsWaitingForServer = true;
        LetRewardsComeFromBuilding();
        Send(new TriggerAudio(finishUpgradeSound));
        Send(new TriggerUpgradeMinorBuilding(UnconfirmedLevelCount));
    }

    /// <summary>Stops buying levels, and sends the bought ones to the server.</summary>
    public void SendBoughtLevels() => SendDoMinorUpgrade();

    /// <summary>Lets the net worth for the new levels appear at the building, or at its picture if the page was opened inside the building. At their usual
    /// place, rewards would cover the button that the player has just held.</summary>
    void LetRewardsComeFromBuilding()
    {
        // the building fills half of the screen, so the player would hardly notice rewards of the usual size in front of it
        const float rewardScale = 1.8f;
        if (selectedBuilding.NullIfDestroyed() is { Object.IsActiveInHierarchy: true } building)
            building.LetNextRewardsAppearHere(rewardScale);
        else
            Send(new TriggerNextRewardScreenPosition(nextLevelElement.Rect.WorldBounds.Centre));
    }

    void StopBuyingLevels()
    {
        holdCostMinorButton = false;
        IsPausing = false;
        waitMinorUpgrade?.Stop();
        PlayBuildingEffects(false);
    }

    /// <summary>Shows the building after the server has either accepted or refused the new levels.</summary>
    void OnUpgradeAnswered(BuildingSaveData building)
    {
        ReturnTemporaryCosts();
        UnconfirmedLevelCount = 0;
        minorUpgradesPending = false;
        IsWaitingForServer = false;

        var isStillShown = upgradeBuildingView.page.isPageEnabled && buildingSaveData?.playerBuildingId == building.playerBuildingId;
        if (!isStillShown)
            return;

        buildingSaveData = building;
        var hasAllMinorLevels = building.FullMinorLevels(minorIncreased: 0);
        if (hasAllMinorLevels)
        {
            // the page now offers the next major level; that part replaces this one at once, because the panel has no space for both
            upgradeTransition.SetTransitionOff();
            upgradeBuildingView.FillMenu();
            World.Tweens.SkipToEnd(upgradeBuildingView.majorUpgradeView.upgradeTransition);
        }
        else
            ShowNextMinorLevel();
    }

    /// <summary>Updates the price, the benefits and the progress after the building has got new minor levels.</summary>
    void ShowNextMinorLevel()
    {
        ShowPriceOfNextMinorLevel(CurrentLevel?.minorLevel?.costData);
        ShowBenefits(doFeedback: false);
        bar.SetMinorBar(totalMinor: CurrentLevel?.GetLastMinorLevel() ?? 0, currentMinor: CurrentMinorLevel);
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
        var nextSlotLevel = CurrentLevel?.GetMinorLevelForNextSlot(CurrentMinorLevel) ?? NoSlot;
        var isOffered = nextSlotLevel != NoSlot && CurrentLevel?.buildingType == BuildingType.DEPOSIT;
        SetSlotOfferVisible(isOffered);
        if (isOffered)
            FillSlotOffer(CurrentLevel!, nextSlotLevel);
    }

    /// <summary>Shows or hides the button that buys all levels up to the next slot, and the marker for this slot on the progress bar.</summary>
    void SetSlotOfferVisible(bool isVisible)
    {
        costUntilSlotBtTransition.DoTween(isVisible);
        markerTransform.SetActive(isVisible);
    }

    /// <summary>Shows the position of the next slot on the progress bar, and the price of all levels up to this slot.</summary>
    /// <param name="slotLevel">The minor level that unlocks the slot.</param>
    void FillSlotOffer(BuildingData building, int slotLevel)
    {
        PlaceSlotMarker(position: (float)slotLevel / building.GetLastMinorLevel());

        levelDiffToSlot = slotLevel - CurrentMinorLevel;
        var price = building.minorLevel!.GetCumulativeCost(levelDiffToSlot);
        upgradeUntilSlotBt.FillCheckCostsButton(DoMinorUpgradeUntilSlot, UnchangedLabel, price);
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

        // the second tap of a double tap would buy the levels up to the slot after this one
        World.Ui.Input.IgnoreDoubleTap();

        minorUpgradesPending = true;
        IsWaitingForServer = true;
        LetRewardsComeFromBuilding();
        Send(new TriggerAudio(finishUpgradeSound));
        Send(new TriggerUpgradeMinorBuilding(levelDiffToSlot));
        PlayBuildingEffectsBriefly();
    }

    void PlayBuildingEffectsBriefly()
    {
        if (selectedBuilding.NullIfDestroyed() is not { } building)
            return;

        building.SetDoingMinorUpgrade(true);
        StartRoutine(RunAfterDelay(SecondsBetweenLevels, () => building.NullIfDestroyed()?.SetDoingMinorUpgrade(false)));
    }
}
