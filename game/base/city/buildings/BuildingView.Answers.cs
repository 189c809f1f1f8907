namespace Vantor;

/// <summary>Applies the server's answers to changes: updates the save data and the model, shows the building for a moment and returns to the city.</summary>
public partial class BuildingView
{
    public float defaultTimeWaitEndFeedback = 0.3f;
    public float defaultTimeWaitAfterEndFeedback = 0.3f;
    public float timeWaitAfteRepair = 1.5f;
    public float timeWaitAfterBuild = 1.5f;
    public float timeWaitAfterUpgrade = 4;

    /// <summary>Seconds for which a changed building is shown before a popup may open by itself. A tap ends the wait.</summary>
    const float SecondsBeforePopups = 2;

    /// <summary>Holds back automatic popups while the player looks at a changed building.</summary>
    sealed class BuildingChangePause : IPageQueuePause
    {
        public double Until = double.MinValue;

        public bool IsActive => World.Current.GetSingleton<BuildingChangePause>().Until > World.Current.Time.Now;
    }

    static UpgradingBuildingData Upgrading => DataContainers.Get<RuntimeUpgradingBuildingScriptable>().Data;

    static void EndCityFeedback() => DataContainers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data.SetDoingFeedback(false);

    /// <summary>Applies save data from the server, with the settings of the building's level.</summary>
    protected void ApplyServerData(BuildingSaveData record)
    {
        Database.AdjustBuildingReference(record);
        Bind(record);
    }

    bool IsUpgrading => Upgrading.buildingSaveData is { } upgraded && upgraded.playerBuildingId == GetPlayerBuildingId();

    public void DoEndEditModelBuildingFeedback()
    {
        StopEditModelFeedback();
        (IsUpgrading ? upgradeEditModelFeedbacks : endEndEditModelFeedbacks)?.PlayFeedbacks();
    }

