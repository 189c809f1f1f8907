namespace Vantor;

/// <summary>
/// Part of the upgrade page for major levels. It shows the price, requirements and benefits of the next level, or the remaining time of a running upgrade.
/// </summary>
public partial class MajorUpgradeBuildingView : Component
{
    const string HURRY_UP_KEY_LOCATION = "complete_now", NOT_ENOUGH_HC_KEY = "not_enough_hc";

    readonly Listeners listeners = new();
    BuildingSaveData? buildingSaveData;
    BuildingData? nextBuildingData;

    /// <summary>True if the time of the running upgrade is over.</summary>
    bool upgradeComplete;

    /// <summary>True if the next ad will end the upgrade.</summary>
    bool completeHurry;

    /// <summary>True after the player has started the upgrade, until the server answers.</summary>
    bool isRequestRunning;

    /// <summary>Gems that the player pays for the missing coins and materials.</summary>
    int boughtHcValue;

    /// <summary>Minutes that an ad saves, as they are shown now; NaN if none are shown.</summary>
    double shownAdMinutes = double.NaN;

    /// <summary>What the player lacked for the next level when the page was last updated.</summary>
    MissingParts missingForUpgrade;

    static PlayerWalletData Wallet => GameData.Wallet;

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
        maxLevelElement.Show(null);
        currentLevelElement.Show(level);
        nextLevelElement.Show(next);

        // an upgrade with less than a second left already counts as complete
        var isInProgress = building.IsUpgradeInProgress();
        upgradeComplete = isInProgress && building.GetSecondsTimeToEnd() < 1;
        readyToUpgradeBar.SetActive(false);
        upgradingBar.SetActive(isInProgress);
        upgradingText.Localize(new(TextTables.City, upgradeComplete ? "builders_done" : "builders_at_work"));

        // the costs and requirements are only needed before the upgrade starts
        requestsContent.SetActive(!isInProgress);
        HelperCity.FillUpgradeCosts(next, costBuildingViews, canShowGoButton: true);
        HelperCity.FillUpgradeRequirements(next, requirementBuildingViews, OnGoToRequirementBuilding, canShowGoButton: true, goToBuildingDirectly: false);
        benefitBuildingViews.ShowImprovements((level, building.minorLevel), (next, MinorLevel: 0));

