namespace Vantor;

/// <summary>What a tap does follows from the state of the building.</summary>
public partial class BuildingView
{
    /// <summary>Seconds of the way into a building that is entered at once.</summary>
    const float TimeToEnter = 0.5f;

    static SelectedSaveBuildingData Selected => Containers.Get<RuntimeSelectedSaveBuildingScriptable>().Data;

    /// <summary>The page inside.</summary>
    public string GetBuildingPage() => HelperCity.GetPageBuilding(settingsBuilding!, Database);

    public virtual void OnTapBuilding()
    {
        // who was sent inside doesn't wait at the door for his coins
        if (doingPreCollect && !City.enterBuildingDirectly)
            return;
        if (Player.isVisitingCity)
        {
            DoVisitAction();
            return;
        }
        City.SetSelectedBuilding(this, true);
        Selected.SetSelectedSaveBuilding(buildingSaveData);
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
                City.ResetSelectedBuilding(this, editCityStatus: true);
                break;
        }
        DoTapFeedback();
    }

    /// <summary>Leads straight inside, also past coins that wait at the door.</summary>
    public virtual void EnterAtOnce()
    {
        if (Player.isVisitingCity)
        {
            DoVisitAction();
            return;
        }
        City.SetSelectedBuilding(this, true);
        Selected.SetSelectedSaveBuilding(buildingSaveData);
        Enter();
    }

    void Enter() => HelperCity.EnterBuilding(City, Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data, TimeToEnter);

    public void DoTapFeedback() => clickBuildingFeedback?.PlayFeedbacks();

    public void StartEditModelFeedback() => startEditModelFeedbacks?.PlayFeedbacks();

    public void StopEditModelFeedback() => startEditModelFeedbacks?.StopFeedbacks();

    protected virtual void DoVisitAction() => Send(new TriggerVisitBuilding(this));

    protected virtual void DoBrokenAction() => FocusAndOpen(CityPages.Repair);

    protected virtual void DoBuildingAction() => FocusAndOpen(CityPages.BuildTimer);

    protected virtual void DoMaintenanceAction() => DoNormalAction();

    /// <summary>Whoever has gone elsewhere before the camera is there, or has opened something else, stays with that.</summary>
    void FocusAndOpen(string page)
    {
        var isTapped = CityPages.IsTownOpen;
        FocusCityCamera(() =>
        {
            var isSelected = !IsDestroyed && City.SelectedBuilding == this;
            if (isSelected && (!isTapped || CityPages.IsTownOpen))
            {
                CityPages.Open(page);
                return;
            }
            if (isSelected)
                City.ResetSelectedBuilding(this, editCityStatus: true);
            Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));
        }, zoomEffect: true);
    }

    protected virtual void DoNormalAction()
    {
        // who was sent inside finds his income on the way out
        if (CanCollect() && !City.enterBuildingDirectly)
            DoCollect();
        else if (GetEndDateTime() is null || buildingSaveData?.GetSecondsTimeToEnd() > 0)
            OpenRadialMenu();
        else
            CompleteUpgrade();
    }

    void CompleteUpgrade()
    {
        Upgrading.SetSelectedSaveBuilding(buildingSaveData);
        Selected.ResetSelectedSaveBuilding();
        Send(new TriggerChangeSecondaryVirtualCamera(modelComponent?.buildingCamera, HelperCity.TriggerCompleteUpgrade, 0.1f, new(0.5f)));
    }

    /// <summary>A guided player goes straight in, and so does one who was sent there, if there are rooms. Where nobody can enter, nothing stays selected.</summary>
    void OpenRadialMenu()
    {
        var entersDirectly = City.enterBuildingDirectly || HelperCore.HasTutorial();
        City.ResetEnterBuildingDirectly();
        if (!entersDirectly)
            CityPages.Open(CityPages.RadialMenu);
        else if (HelperCity.IsBuildingEnterable(GetBuildingType()) && IsFeatureBuilding())
            Enter();
        else
        {
            City.ResetSelectedBuilding(this, editCityStatus: true);
            HelperCity.GoToCityPage();
        }
    }
}
