namespace Vantor;

/// <summary>
/// Part of the upgrade page for major levels. It shows the price, requirements and benefits of the next level, or the remaining time of a running upgrade.
/// </summary>
public partial class MajorUpgradeBuildingView : Component
{
    const string HURRY_UP_KEY_LOCATION = "complete_now", NOT_ENOUGH_HC_KEY = "not_enough_hc";

    /// <summary>Value of <see cref="shownAdMinutes"/> while the page shows no minutes. It differs from all numbers.</summary>
    const double NoMinutesShown = double.NaN;

    readonly Listeners listeners = new();
    BuildingSaveData? buildingSaveData;
    BuildingData? nextBuildingData;

    /// <summary>True if the time of the running upgrade is over.</summary>
    bool upgradeComplete;

    /// <summary>Value of <see cref="WillAdEndUpgrade"/>.</summary>
    bool completeHurry;

    /// <summary>True after the player has started the upgrade, until the server answers.</summary>
    bool isRequestRunning;

    /// <summary>Value of <see cref="GemsForMissingParts"/>.</summary>
    int boughtHcValue;

    /// <summary>Minutes that an ad saves, as they are shown now, or <see cref="NoMinutesShown"/>.</summary>
    double shownAdMinutes = NoMinutesShown;

    /// <summary>What the player lacked for the next level when the page was last updated.</summary>
    MissingParts missingForUpgrade;

    static PlayerWalletData Wallet => GameData.Wallet;

    /// <summary>True if an ad saves all of the remaining time.</summary>
    bool WillAdEndUpgrade { get => completeHurry; set => completeHurry = value; }

    /// <summary>Gems that the player pays for the missing coins and materials.</summary>
    int GemsForMissingParts { get => boughtHcValue; set => boughtHcValue = value; }

    /// <summary>True if the city shows no animation of the upgrade, because the player has opened this page elsewhere, such as after an auction.</summary>
    static bool SkipsAnimation => GameData.UpgradingBuilding.upgradeWithoutFeedback;

    protected override void OnCreated() => listeners
        .Add<OnUpgradeBuilding>(OnUpgradeStarted)
        .Add<OnUpgradeCompleteBuilding>(_ => OnUpgradeCompleted())
        .Add<OnHurryUpBuilding>(_ =>
        {
            if (buildPage.isPageEnabled && nextBuildingData?.IsFirstLevel() == false)
                FillMajorView();
        })
        .Add<OnPlayerDataChanged>(_ => UpdateIfPartsArrived());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Updates the page if money or materials have arrived that the player lacked.</summary>
    void UpdateIfPartsArrived()
    {
        var canStartUpgrade = contentUpgradeButtons.IsActiveSelf && !isRequestRunning;
        if (buildPage.isPageEnabled && canStartUpgrade && missingForUpgrade != GetMissing(nextBuildingData!))
            FillMajorView();
    }

    static MissingParts GetMissing(BuildingData nextLevel) => new(
        GameData.PlayerStatus.GetUnmetUpgradeRequirement(nextLevel.requirementsData, GameData.PlayerCity),
        Wallet.GetAmountMissingHc(nextLevel.finalCost),
        Wallet.GetMissingMaterialsAndScPrice(GameData.EconomySettings, nextLevel.finalCost, GameData.PlayerStatus.level));

    // --- display

    /// <summary>Shows the next major level of the building, or its benefits if it has the highest level.</summary>
    public void FillMajorView()
    {
        ResetView();
        buildingSaveData = GameData.UpgradingBuilding.buildingSaveData;
        if (buildingSaveData?.GetBuildingData() is not { } level)
            return;

        upgradeTransition.Show();
        nextBuildingData = level.GetNextLevelBuilding()?.Data;
        if (nextBuildingData is not null)
            ShowNextLevel(buildingSaveData, level, nextBuildingData);
        else
            ShowMaximumLevel(buildingSaveData, level);
    }

