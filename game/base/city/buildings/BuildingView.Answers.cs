namespace Vantor;

/// <summary>
/// Applies the server's answers when a building has changed: updates the save data, shows the changed model and then returns the player to the city.
/// </summary>
public partial class BuildingView
{
    public float defaultTimeWaitEndFeedback = 0.3f;
    public float defaultTimeWaitAfterEndFeedback = 0.3f;
    public float timeWaitAfteRepair = 1.5f;
    public float timeWaitAfterBuild = 1.5f;
    public float timeWaitAfterUpgrade = 4;

    /// <summary>Seconds for which the player can look at a changed building before a popup may open by itself. A tap ends this time.</summary>
    const float SecondsBeforePopups = 2;

    static void EndCityFeedback() => GameData.CityAnimation.SetDoingFeedback(false);

    /// <summary>Stores the building's new save data from the server, and the settings of its level.</summary>
    protected void ApplyServerData(BuildingSaveData record)
    {
        Database.LinkBuildingToSettings(record);
        StoreSaveData(record);
    }

    bool IsUpgrading => GameData.UpgradingBuilding.buildingSaveData is { } upgraded && upgraded.playerBuildingId == GetPlayerBuildingId();

    public void DoEndEditModelBuildingFeedback()
    {
        StopEditModelFeedback();
        (IsUpgrading ? upgradeEditModelFeedbacks : endEndEditModelFeedbacks)?.PlayFeedbacks();
    }

    /// <summary>Loads the model for the building's new state, lets the player look at it for the given time, and then returns to the city.</summary>
    void ShowChangedBuilding(float seconds) => CheckChangeState(_ =>
    {
        DoEndEditModelBuildingFeedback();
        DoWaitTimeFeedbackAndAfterEditModelBuilding(null, () =>
        {
            World.GetSingleton<BuildingChangePopupBlocker>().BlockEndSecondsSinceGameStart = World.Time.ScaledSeconds + SecondsBeforePopups;
            ReturnToCity();
            World.Routines.Start(WaitAndRun(SecondsBeforePopups,
                () => World.GetSingleton<BuildingChangePopupBlocker>().BlockEndSecondsSinceGameStart = double.MinValue));
        }, seconds);
    }, BuildingStatus.NONE);

    public void DoWaitTimeFeedbackAndAfterEditModelBuilding(Action? callbackEndFeedback, Action? callbackAfterEditModel,
        float? timeWaitEndFeedback = null, float? timeAfterEditModel = null) =>
        DoWaitTimeFeedbackEditModelBuilding(() =>
        {
            callbackEndFeedback?.Invoke();
            DoWaitTimeAfterEditModelBuildings(callbackAfterEditModel, timeAfterEditModel);
        }, timeWaitEndFeedback);

    public void DoWaitTimeFeedbackEditModelBuilding(Action? callbackEndFeedback, float? timeWaitEndFeedback = null) =>
        World.Routines.Start(WaitAndRun(timeWaitEndFeedback ?? defaultTimeWaitEndFeedback, callbackEndFeedback));

    public void DoWaitTimeAfterEditModelBuildings(Action? callbackAfterEditModel, float? timeAfterEditModel = null) =>
        World.Routines.Start(WaitAndRun(timeAfterEditModel ?? defaultTimeWaitAfterEndFeedback, callbackAfterEditModel));

    /// <summary>
    /// Waits for the given time or until a tap, and then runs the action. Start this routine with World.Routines, because the building's own routines stop when
    /// the city is hidden.
    /// </summary>
    IEnumerator WaitAndRun(float seconds, Action? action)
    {
        yield return new WaitForSecondsOrTap(seconds);
        if (!IsDestroyed)
            action?.Invoke();
    }

    public static void ReturnCameraToCity()
    {
        HelperCore.ReturnToMainCamera();
        Send(new TriggerCameraFocusZoom(CityCameraEventFactory.CloseZoomDistance, returnOriginalZoom: true));
    }

    public static void ReturnToMainMenu()
    {
        GameData.City.ClearSelection();
        Send(new TriggerChangePage(CityPages.Main));
    }

    /// <summary>Returns the player to the city's page, unless the player has entered a building's room meanwhile.</summary>
    public static void ReturnToCity()
    {
        if (HelperCity.IsOnCityBuilding())
        {
            ReturnCameraToCity();
            ReturnToMainMenu();
        }

        EndCityFeedback();
    }

