namespace Vantor;

/// <summary>What the server answers to a change shows itself: the record is taken over, the model changes, and after a look at it the city comes back.</summary>
public partial class BuildingView
{
    public float defaultTimeWaitEndFeedback = 0.3f;
    public float defaultTimeWaitAfterEndFeedback = 0.3f;
    public float timeWaitAfteRepair = 1.5f;
    public float timeWaitAfterBuild = 1.5f;
    public float timeWaitAfterUpgrade = 4;

    /// <summary>So long what is new stands in its town before a window may open, unless the player taps.</summary>
    const float TimeToSee = 2;

    /// <summary>The player sees what he has built.</summary>
    sealed class FirstLook : IQueuePause
    {
        public double Until = double.MinValue;

        public bool IsOn => World.Current.Slot<FirstLook>().Until > World.Current.Time.Now;
    }

    static UpgradingBuildingData Upgrading => Containers.Get<RuntimeUpgradingBuildingScriptable>().Data;

    static void EndCityFeedback() => Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data.SetDoingFeedback(false);

    /// <summary>Takes over a record of the server with the settings of its level.</summary>
    protected void BindAnswer(BuildingSaveData record)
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

    /// <summary>Loads the changed model and, when it stands, lets the player see it for a while.</summary>
    void ShowChange(float seconds) => CheckChangeState(_ =>
    {
        DoEndEditModelBuildingFeedback();
        DoWaitTimeFeedbackAndAfterEditModelBuilding(null, () =>
        {
            World.Slot<FirstLook>().Until = World.Time.Now + TimeToSee;
            ReturnToCity();
            World.Routines.Start(WaitFor(TimeToSee, () => World.Slot<FirstLook>().Until = double.MinValue));
        }, seconds);
    }, BuildingStatus.NONE);

    public void DoWaitTimeFeedbackAndAfterEditModelBuilding(Action? callbackEndFeedback, Action? callbackAfterEditModel, float? timeWaitEndFeedback = null, float? timeAfterEditModel = null) =>
        DoWaitTimeFeedbackEditModelBuilding(() =>
        {
            callbackEndFeedback?.Invoke();
            DoWaitTimeAfterEditModelBuildings(callbackAfterEditModel, timeAfterEditModel);
        }, timeWaitEndFeedback);

    public void DoWaitTimeFeedbackEditModelBuilding(Action? callbackEndFeedback, float? timeWaitEndFeedback = null) =>
        World.Routines.Start(WaitFor(timeWaitEndFeedback ?? defaultTimeWaitEndFeedback, callbackEndFeedback));

    public void DoWaitTimeAfterEditModelBuildings(Action? callbackAfterEditModel, float? timeAfterEditModel = null) =>
        World.Routines.Start(WaitFor(timeAfterEditModel ?? defaultTimeWaitAfterEndFeedback, callbackAfterEditModel));

    /// <summary>Goes on though a room opens over the city meanwhile: else nobody would give it back.</summary>
    IEnumerator WaitFor(float seconds, Action? then)
    {
        yield return new WaitOrTap(seconds);
        if (!IsDestroyed)
            then?.Invoke();
    }

    public static void ReturnCameraToCity()
    {
        Send(new TriggerChangeSecondaryVirtualCamera());
        Send(new TriggerCameraFocusZoom(CityCamera.CloseZoom, returnOriginalZoom: true));
    }

    public static void ReturnToMainMenu()
    {
        City.ResetSelection();
        Send(new TriggerChangePage(CityPages.Main));
    }

    /// <summary>Whoever has entered a room meanwhile stays there.</summary>
    public static void ReturnToCity()
    {
        if (HelperCity.IsOnCityBuilding())
        {
            ReturnCameraToCity();
            ReturnToMainMenu();
        }
        EndCityFeedback();
    }

    /// <summary>A new building, or one from the archive, has its place in the city.</summary>
    public virtual void SetResponseCreateBuilding(BuildingSaveData buildingData)
    {
        BindAnswer(buildingData);
        Player.currentCity.AddNewBuildingSaveData(buildingData);
        AddBuildingToReferences();
        ShowChange(defaultTimeWaitEndFeedback);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>What the answer brought rises from this building.</summary>
    void ShowAsSourceOfGains() => Send(new TriggerGainsFrom(Object.Position + new Vector3(0, modelComponent?.height ?? 0, 0)));

    public virtual void SetResponseCompleteBuilding(ResponsePostCompleteBuilding response)
    {
        ShowAsSourceOfGains();
        var record = response.buildingData!;
        BindAnswer(record);
        Player.currentCity.UpdateBuilding(record);
        ShowChange(timeWaitAfterBuild);
        Send(new OnCompleteBuilding(record, response.boughtHC, response.boughtHcValue, response.secondsToBuild));
    }

    public void SetResponseRepairBuilding(BuildingSaveData record)
    {
        ShowAsSourceOfGains();
        BindAnswer(record);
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
        BindAnswer(record);
        SetUpgradingAssets(true);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>The building has risen by a level: the scaffold falls, and the player sees what has become of it.</summary>
    public void SetResponseCompleteUpgradeBuilding(BuildingSaveData record)
    {
        Send(new TriggerChangePage(""));
        // the town waits for it no more, also if the player has gone elsewhere meanwhile
        Upgrading.ResetForceUpgrade();
        BindAnswer(record);
        CheckChangeState(_ =>
        {
            if (!Object.ActiveInHierarchy)
            {
                StopEditModelFeedback();
                City.SetCityBuildingStatus(CityBuildingStatus.FREE);
                EndCityFeedback();
                ShowGains();
                return;
            }
            DoEndEditModelBuildingFeedback();
            modelComponent?.SetEndUpgradeBuilding().Forget();
            SetBuildingCamera();
            DoWaitTimeFeedbackAndAfterEditModelBuilding(null, EndUpgrade, timeAfterEditModel: timeWaitAfterUpgrade);
        }, BuildingStatus.NONE);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>What the upgrade has brought counts now that no popup is to tell it.</summary>
    static void ShowGains() => Send(new TriggerCheckAndUpdate());

    /// <summary>The popup that tells what the upgrade has brought lies beside the building; whoever closes it returns the camera.</summary>
    void EndUpgrade()
    {
        if (!Object.ActiveInHierarchy || !IsUpgrading || !ScenePages.Has(CityPages.UpgradeCompleted))
        {
            ReturnToCity();
            ShowGains();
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
            Containers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.ResetSelectedSaveBuilding();
        });
    }

    /// <summary>The damage is gone without the player's help.</summary>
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

    /// <summary>Shows a change into or out of maintenance that the caller has made.</summary>
    public void SetMaintenanceBuilding(Action<BuildingView>? callbackEndLoadModel, BuildingStatus lastBuildingStatus)
    {
        CheckChangeState(callbackEndLoadModel, lastBuildingStatus);
        uIBuildingView?.ForceSetState();
    }

    /// <summary>The building leaves the city for the archive.</summary>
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