    /// <summary>Compares the current level with the next one, and shows the buttons for starting or finishing the upgrade.</summary>
    void ShowNextLevel(BuildingSaveData building, BuildingData level, BuildingData next)
    {
        progressContent.SetActive(true);
        maxLevelElement.Object.SetActive(false);
        currentLevelElement.Show(level);
        nextLevelElement.Show(next);

        // an upgrade with less than a second left already counts as complete
        var hasStarted = building.IsUpgradeInProgress();
        upgradeComplete = hasStarted && building.GetSecondsTimeToEnd() < 1;
        ShowBuildersBar(hasStarted);

        // the costs and requirements are only visible before the upgrade starts
        requestsContent.SetActive(!hasStarted);
        FillCostsAndRequirements(next);
        benefitBuildingViews.ShowImprovements(from: (level, building.minorLevel), to: (next, MinorLevel: 0));

        if (!hasStarted)
            SetMajorUpgradeButtons(next);
        else if (upgradeComplete)
            ShowCompleteButton(building, next);
        else
            SetMajorUpgradingButtons(building, next);
    }

    /// <summary>Shows whether the builders are still at work. Hides this bar if the upgrade hasn't started.</summary>
    void ShowBuildersBar(bool hasStarted)
    {
        // SetMajorUpgradeButtons shows this other bar if the player can start the upgrade
        readyToUpgradeBar.SetActive(false);

        upgradingBar.SetActive(hasStarted);
        upgradingText.Localize(new(TextTables.City, upgradeComplete ? "builders_done" : "builders_at_work"));
    }

    /// <summary>Lists the costs and requirements of a level, with buttons that lead to the buildings where the player can fulfil them.</summary>
    void FillCostsAndRequirements(BuildingData level)
    {
        HelperCity.FillUpgradeCosts(level, costBuildingViews, canShowGoButton: true);
        HelperCity.FillUpgradeRequirements(
            level, requirementBuildingViews, goToBuilding: OnGoToRequirementBuilding, canShowGoButton: true, goToBuildingDirectly: false);
    }

    /// <summary>Shows the benefits of a building that can't be upgraded any more.</summary>
    void ShowMaximumLevel(BuildingSaveData building, BuildingData level)
    {
        progressContent.SetActive(false);
        maxLevelElement.Show(level);
        readyToUpgradeBar.SetActive(false);
        upgradingBar.SetActive(false);
        requestsContent.SetActive(false);
        contentMaximumUpgrade.SetActive(true);

        // compares the level with itself, so that its benefits are shown without an increase
        var currentLevel = (level, building.minorLevel);
        benefitBuildingViews.ShowImprovements(from: currentLevel, to: currentLevel);

        // this button closes the page
        continueBtTransition.Show();
    }

    /// <summary>Hides this part of the upgrade page, and forgets the level that it has shown.</summary>
    public void ResetView()
    {
        WillAdEndUpgrade = false;
        isRequestRunning = false;
        GemsForMissingParts = 0;
        nextBuildingData = null;
        shownAdMinutes = NoMinutesShown;

        upgradeTransition.Hide();
        contentMaximumUpgrade.SetActive(false);
        HideButtonsBeforeUpgrade();
        HideButtonsDuringUpgrade();
        Array.ForEach(benefitBuildingViews, static row => row.ResetBenefitView());
        Array.ForEach(costBuildingViews, static row => row.ResetCostView());
        Array.ForEach(requirementBuildingViews, static row => row.ShowRequirementView(false));
    }

    /// <summary>Hides the buttons that are shown while no upgrade is running.</summary>
    void HideButtonsBeforeUpgrade()
    {
        contentUpgradeButtons.SetActive(false);
        costBtTransition.Hide();
        completeBtTransition.Hide();
        requirementBtTransition.Hide();
        continueBtTransition.Hide();
    }

    /// <summary>Stops the countdown, and hides the buttons that are shown during an upgrade or at its end.</summary>
    void HideButtonsDuringUpgrade()
    {
        upgradingTime.StopTimer();
        contentUpgradingButtons.SetActive(false);
        hurryUpBtTransition.Hide();
        adButtonTransition.Hide();
        readyBtTransition.Hide();
    }

