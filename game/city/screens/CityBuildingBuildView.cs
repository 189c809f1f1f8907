namespace Vantor;

/// <summary>Page of a construction site. It shows the remaining time, ways to shorten it and the materials that are still missing.</summary>
public partial class CityBuildingBuildView : Component
{
    const string HURRY_UP_KEY_LOCATION = "hurry_up", COMPLETE_NOW_KEY_LOCATION = "complete_now";

    public UIPage buildPage = null!;
    public CostButtonUI costButton = null!;
    public AdButton adWatchButton = null!;
    public TimerUI timerToEndBuild = null!;
    public BaseTransition allContentTransition = null!;

    readonly Listeners listeners = new();
    BuildingView? buildBuildingView;

    /// <summary>True if the next ad will end the construction.</summary>
    bool completeHurry;

    /// <summary>Minutes that an ad saves, as they are shown now; NaN if none are shown.</summary>
    double shownAdMinutes = double.NaN;

    /// <summary>Price in gems for all materials that the player still lacks.</summary>
    int missingPrice;

    protected override void OnEnabled() => listeners
        .Add<OnHurryUpBuilding>(_ =>
        {
            if (buildPage.isPageEnabled)
                ReloadView();
        })
        .Add<OnPlayerDataChanged>(_ => UpdateIfChanged())
        .Add<TriggerClosePopup>(_ => UpdateIfChanged());

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>
    /// Updates the page when the construction time is over or when missing materials have arrived. Does nothing while a popup covers the page, so that the
    /// player sees the change after the popup has closed.
    /// </summary>
    void UpdateIfChanged()
    {
        var isPageVisible = buildPage.isPageEnabled && !GameData.Pages.HasPopupOpen;
        var building = GameData.City.SelectedBuilding;
        if (!isPageVisible || building is null)
            return;

        // the price of the missing materials changes when some of them arrive
        var haveMaterialsArrived = missingPrice != GetMissingPrice(building);
        if (IsTimeOver || haveMaterialsArrived)
            ReloadView();
        else
            // updates the amounts that the player has
            ShowFinalCosts(building.GetFinalCosts());
    }

    /// <summary>True if the page still shows the remaining time, although the time is over.</summary>
    bool IsTimeOver => timerToEndBuild.Object.IsActiveSelf && timerToEndBuild.IsStopped();

    public void OnEnterPage() => FillView();

    public void ReloadView() => FillView();

    /// <summary>Shows the remaining time or the missing materials. If nothing is missing, completes the construction.</summary>
    public void FillView()
    {
        if (GameData.City.SelectedBuilding is not { } building)
            return;

        ResetPage();
        buildBuildingView = building;
        ShowBuilding(building);
        ShowFinalCosts(building.GetFinalCosts());
        missingPrice = GetMissingPrice(building);

        var hasAllMaterials = GameData.Wallet.GetAmountMissingCosts(building.GetFinalCosts()) == 0;
        var hasTimeLeft = !building.CheckEndDateTime();
        var isUnderConstruction = building.GetBuildingStatus() == BuildingStatus.BUILDING;
        if (hasTimeLeft)
            ShowRemainingTime(building, building.GetEndDateTime()!.Value);
        else if (!hasAllMaterials)
            OfferMissingCosts();
        else if (isUnderConstruction)
            DoCompleteBuilding();
    }

    /// <summary>Shows the remaining time, and the buttons that shorten it for gems or for an ad.</summary>
    void ShowRemainingTime(BuildingView building, DateTime end)
    {
        // when the time is over, the timer calls UpdateIfChanged
        timerToEndBuild.Object.SetActive(true);
        timerToEndBuild.SetTimer(end, callback: UpdateIfChanged, totalTime: TimeSpan.FromSeconds(building.GetSecondsToBuild()));

        // the price in gems falls as less time is left
        costButton.Object.SetActive(true);
        costButton.FillCheckTimeHcCostButton(DoHurryUp, StringTables.Get(TextTables.Common, HURRY_UP_KEY_LOCATION), end);

        adWatchButton.Object.SetActive(GameData.AdsState.hasRewardedAdAvailable);
        adWatchButton.FillAdButton(OnAdFullyWatched);

        allContentTransition.Show();
        UpdateAdText();
    }

    /// <summary>Offers to buy the missing materials with gems.</summary>
    void OfferMissingCosts()
    {
        var label = StringTables.Get(TextTables.Common, COMPLETE_NOW_KEY_LOCATION);
        costButton.Object.SetActive(true);
        costButton.FillCheckCostButton(DoCompleteBuildingWithHc, label, Currencies.CreateCost(CurrencyType.HC, missingPrice));
        allContentTransition.Show();
    }

    /// <summary>Returns the price in gems for all materials that the player still lacks.</summary>
    static int GetMissingPrice(BuildingView building) =>
        GameData.Wallet.GetMissingMaterialsAndScPrice(GameData.EconomySettings, building.GetFinalCosts(), GameData.PlayerStatus.level);

    /// <summary>Forgets the shown building, and hides the parts that only some buildings show.</summary>
    void ResetPage()
    {
        buildBuildingView = null;
        completeHurry = false;
        shownAdMinutes = double.NaN;

        Array.ForEach(costBuildingViews, static row => row.ResetCostView());
        timerToEndBuild.StopTimer();
        timerToEndBuild.Object.SetActive(false);
        costButton.Object.SetActive(false);
        adWatchButton.Object.SetActive(false);
    }

    protected override void OnStep()
    {
        if (buildPage.isPageEnabled && !completeHurry && adWatchButton.Object.IsActiveSelf)
            UpdateAdText();
    }

    /// <summary>Shows how much time an ad saves: a part of the total time or, near the end, all of the remaining time.</summary>
    void UpdateAdText()
    {
        if (buildBuildingView.NullIfDestroyed()?.GetEndDateTime() is not { } end)
            return;

        var remainingTime = end - GameTimeController.GetServerCurrentTime();
        var savedTime = GameData.EconomySettings.GetConstructionTimeSavedByAd(remainingTime, buildBuildingView!.GetSecondsToBuild());
        completeHurry = savedTime == remainingTime;

        // this method is called in each frame, so the text is only set if it changes
        var minutes = savedTime.TotalMinutes;
        if (minutes == shownAdMinutes)
            return;

        shownAdMinutes = minutes;
        adWatchButton.SetHurryTextFromMinutes((float)minutes, end);
    }

    public void DoHurryUp() => Send(new TriggerHurryUpBuildBuilding(watchedAd: false));

    void OnAdFullyWatched(OnShowAdEnd _) => DoAdHurryUP();

    public void DoAdHurryUP() => Send(new TriggerHurryUpBuildBuilding(watchedAd: true));

    public void DoCompleteBuilding()
    {
        if (GameData.City.SelectedBuilding is { } building && GameData.Wallet.CheckCosts(building.GetFinalCosts()))
            Send(new TriggerCompleteBuilding(building, boughtHc: false));
    }

    public void DoCompleteBuildingWithHc()
    {
        if (GameData.City.SelectedBuilding is { } building)
            Send(new TriggerCompleteBuilding(building, boughtHc: true));
    }

    public void Close()
    {
        Send(new TriggerChangePage(CityPages.Main));
        HelperCity.ReturnCameraToCity();
    }

    public virtual void Exit()
    {
        ResetPage();
        allContentTransition.Hide();
        GameData.City.DeselectBuilding();
    }
}