        if (isInProgress)
            ShowButtonsDuringUpgrade(building, next);
        else
            ShowButtonsBeforeUpgrade(next);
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
        benefitBuildingViews.ShowImprovements((level, building.minorLevel), (level, building.minorLevel));
        continueBtTransition.Show();
    }

    /// <summary>Hides this part of the upgrade page, and forgets the level that it has shown.</summary>
    public void ResetView()
    {
        completeHurry = false;
        isRequestRunning = false;
        boughtHcValue = 0;
        nextBuildingData = null;
        shownAdMinutes = double.NaN;

        upgradeTransition.Hide();
        contentMaximumUpgrade.SetActive(false);
        ResetUpgradeButtons();
        ResetUpgradingButtons();
        Array.ForEach(benefitBuildingViews, static row => row.ResetBenefitView());
        Array.ForEach(costBuildingViews, static row => row.ResetCostView());
        Array.ForEach(requirementBuildingViews, static row => row.ShowRequirementView(false));
    }

    /// <summary>Hides the buttons that are shown while no upgrade is running.</summary>
    void ResetUpgradeButtons()
    {
        contentUpgradeButtons.SetActive(false);
        costBtTransition.Hide();
        completeBtTransition.Hide();
        requirementBtTransition.Hide();
        continueBtTransition.Hide();
    }

    /// <summary>Stops the countdown, and hides the buttons that are shown during an upgrade or at its end.</summary>
    void ResetUpgradingButtons()
    {
        upgradingTime.StopTimer();
        contentUpgradingButtons.SetActive(false);
        hurryUpBtTransition.Hide();
        adButtonTransition.Hide();
        readyBtTransition.Hide();
    }

    /// <summary>Shows the button that buys the next level, or the reason why the player can't have it yet.</summary>
    void ShowButtonsBeforeUpgrade(BuildingData next)
    {
        contentUpgradeButtons.SetActive(true);
        upgradeTimeObj.SetActive(next.secondsToBuild >= 1);
        upgradeTime.SetText(HelperConvertAndFormat.SecondsToTimeText(next.secondsToBuild));

        missingForUpgrade = GetMissing(next);
        if (missingForUpgrade.Requirement is not null)
            ShowObstacle(PlayerStatusData.GetRequirementText(missingForUpgrade.Requirement));
        else if (missingForUpgrade.Gems > 0)
            ShowObstacle(StringTables.Get(TextTables.Common, NOT_ENOUGH_HC_KEY));
        else if (Wallet.GetAmountMissingCosts(next.finalCost) > 0)
        {
            // the player can pay gems for the missing coins and materials
            boughtHcValue = missingForUpgrade.PriceOfCoinsAndMaterials;
            upgradeCostBt.FillCheckCostButton(DoCompleteBuildingWithHc, textButton: null, Currencies.CreateCost(CurrencyType.HC, boughtHcValue));
            costBtTransition.Show();
        }
        else
        {
            readyToUpgradeBar.SetActive(true);
            completeBtTransition.Show();
        }
    }

    /// <summary>Shows why the upgrade can't start, in place of its button.</summary>
    void ShowObstacle(string reason)
    {
        requirementBtText.Content = reason;
        requirementBtTransition.Show();
    }

    /// <summary>Shows the remaining time of the upgrade and the buttons that shorten it, or the button that completes the upgrade.</summary>
    void ShowButtonsDuringUpgrade(BuildingSaveData building, BuildingData next)
    {
        if (upgradeComplete)
        {
            var hasNewModel = next.addressableId != building.GetBuildingData()!.addressableId;
            var buttonText = hasNewModel ? "show_new_level" : "fine";
            readyBtTransition.Object.Get<ButtonUI>()!.textButton!.Localize(new(TextTables.City, buttonText));
            readyBtTransition.Show();
            return;
        }

        contentUpgradingButtons.SetActive(true);

        // the timer calls FillMajorView once, when the time is over
        upgradingTime.SetTimer(building.endDateTime, callback: FillMajorView, totalTime: TimeSpan.FromSeconds(next.secondsToBuild));

        // the price in gems falls as less time is left
        hurryUpBt.FillCheckTimeHcCostButton(DoHurryUp, StringTables.Get(TextTables.Common, HURRY_UP_KEY_LOCATION), building.endDateTime);
        hurryUpBtTransition.Show();

        // leaves the ad button hidden if no ad is available, because it would do nothing
        if (!GameData.AdsState.hasRewardedAdAvailable)
            return;

        adWatchButton.FillAdButton(OnAdFullyWatched);
        adButtonTransition.Show();
        UpdateAdText();
    }

    protected override void OnStep()
    {
        if (buildPage.isPageEnabled && !completeHurry && adButtonTransition.hasEntered)
            UpdateAdText();
    }

    /// <summary>Shows how much time an ad saves: a part of the total time or, near the end, all of the remaining time.</summary>
    void UpdateAdText()
    {
        if (buildingSaveData?.endDateTime is not { } end || nextBuildingData is null)
            return;

        var remainingTime = end - GameTimeController.GetServerCurrentTime();
        var savedTime = GameData.EconomySettings.GetConstructionTimeSavedByAd(remainingTime, nextBuildingData.secondsToBuild);
        var savesAllRemainingTime = savedTime == remainingTime;
        completeHurry = savesAllRemainingTime;

        // called in each frame, so the text is only set if it changes
        var minutes = savedTime.TotalMinutes;
        if (minutes == shownAdMinutes)
            return;

        shownAdMinutes = minutes;
        adWatchButton.SetHurryTextFromMinutes((float)minutes, end);
    }

    // --- buttons

    void DoCompleteBuildingWithHc() => DoUpgrade(boughtHc: true);

    /// <summary>Starts the upgrade. Further taps are ignored until the server has answered.</summary>
    public void DoUpgrade(bool boughtHc)
    {
        if (isRequestRunning)
            return;

        isRequestRunning = true;
        Send(new TriggerUpgradeBuilding(boughtHc, boughtHcValue));
    }

    public void DoHurryUp() => Send(new TriggerHurryUpUpgradeBuilding(watchedAd: false));

    public void OnAdFullyWatched(OnShowAdEnd _) => Send(new TriggerHurryUpUpgradeBuilding(watchedAd: true));

    /// <summary>Completes the upgrade after its time is over, either at once or when the player returns to the city.</summary>
    public void DoCompleteUpgradeBuilding()
    {
        if (GameData.UpgradingBuilding.upgradeWithoutFeedback)
        {
            // there is no animation, because the player isn't looking at the city. OnUpgradeCompleted closes this page later
            Send(new TriggerUpgradeCompleteBuilding());
            return;
        }

        var isBesideBuildingInCity = GameData.City.SelectedBuilding is not null;
        if (isBesideBuildingInCity)
        {
            // this page closes now, so that the player sees the building's animation
            GameData.CityAnimation.BlockTaps();
            Send(new TriggerUpgradeCompleteBuilding());
            upgradeBuildingView.Exit(skipResetCamera: true);
            return;
        }

        // this flag completes the upgrade when the player returns to the city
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

    /// <summary>Shows the remaining time of the upgrade. If the upgrade takes no time, shows the next level or closes the page.</summary>
    void OnUpgradeStarted(OnUpgradeBuilding upgrade)
    {
        if (!buildPage.isPageEnabled)
            return;

        var takesTime = upgrade.buildingSaveData.endDateTime is not null;
        if (takesTime)
            FillMajorView();
        else if (GameData.UpgradingBuilding.upgradeWithoutFeedback)
        {
            // the player isn't looking at the city, so this page stays open and shows the building's next level
            upgradeBuildingView.FillMenu();
        }
        else
        {
            // an upgrade that takes no time is completed when this page closes
            upgradeBuildingView.Exit(skipResetCamera: false);
            ClosePageBehind();
        }
    }

    /// <summary>
    /// Opens the popup about the new level if the upgrade ended without an animation. Otherwise the building's view opens it after the animation.
    /// </summary>
    void OnUpgradeCompleted()
    {
        if (!GameData.UpgradingBuilding.upgradeWithoutFeedback)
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