    /// <summary>Loads the changed model, shows it for the given seconds and returns to the city.</summary>
    void ShowChange(float seconds) => CheckChangeState(_ =>
    {
        DoEndEditModelBuildingFeedback();
        DoWaitTimeFeedbackAndAfterEditModelBuilding(null, () =>
        {
            World.GetSingleton<BuildingChangePause>().Until = World.Time.Now + SecondsBeforePopups;
            ReturnToCity();
            World.Routines.Start(WaitFor(SecondsBeforePopups, () => World.GetSingleton<BuildingChangePause>().Until = double.MinValue));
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
        World.Routines.Start(WaitFor(timeWaitEndFeedback ?? defaultTimeWaitEndFeedback, callbackEndFeedback));

    public void DoWaitTimeAfterEditModelBuildings(Action? callbackAfterEditModel, float? timeAfterEditModel = null) =>
        World.Routines.Start(WaitFor(timeAfterEditModel ?? defaultTimeWaitAfterEndFeedback, callbackAfterEditModel));

    /// <summary>
    /// Waits for the given seconds or until a tap, then runs the action. Must be started on the world, because a room can deactivate this building meanwhile.
    /// </summary>
    IEnumerator WaitFor(float seconds, Action? then)
    {
        yield return new WaitForSecondsOrTap(seconds);
        if (!IsDestroyed)
            then?.Invoke();
    }

    public static void ReturnCameraToCity()
    {
        Send(new TriggerChangeSecondaryVirtualCamera());
        Send(new TriggerCameraFocusZoom(CityCameraFocus.CloseZoom, returnOriginalZoom: true));
    }

    public static void ReturnToMainMenu()
    {
        City.ResetSelection();
        Send(new TriggerChangePage(CityPages.Main));
    }

    /// <summary>Returns to the city's page, unless the player has entered a room meanwhile.</summary>
    public static void ReturnToCity()
    {
        if (HelperCity.IsOnCityBuilding())
        {
            ReturnCameraToCity();
            ReturnToMainMenu();
        }
        EndCityFeedback();
    }

    /// <summary>Applies the answer after a building was placed, a new one or one from the archive.</summary>
    public virtual void SetResponseCreateBuilding(BuildingSaveData buildingData)
    {
        ApplyServerData(buildingData);
        Player.currentCity.AddNewBuildingSaveData(buildingData);
        AddBuildingToReferences();
        ShowChange(defaultTimeWaitEndFeedback);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>Makes the rewards in the server's answer rise from this building.</summary>
    void SetRewardOrigin() => Send(new TriggerRewardStartPosition(Object.Position + new Vector3(0, modelComponent?.height ?? 0, 0)));

    public virtual void SetResponseCompleteBuilding(ResponsePostCompleteBuilding response)
    {
        SetRewardOrigin();
        var record = response.buildingData!;
        ApplyServerData(record);
        Player.currentCity.UpdateBuilding(record);
        ShowChange(timeWaitAfterBuild);
        Send(new OnCompleteBuilding(record, response.boughtHC, response.boughtHcValue, response.secondsToBuild));
    }

    public void SetResponseRepairBuilding(BuildingSaveData record)
    {
        SetRewardOrigin();
        ApplyServerData(record);
        Player.currentCity.UpdateBuilding(record);
        ShowChange(timeWaitAfteRepair);
        uIBuildingView?.ForceSetState();
        Send(new OnRepairBuilding(record, false, 0, 0));
    }

    public virtual void SetResponseHurryUpBuilding(ResponsePostHurryUpBuilding response)
    {
        Player.currentCity.GetBuildingSaveData(response.playerBuildingId)?.SetResponseHurryUpBuilding(response, Player.currentCity);
        uIBuildingView?.ShowUIView(true);
        SetUpgradingAssets(true);
    }

    public void SetResponseUpgradeBuilding(BuildingSaveData record)
    {
        ApplyServerData(record);
        SetUpgradingAssets(true);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>Applies the answer after an upgrade was completed: removes the scaffold and shows the new level.</summary>
    public void SetResponseCompleteUpgradeBuilding(BuildingSaveData record)
    {
        Send(new TriggerChangePage(""));
        // the city no longer has to wait for the upgrade, even if the player has left it meanwhile
        Upgrading.ResetForceUpgrade();
        ApplyServerData(record);
        CheckChangeState(_ =>
        {
            if (!Object.ActiveInHierarchy)
            {
                StopEditModelFeedback();
                City.SetCityBuildingStatus(CityBuildingStatus.FREE);
                EndCityFeedback();
                ShowRewards();
                return;
            }
            DoEndEditModelBuildingFeedback();
            modelComponent?.SetEndUpgradeBuilding().Forget();
            SetBuildingCamera();
            DoWaitTimeFeedbackAndAfterEditModelBuilding(null, EndUpgrade, timeAfterEditModel: timeWaitAfterUpgrade);
        }, BuildingStatus.NONE);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>Applies and shows the rewards of the upgrade, which were held back until now. Only needed if no popup shows them.</summary>
    static void ShowRewards() => Send(new TriggerCheckAndUpdate());

    /// <summary>Opens the popup with the results of the upgrade. Closing it returns the camera to the city.</summary>
    void EndUpgrade()
    {
        if (!Object.ActiveInHierarchy || !IsUpgrading || !ScenePages.Has(CityPages.UpgradeCompleted))
        {
            ReturnToCity();
            ShowRewards();
            return;
        }
        City.SetCityBuildingStatus(CityBuildingStatus.FREE);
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
            DataContainers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.ResetSelectedSaveBuilding();
        });
    }

    /// <summary>Ends the maintenance without a repair by the player.</summary>
    public void ForceRepairBuildingMaintenance()
    {
        EndMaintenance();
        DoEndEditModelBuildingFeedback();
    }

    void EndMaintenance()
    {
        var before = GetBuildingStatus();
        SetBuildingStatus(BuildingStatus.NORMAL);
        SetMaintenanceBuilding(null, before);
    }

    /// <summary>Updates the model after the caller has started or ended the maintenance.</summary>
    public void SetMaintenanceBuilding(Action<BuildingView>? callbackEndLoadModel, BuildingStatus lastBuildingStatus)
    {
        CheckChangeState(callbackEndLoadModel, lastBuildingStatus);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>Plays the effects of archiving the building and then removes it from the city.</summary>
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
}