    /// <summary>Shows how long the upgrade takes, and either the button that starts it or the reason why it can't start.</summary>
    void SetMajorUpgradeButtons(BuildingData next)
    {
        contentUpgradeButtons.SetActive(true);
        var takesTime = next.secondsToBuild >= 1;
        upgradeTimeObj.SetActive(takesTime);
        upgradeTime.SetText(HelperConvertAndFormat.SecondsToTimeText(next.secondsToBuild));

        missingForUpgrade = GetMissing(next);
        var canPayAllCosts = Wallet.GetAmountMissingCosts(next.finalCost) == 0;
        if (missingForUpgrade.Requirement is { } requirement)
            ShowReasonWhyLocked(PlayerStatusData.GetRequirementText(requirement));
        else if (missingForUpgrade.Gems > 0)
            ShowReasonWhyLocked(StringTables.Get(TextTables.Common, NOT_ENOUGH_HC_KEY));
        else if (!canPayAllCosts)
            ShowButtonForMissingParts(priceInGems: missingForUpgrade.PriceOfCoinsAndMaterials);
        else
        {
            // the player has everything
            readyToUpgradeBar.SetActive(true);
            completeBtTransition.Show();
        }
    }

    /// <summary>Shows why the upgrade can't start, in place of its button.</summary>
    void ShowReasonWhyLocked(string reason)
    {
        requirementBtText.Content = reason;
        requirementBtTransition.Show();
    }

    /// <summary>Shows the button that starts the upgrade although coins or materials are missing. The player pays gems for them.</summary>
    void ShowButtonForMissingParts(int priceInGems)
    {
        const string? UnchangedLabel = null;
        GemsForMissingParts = priceInGems;
        upgradeCostBt.FillCheckCostButton(DoCompleteBuildingWithHc, UnchangedLabel, Currencies.CreateCost(CurrencyType.HC, priceInGems));
        costBtTransition.Show();
    }

    /// <summary>Shows the button that completes the upgrade after its time is over.</summary>
    void ShowCompleteButton(BuildingSaveData building, BuildingData next)
    {
        // some levels look like the one before, so there is no new model to show
        var hasNewModel = next.addressableId != building.GetBuildingData()!.addressableId;
        var textKey = hasNewModel ? "show_new_level" : "fine";
        var completeButton = readyBtTransition.Object.Get<ButtonUI>()!;
        completeButton.textButton!.Localize(new(TextTables.City, textKey));
        readyBtTransition.Show();
    }

    /// <summary>Shows the remaining time of the upgrade, and the buttons that shorten it: one for gems and one for an ad.</summary>
    void SetMajorUpgradingButtons(BuildingSaveData building, BuildingData next)
    {
        contentUpgradingButtons.SetActive(true);

        // when the time is over, the timer calls FillMajorView, which shows the button that completes the upgrade
        upgradingTime.SetTimer(building.endDateTime, callback: FillMajorView, totalTime: TimeSpan.FromSeconds(next.secondsToBuild));

        ShowHurryUpButton(building.endDateTime);
        if (GameData.AdsState.hasRewardedAdAvailable)
            ShowAdButton();
    }

    /// <summary>Shows the button that ends the upgrade at once for gems. Its price falls as less time is left.</summary>
    void ShowHurryUpButton(DateTime? upgradeEnd)
    {
        hurryUpBt.FillCheckTimeHcCostButton(DoHurryUp, StringTables.Get(TextTables.Common, HURRY_UP_KEY_LOCATION), upgradeEnd);
        hurryUpBtTransition.Show();
    }

    void ShowAdButton()
    {
        adWatchButton.FillAdButton(OnAdFullyWatched);
        adButtonTransition.Show();
        UpdateAdText();
    }

    protected override void OnStep()
    {
        if (buildPage.isPageEnabled && !WillAdEndUpgrade && adButtonTransition.hasEntered)
            UpdateAdText();
    }

    /// <summary>Shows how much time an ad saves: a part of the total time or, near the end, all of the remaining time.</summary>
    void UpdateAdText()
    {
        if (buildingSaveData?.endDateTime is not { } end || nextBuildingData is null)
            return;

        var remainingTime = end - GameTimeController.GetServerCurrentTime();
        var savedTime = GameData.EconomySettings.GetConstructionTimeSavedByAd(remainingTime, nextBuildingData.secondsToBuild);

        // if this is true, OnStep doesn't update the text again
        WillAdEndUpgrade = savedTime == remainingTime;

        // this method is called in each frame, but the text rarely changes
        var savedMinutes = savedTime.TotalMinutes;
        if (savedMinutes == shownAdMinutes)
            return;

        shownAdMinutes = savedMinutes;
        adWatchButton.SetHurryTextFromMinutes((float)savedMinutes, end);
    }