    /// <summary>Applies the server's answer after the player has placed a building on a lot.</summary>
    public virtual void SetResponseCreateBuilding(BuildingSaveData buildingData)
    {
        ApplyServerData(buildingData);
        GameData.PlayerCity.AddNewBuildingSaveData(buildingData);
        AddBuildingToReferences();
        ShowChangedBuilding(defaultTimeWaitEndFeedback);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>Sets this building as the place where the icons of the next rewards appear.</summary>
    void SetRewardOrigin() => Send(new TriggerRewardStartPosition(Object.Position + new Vector3(0, modelComponent?.height ?? 0, 0)));

    public virtual void SetResponseCompleteBuilding(ResponsePostCompleteBuilding response)
    {
        SetRewardOrigin();
        var record = response.buildingData!;
        ApplyServerData(record);
        GameData.PlayerCity.UpdateBuilding(record);
        ShowChangedBuilding(timeWaitAfterBuild);
        Send(new OnCompleteBuilding(record, response.boughtHC, response.boughtHcValue, response.secondsToBuild));
    }

    public void SetResponseRepairBuilding(BuildingSaveData record)
    {
        SetRewardOrigin();
        ApplyServerData(record);
        GameData.PlayerCity.UpdateBuilding(record);
        ShowChangedBuilding(timeWaitAfteRepair);
        uIBuildingView?.ForceSetState();
        Send(new OnRepairBuilding(record, false, 0, 0));
    }

    public virtual void SetResponseHurryUpBuilding(ResponsePostHurryUpBuilding response)
    {
        GameData.PlayerCity.GetBuildingSaveData(response.playerBuildingId)?.SetResponseHurryUpBuilding(response, GameData.PlayerCity);
        uIBuildingView?.ShowUIView(true);
        SetUpgradingAssets(true);
    }

    public void SetResponseUpgradeBuilding(BuildingSaveData record)
    {
        ApplyServerData(record);
        SetUpgradingAssets(true);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>Applies the server's answer when an upgrade is completed: removes the scaffold and shows the building's new level.</summary>
    public void SetResponseCompleteUpgradeBuilding(BuildingSaveData record)
    {
        Send(new TriggerChangePage(""));
        // the upgrade is complete, so leaving the building's page must not complete it again
        GameData.UpgradingBuilding.ResetForceUpgrade();
        ApplyServerData(record);
        CheckChangeState(_ =>
        {
            if (!Object.IsActiveInHierarchy)
            {
                StopEditModelFeedback();
                GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
                EndCityFeedback();
                ShowRewards();
                return;
            }

            DoEndEditModelBuildingFeedback();
            modelComponent?.SetEndUpgradeBuilding().Forget();
            SetBuildingCamera();
            DoWaitTimeFeedbackAndAfterEditModelBuilding(null, ShowUpgradeResults, timeAfterEditModel: timeWaitAfterUpgrade);
        }, BuildingStatus.NONE);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>Adds the upgrade's rewards to the balances on the screen. Call this if no popup presents the rewards.</summary>
    static void ShowRewards() => Send(new TriggerCheckAndUpdate());

    /// <summary>Opens the popup with the results of the upgrade. If that isn't possible, returns the player to the city.</summary>
    void ShowUpgradeResults()
    {
        if (!Object.IsActiveInHierarchy || !IsUpgrading || !ScenePages.HasPage(CityPages.UpgradeCompleted))
        {
            ReturnToCity();
            ShowRewards();
            return;
        }

        GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        EndCityFeedback();
        OpenEndUpgradePopup();
    }

    public void OpenEndUpgradePopup() => Send(new TriggerOpenPopup(CityPages.UpgradeCompleted));

    public void SetResponseRepairBuildingMaintenance()
    {
        EndMaintenance();
        DoEndEditModelBuildingFeedback();
        DoWaitTimeFeedbackAndAfterEditModelBuilding(null, static () =>
        {
            ReturnToCity();
            GameData.SelectedBuilding.ResetSelectedSaveBuilding();
        });
    }

    /// <summary>Ends the building's maintenance without a repair by the player.</summary>
    public void ForceRepairBuildingMaintenance()
    {
        EndMaintenance();
        DoEndEditModelBuildingFeedback();
    }

    void EndMaintenance()
    {
        var previousStatus = GetBuildingStatus();
        SetBuildingStatus(BuildingStatus.NORMAL);
        SetMaintenanceBuilding(null, previousStatus);
    }

    /// <summary>Updates the model and the sign. Call this after the building's maintenance has started or ended.</summary>
    public void SetMaintenanceBuilding(Action<BuildingView>? callbackEndLoadModel, BuildingStatus lastBuildingStatus)
    {
        CheckChangeState(callbackEndLoadModel, lastBuildingStatus);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>Plays the effects for a building that the player puts away, and then removes it from the city.</summary>
    public IEnumerator EndDestroyBuildingFeedback(Action? endFeedback, Action? afterFeedback)
    {
        ResetAdressableModel();
        DoEndEditModelBuildingFeedback();
        yield return new WaitSeconds(defaultTimeWaitEndFeedback);
        endFeedback?.Invoke();
        yield return new WaitSeconds(defaultTimeWaitAfterEndFeedback);
        if (IsDestroyed)
            yield break;
        afterFeedback?.Invoke();
        DestroyBuilding();
    }

    /// <summary>Prevents popups from opening by themselves while the player looks at a changed building.</summary>
    sealed class BuildingChangePopupBlocker : IPopupBlocker
    {
        public double BlockEndSecondsSinceGameStart = double.MinValue;

        public bool IsActive => World.Current.GetSingleton<BuildingChangePopupBlocker>().BlockEndSecondsSinceGameStart > World.Current.Time.ScaledSeconds;
    }
}
