namespace Vantor;

/// <summary>Handles taps on the building, which have a different effect in each of its states.</summary>
public partial class BuildingView
{
    /// <summary>How many seconds the camera takes to move to the building when the player enters it directly, without opening its menu.</summary>
    const float EnterSeconds = 0.5f;

    /// <summary>Returns the name of the page that opens when the player enters the building.</summary>
    public string GetBuildingPage() => HelperCity.GetPageBuilding(settingsBuilding!, Database);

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

        GameData.City.SetSelectedBuilding(this, true);
        GameData.SelectedBuilding.SetSelectedSaveBuilding(buildingSaveData);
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
                GameData.City.ResetSelectedBuilding(this, editCityStatus: true);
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

        GameData.City.SetSelectedBuilding(this, true);
        GameData.SelectedBuilding.SetSelectedSaveBuilding(buildingSaveData);
        StartEntering();
    }

    void StartEntering() => HelperCity.EnterBuilding(GameData.City, GameData.CityAnimation, EnterSeconds);

    public void DoTapFeedback() => clickBuildingFeedback?.PlayFeedbacks();

    public void StartEditModelFeedback() => startEditModelFeedbacks?.PlayFeedbacks();

    public void StopEditModelFeedback() => startEditModelFeedbacks?.StopFeedbacks();

    protected virtual void DoVisitAction() => Send(new TriggerVisitBuilding(this));

    protected virtual void DoBrokenAction() => FocusAndOpenPage(CityPages.BuildingRepair);

    protected virtual void DoBuildingAction() => FocusAndOpenPage(CityPages.ConstructionTimer);

    protected virtual void DoMaintenanceAction() => DoNormalAction();

    /// <summary>Moves the camera to the building and then opens a page about it, unless the player has opened another page meanwhile.</summary>
    void FocusAndOpenPage(string page)
    {
        var isTapped = CityPages.IsCityMainPageOpen;
        FocusCityCamera(() =>
        {
            var isSelected = !IsDestroyed && GameData.City.SelectedBuilding == this;
            if (isSelected && (!isTapped || CityPages.IsCityMainPageOpen))
            {
                CityPages.OpenPage(page);
                return;
            }

            if (isSelected)
                GameData.City.ResetSelectedBuilding(this, editCityStatus: true);
            Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));
        }, zoomEffect: true);
    }

    protected virtual void DoNormalAction()
    {
        // a tap collects the income first, unless the player should enter the building directly
        if (CanCollect() && !GameData.City.enterBuildingDirectly)
            DoCollect();
        else if (GetEndDateTime() is null || buildingSaveData?.GetSecondsTimeToEnd() > 0)
            OpenRadialMenu();
        else
            CompleteUpgrade();
    }

    void CompleteUpgrade()
    {
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(buildingSaveData);
        GameData.SelectedBuilding.ResetSelectedSaveBuilding();
        HelperCore.ShowSecondaryCamera(modelComponent?.buildingCamera, screenPosition: new(0.5f),
            secondsUntilArrival: 0.1f, onArrived: HelperCity.TriggerCompleteUpgrade);
    }

    /// <summary>
    /// Opens the building's menu. During a tutorial, or if <see cref="CityReferencesData.enterBuildingDirectly"/> is set, enters the building instead.
    /// </summary>
    void OpenRadialMenu()
    {
        var entersDirectly = GameData.City.enterBuildingDirectly || HelperCore.HasTutorial();
        GameData.City.ResetEnterBuildingDirectly();
        if (!entersDirectly)
            CityPages.OpenPage(CityPages.BuildingRadialMenu);
        else if (HelperCity.IsBuildingEnterable(GetBuildingType()) && IsFeatureBuilding())
            StartEntering();
        else
        {
            GameData.City.ResetSelectedBuilding(this, editCityStatus: true);
            HelperCity.GoToCityPage();
        }
    }
}
