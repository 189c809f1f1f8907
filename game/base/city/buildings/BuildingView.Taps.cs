namespace Vantor;

/// <summary>Handles taps on the building, which have a different effect in each of its states.</summary>
public partial class BuildingView
{
    /// <summary>Returns the name of the page that opens when the player enters the building.</summary>
    public string GetBuildingPage() => HelperCity.GetPageBuilding(settingsBuilding!, Database);

    /// <summary>Handles a tap on the building or on its sign.</summary>
    public virtual void OnTapBuilding()
    {
        // ignore further taps until the server has confirmed the collected income, except for a tap that should enter the building
        if (doingPreCollect && !GameData.City.enterBuildingDirectly)
            return;

        if (GameData.Player.isVisitingCity)
        {
            DoVisitAction();
            return;
        }

        SetupSelection();
        switch (GetBuildingStatus())
        {
            case BuildingStatus.BROKEN:
                DoBrokenAction();
                break;
            case BuildingStatus.BUILDING:
                DoBuildingAction();
                break;
            case BuildingStatus.NORMAL:
                DoNormalAction();
                break;
            case BuildingStatus.MAINTENANCE:
                DoMaintenanceAction();
                break;
            default:
                GameData.City.DeselectBuilding();
                break;
        }

        DoTapFeedback();
    }

    /// <summary>Lets the player enter the building without opening its menu or collecting its income.</summary>
    public virtual void EnterDirectly()
    {
        if (GameData.Player.isVisitingCity)
        {
            DoVisitAction();
            return;
        }

        SetupSelection();
        StartEntering();
    }

    /// <summary>Selects the building, so that menus and popups about a single building show this one.</summary>
    public void SetupSelection()
    {
        GameData.City.SelectBuilding(this);
        GameData.SelectedBuilding.SetSelectedSaveBuilding(buildingSaveData);
    }

    void StartEntering() => HelperCity.EnterBuilding(GameData.City, GameData.CityAnimation);

    public void DoTapFeedback() => clickBuildingFeedback?.PlayFeedbacks();

    /// <summary>Plays the effect that shows that the server is processing a change of the building.</summary>
    public void StartEditModelFeedback()
    {
        startEditModelFeedbacks?.PlayFeedbacks();
        isChangeShown = true;
    }

    public void StopWaitingEffects()
    {
        startEditModelFeedbacks?.StopFeedbacks();
        isChangeShown = false;
    }

    /// <summary>Called when the player taps the building in the city of another player.</summary>
    protected virtual void DoVisitAction() => Send(new TriggerVisitBuilding(this));

    /// <summary>Called when the player taps the broken building.</summary>
    protected virtual void DoBrokenAction() => FocusAndOpenPage(CityPages.BuildingRepair);

    /// <summary>Called when the player taps the building while it is being built or repaired.</summary>
    protected virtual void DoBuildingAction() => FocusAndOpenPage(CityPages.ConstructionTimer);

    /// <summary>Called when the player taps the building while it needs maintenance.</summary>
    protected virtual void DoMaintenanceAction() => DoNormalAction();

    /// <summary>Moves the camera to the building and then opens a page about it, unless the player has opened another page meanwhile.</summary>
    void FocusAndOpenPage(string page)
    {
        const float secondsUntilPage = 0.6f;
        var wasOnCityPage = CityPages.IsCityMainPageOpen;

        // the city's normal camera moves there, too, so that the building stays in view when the page has closed
        FocusCityCamera(hasPanelBeside: true);
        ShowCloseUp(BuildingMenuPartFactory.BuildingPositionNearPanel, secondsUntilPage, onArrived: () => OpenPageAfterFocus(page, wasOnCityPage));
    }

    /// <summary>Opens a page when the camera has arrived at the building.</summary>
    /// <param name="wasOnCityPage">Whether the city's page was open when the camera began to move.</param>
    void OpenPageAfterFocus(string page, bool wasOnCityPage)
    {
        var isSelected = !IsDestroyed && GameData.City.SelectedBuilding == this;
        var hasLeftCityPage = wasOnCityPage && !CityPages.IsCityMainPageOpen;
        if (isSelected && !hasLeftCityPage)
        {
            CityPages.OpenPage(page);
            return;
        }

        // the page stays closed, so the camera moves away from the building again
        if (isSelected)
        {
            GameData.City.DeselectBuilding();
            HelperCity.ReturnCameraToCity();
        }

        Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));
    }

    /// <summary>Called when the player taps the building and it is intact. Collects the income, completes a finished upgrade, or opens the menu.</summary>
    protected virtual void DoNormalAction()
    {
        var mustEnterDirectly = GameData.City.enterBuildingDirectly;
        var isUpgradeFinished = GetEndDateTime() is not null && buildingSaveData?.GetSecondsTimeToEnd() <= 0;
        if (CanCollect() && !mustEnterDirectly)
            DoCollect();
        else if (isUpgradeFinished)
            CompleteUpgrade();
        else
            OpenMenuOrEnter();
    }

    /// <summary>Shows the building in a close-up, and completes its finished upgrade there.</summary>
    void CompleteUpgrade()
    {
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(buildingSaveData);
        GameData.SelectedBuilding.Clear();
        ShowCloseUp(screenCentre, CentredCloseUpSeconds, onArrived: HelperCity.TriggerCompleteUpgrade);
    }

    /// <summary>
    /// Opens the building's menu. During a tutorial, or if <see cref="CityReferencesData.enterBuildingDirectly"/> is set, enters the building instead.
    /// </summary>
    void OpenMenuOrEnter()
    {
        var entersDirectly = GameData.City.enterBuildingDirectly || HelperCore.HasTutorial();
        GameData.City.ResetEnterBuildingDirectly();
        if (!entersDirectly)
        {
            CityPages.OpenPage(CityPages.BuildingRadialMenu);
            return;
        }

        var canEnter = HelperCity.IsBuildingEnterable(GetBuildingType()) && IsFeatureBuilding();
        if (canEnter)
        {
            StartEntering();
            return;
        }

        GameData.City.DeselectBuilding();
        HelperCity.GoToCityPage();
    }
}