    // --- buttons

    void DoCompleteBuildingWithHc() => DoUpgrade(boughtHc: true);

    /// <summary>Starts the upgrade. Further taps are ignored until the server has answered.</summary>
    public void DoUpgrade(bool boughtHc)
    {
        if (isRequestRunning)
            return;

        isRequestRunning = true;
        Send(new TriggerUpgradeBuilding(boughtHc, GemsForMissingParts));
    }

    public void DoHurryUp() => Send(new TriggerHurryUpUpgradeBuilding(watchedAd: false));

    public void OnAdFullyWatched(OnShowAdEnd _) => Send(new TriggerHurryUpUpgradeBuilding(watchedAd: true));

    /// <summary>Completes the upgrade after its time is over, either at once or when the player returns to the city.</summary>
    public void DoCompleteUpgradeBuilding()
    {
        var isInCity = GameData.City.SelectedBuilding is not null;
        if (SkipsAnimation)
            CompleteWithoutAnimation();
        else if (isInCity)
            CompleteAndClosePage();
        else
            ReturnToCityAndComplete();
    }

    /// <summary>Completes the upgrade. <see cref="OnUpgradeCompleted"/> closes the page when the server has answered.</summary>
    static void CompleteWithoutAnimation() => Send(new TriggerUpgradeCompleteBuilding());

    /// <summary>Completes the upgrade, and closes the page at once, so that the building's animation is visible.</summary>
    void CompleteAndClosePage()
    {
        GameData.CityAnimation.BlockTaps();
        Send(new TriggerUpgradeCompleteBuilding());
        upgradeBuildingView.Exit(skipResetCamera: true);
    }

    void ReturnToCityAndComplete()
    {
        // with this setting, the upgrade is completed as soon as the player is back in the city
        GameData.UpgradingBuilding.SetForceUpgrade();
        upgradeBuildingView.Exit(skipResetCamera: true);
        ClosePageBehind();
    }

    /// <summary>Closes the page from which the player has opened this one. Does nothing if the player has opened it in the city.</summary>
    static void ClosePageBehind() => GameData.UpgradingBuilding.CloseFeature();

    /// <summary>Closes this page and the one that opened it, because the player goes to another building.</summary>
    void OnGoToRequirementBuilding()
    {
        ClosePageBehind();
        upgradeBuildingView.Close();
    }

    // --- server responses

    /// <summary>Updates the page after the server has started the upgrade. An upgrade that takes no time is already over then.</summary>
    void OnUpgradeStarted(OnUpgradeBuilding upgrade)
    {
        if (!buildPage.isPageEnabled)
            return;

        var takesTime = upgrade.buildingSaveData.endDateTime is not null;
        if (takesTime)
        {
            // shows the remaining time
            FillMajorView();
        }
        else if (SkipsAnimation)
        {
            // offers the upgrade after this one
            upgradeBuildingView.FillMenu();
        }
        else
        {
            // returns to the city, which then shows the new level with an animation
            upgradeBuildingView.Exit(skipResetCamera: false);
            ClosePageBehind();
        }
    }

    /// <summary>
    /// Replaces this page with the popup about the new level, if there is no animation in the city. Otherwise, the popup opens after the animation.
    /// </summary>
    void OnUpgradeCompleted()
    {
        if (!SkipsAnimation)
            return;

        upgradeBuildingView.Exit(skipResetCamera: false);
        ClosePageBehind();
        Send(new TriggerOpenPopup(CityPages.UpgradeCompleted));
    }

    /// <summary>What the player lacks for the next level.</summary>
    /// <param name="Requirement">Requirement that isn't met; null if all are met.</param>
    /// <param name="Gems">Gems that are missing. They can't be replaced by anything else.</param>
    /// <param name="PriceOfCoinsAndMaterials">Price in gems of all coins and materials that are missing.</param>
    readonly record struct MissingParts(RequirementDataWithString? Requirement, int Gems, int PriceOfCoinsAndMaterials);
}
