namespace Vantor;

/// <summary>
/// Applies the server's answers when a building has changed: updates the save data, shows the changed model and then returns the player to the city.
/// </summary>
public partial class BuildingView
{
    /// <summary>The usual length of the effects after a change, in seconds.</summary>
    public float defaultTimeWaitEndFeedback = 0.3f;

    /// <summary>The usual length of the pause after these effects, in seconds.</summary>
    public float defaultTimeWaitAfterEndFeedback = 0.3f;

    /// <summary>How many seconds the player sees a placed, repaired, completed or upgraded building before the view returns to the city.</summary>
    public float timeWaitAfterPlacing = 1, timeWaitAfteRepair = 1.5f, timeWaitAfterBuild = 1.5f, timeWaitAfterUpgrade = 2.4f;

    /// <summary>Seconds for which the player can look at a changed building before a popup may open by itself. A tap ends this time.</summary>
    const float SecondsBeforePopups = 2;

    /// <summary>Seconds for which the player sees a finished building before the page about a new level.</summary>
    const float SecondsBeforeNewLevel = 0.9f;

    /// <summary>Stores the building's new save data from the server, and the settings of its level.</summary>
    protected void ApplyServerData(BuildingSaveData record)
    {
        Database.LinkBuildingToSettings(record);
        StoreSaveData(record);
    }

    /// <summary>Stores the building's new save data from the server here and in the data of the player's city.</summary>
    void UpdateBuildingAndCityData(BuildingSaveData record)
    {
        ApplyServerData(record);
        GameData.PlayerCity.UpdateBuilding(record);
    }

    /// <summary>Whether the building is the one whose upgrade is being shown or carried out.</summary>
    bool IsUpgrading => GameData.UpgradingBuilding.buildingSaveData is { } upgraded && upgraded.playerBuildingId == GetPlayerBuildingId();

    /// <summary>Ends the effect that plays while the server processes a change, and plays the effect for the completed change.</summary>
    public void DoEndEditModelBuildingFeedback()
    {
        StopWaitingEffects();
        if (IsUpgrading)
            upgradeEditModelFeedbacks?.PlayFeedbacks();
        else
            endEndEditModelFeedbacks?.PlayFeedbacks();
    }

    void PlayCompletionEffects() => DoEndEditModelBuildingFeedback();

    /// <summary>Loads the model for the building's new state, lets the player look at it for the given time, and then returns to the city.</summary>
    void ShowChangedBuilding(float seconds) => ReloadModel(() =>
    {
        ShowOnLot();
        PlayCompletionEffects();
        if (GetBuildingStatus() == BuildingStatus.NORMAL)
            finishedFeedbacks?.PlayFeedbacks();

        // the page about a new level follows as soon as the rewards have arrived
        if (HasNewLevel)
            RunAfterEffects(ReturnToCityWithoutPopups, effectSeconds: SecondsBeforeNewLevel, pauseSeconds: 0);
        else
            RunAfterEffects(ReturnToCityWithoutPopups, effectSeconds: seconds);
    });

    /// <summary>True if the page about the player's new level hasn't opened yet.</summary>
    static bool HasNewLevel => GameData.Get<RuntimeTopHudScriptable>().Data.levelBeforePresentation is not null;

    /// <summary>Returns the player to the city. Popups wait for two seconds or until a tap, so that they don't hide the changed building.</summary>
    void ReturnToCityWithoutPopups()
    {
        // the page about a new level opens at once, because it would interrupt the player later
        if (HasNewLevel)
        {
            ReturnToCity();
            return;
        }

        var popupBlocker = World.GetSingleton<BuildingChangePopupBlocker>();
        popupBlocker.BlockEndSecondsSinceGameStart = World.Time.ScaledSeconds + SecondsBeforePopups;
        ReturnToCity();
        World.Routines.Start(WaitAndRun(SecondsBeforePopups, popupBlocker.EndBlock));
    }

    /// <summary>
    /// Runs an action after the effects of a change, and after a pause in which the player can look at the building. A tap ends each of these times.
    /// </summary>
    protected void RunAfterEffects(Action action, float? effectSeconds = null, float? pauseSeconds = null) =>
        DoWaitTimeFeedbackAndAfterEditModelBuilding(callbackEndFeedback: null, action, effectSeconds, pauseSeconds);

    /// <summary>Runs the first action after the first waiting time, and the second action after another waiting time. A tap ends each of them.</summary>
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

    /// <summary>Ends the close-up of a building, and restores the zoom that the player had chosen.</summary>
    public static void ReturnCameraToCity()
    {
        HelperCore.ReturnToMainCamera();
        Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));
    }

    public static void ReturnToMainMenu()
    {
        GameData.City.ClearSelection();
        Send(new TriggerChangePage(CityPages.Main));
    }

    /// <summary>True in the pawnshop's lesson, because the player's next taps are on the same building.</summary>
    static bool StaysNearBuilding =>
        GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController?.currentStagePlaying.tutorialStageType == TutorialStageType.Pawnshop;

    /// <summary>
    /// Ends an animated sequence in the city. Returns the player to the city's page, unless the player has entered a building's room meanwhile.
    /// </summary>
    public static void ReturnToCity()
    {
        if (HelperCity.IsPlayerInCity)
        {
            // zoom out, and open the city's page
            if (StaysNearBuilding)
                HelperCore.ReturnToMainCamera();
            else
                ReturnCameraToCity();
            ReturnToMainMenu();
        }

        GameData.CityAnimation.AllowTaps();
    }

    /// <summary>Applies the server's answer after the player has placed a building on a lot.</summary>
    public virtual void SetResponseCreateBuilding(BuildingSaveData buildingData)
    {
        ApplyServerData(buildingData);
        GameData.PlayerCity.AddNewBuildingSaveData(buildingData);
        AddBuildingToReferences();
        ShowChangedBuilding(timeWaitAfterPlacing);
        UpdateSign();
    }

    /// <summary>Makes the icons of the next rewards appear in front of this building. From there, they fly to the player's balances.</summary>
    /// <param name="scale">How much larger than usual the rewards appear.</param>
    /// <param name="delaySeconds">How long the rewards wait before they appear.</param>
    public void LetNextRewardsAppearHere(float scale = 1, float delaySeconds = 0)
    {
        // everything on an upright screen is smaller, except for a building in close-up
        const float minScaleOnUprightScreen = 2;
        if (World.Ui.IsScreenTall)
            scale = MathF.Max(scale, minScaleOnUprightScreen);

        // above a low building, because the rewards would cover it completely
        const float minHeight = 4;
        var height = MathF.Max(minHeight, (modelComponent?.height ?? 0) / 2);
        var startPosition = Object.Position + new Vector3(0, height, 0);
        var currentPopup = GameData.Pages.GetCurrentPopup();
        Send(new TriggerRewardStartPosition(startPosition, delaySeconds, scale, HasOtherPopupOpened));

        // the rewards are invisible while another popup is open, because they would hide its buttons
        bool HasOtherPopupOpened() => GameData.Pages.HasPopupOpen && GameData.Pages.GetCurrentPopup() != currentPopup;
    }

    /// <summary>Lets the next rewards appear in front of this building when the dust around its new model has cleared away.</summary>
    public void LetNextRewardsAppearAfterDust() => LetNextRewardsAppearHere(delaySeconds: 1.7f);

    /// <summary>Shows the finished building after the player has completed its construction, and then its rewards.</summary>
    public virtual void SetResponseCompleteBuilding(ResponsePostCompleteBuilding response)
    {
        LetNextRewardsAppearAfterDust();
        var record = response.buildingData!;
        UpdateBuildingAndCityData(record);
        ShowChangedBuilding(timeWaitAfterBuild);
        Send(new OnCompleteBuilding(record, response.boughtHC, response.boughtHcValue, response.secondsToBuild));
    }

    /// <summary>Shows the building's new state after the player has paid for its repair.</summary>
    public void SetResponseRepairBuilding(BuildingSaveData record)
    {
        LetNextRewardsAppearAfterDust();
        UpdateBuildingAndCityData(record);
        ShowChangedBuilding(timeWaitAfteRepair);
        UpdateSign();
        Send(new OnRepairBuilding(record, boughtHC: false, boughtHcValue: 0, totalSecondsToBuild: 0));
    }

    /// <summary>Applies the new end of a construction or upgrade that the player has made shorter.</summary>
    public virtual void SetResponseHurryUpBuilding(ResponsePostHurryUpBuilding response)
    {
        GameData.PlayerCity.GetBuildingSaveData(response.playerBuildingId)?.SetResponseHurryUpBuilding(response, GameData.PlayerCity);
        UpdateSign();
        UpdateScaffold(isAnimated: true);
    }

    /// <summary>Applies the server's answer after a change within the building's level. If an upgrade has started, the building gets a scaffold.</summary>
    public void SetResponseUpgradeBuilding(BuildingSaveData record)
    {
        ApplyServerData(record);
        UpdateScaffold(isAnimated: true);
        UpdateSign();
    }

    /// <summary>Applies the server's answer when an upgrade is completed: removes the scaffold and shows the building's new level.</summary>
    public void SetResponseCompleteUpgradeBuilding(BuildingSaveData record)
    {
        // hide the current page, so that the player sees the building
        const string noPage = "";
        Send(new TriggerChangePage(noPage));

        // leaving the building's page must not complete the upgrade again
        GameData.UpgradingBuilding.ResetForceUpgrade();
        ApplyServerData(record);
        ReloadModel(onLoaded: ShowCompletedUpgrade);
        UpdateSign();
    }

    /// <summary>Plays the animation of a completed upgrade, then shows its rewards and results. If the city is hidden, only adds the rewards.</summary>
    void ShowCompletedUpgrade()
    {
        var isCityHidden = !Object.IsActiveInHierarchy;
        if (isCityHidden)
        {
            StopWaitingEffects();
            AllowActionsInCity();
            ShowRewards();
            return;
        }

        PlayCompletionEffects();
        modelComponent?.SetEndUpgradeBuilding().Forget();
        SetBuildingCamera();

        // first the rewards fly from the building to the balances, and then the popup with the results opens
        const float secondsUntilRewards = 1.1f;
        var secondsAfterRewards = defaultTimeWaitEndFeedback + timeWaitAfterUpgrade - secondsUntilRewards;
        DoWaitTimeFeedbackAndAfterEditModelBuilding(
            callbackEndFeedback: ShowRewardsAtBuilding, callbackAfterEditModel: ShowUpgradeResults,
            timeWaitEndFeedback: secondsUntilRewards, timeAfterEditModel: secondsAfterRewards);
    }

    void ShowRewardsAtBuilding()
    {
        LetNextRewardsAppearHere();
        ShowRewards();
    }

    /// <summary>Lets the player do anything in the city again. Called when the animation of an upgrade has ended.</summary>
    static void AllowActionsInCity()
    {
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        GameData.CityAnimation.AllowTaps();
    }

    /// <summary>Adds the upgrade's rewards to the balances on the screen.</summary>
    static void ShowRewards() => HelperCore.ApplyDelayedUpdates();

    /// <summary>Opens the popup with the results of the upgrade. If that isn't possible, returns the player to the city.</summary>
    void ShowUpgradeResults()
    {
        var isCityHidden = !Object.IsActiveInHierarchy;
        var canOpenPopup = !isCityHidden && IsUpgrading && ScenePages.HasPage(CityPages.UpgradeCompleted);
        if (canOpenPopup)
        {
            AllowActionsInCity();
            OpenEndUpgradePopup();
        }
        else
            ReturnToCity();
    }

    public void OpenEndUpgradePopup() => Send(new TriggerOpenPopup(CityPages.UpgradeCompleted));

    /// <summary>Ends the building's maintenance after the player has repaired it, and then returns the player to the city.</summary>
    public void SetResponseRepairBuildingMaintenance()
    {
        LetNextRewardsAppearHere();
        EndMaintenance();
        PlayCompletionEffects();
        RunAfterEffects(static () =>
        {
            ReturnToCity();
            GameData.SelectedBuilding.Clear();
        });
    }

    /// <summary>Ends the building's maintenance without a repair by the player.</summary>
    public void ForceRepairBuildingMaintenance()
    {
        EndMaintenance();
        PlayCompletionEffects();
    }

    void EndMaintenance()
    {
        var previousStatus = GetBuildingStatus();
        SetBuildingStatus(BuildingStatus.NORMAL);
        SetMaintenanceBuilding(callbackEndLoadModel: null, previousStatus);
        PlayBounce();
    }

    public void PlayBounce() => bounceFeedbacks?.PlayFeedbacks();

    /// <summary>Updates the model and the sign. Call this after the building's maintenance has started or ended.</summary>
    public void SetMaintenanceBuilding(Action<BuildingView>? callbackEndLoadModel, BuildingStatus lastBuildingStatus)
    {
        CheckChangeState(callbackEndLoadModel, lastBuildingStatus);
        UpdateSign();
    }

    /// <summary>Plays the effects for a building that the player puts away, and then removes it from the city.</summary>
    /// <param name="endFeedback">Runs when the effects have ended.</param>
    /// <param name="afterFeedback">Runs after another short time, just before the building is removed.</param>
    public IEnumerator EndDestroyBuildingFeedback(Action? endFeedback, Action? afterFeedback)
    {
        // the window with the question still covers the building
        const float secondsUntilWindowIsClosed = 0.35f;
        yield return new WaitSeconds(secondsUntilWindowIsClosed);
        yield return HideInDust();
        RemoveModel();
        PlayCompletionEffects();
        if (GameData.City.GetLotView(GetLotId()) is { } lot)
        {
            BuildingFeedbackFactory.ShowPackedBuilding(lot.Object);
            lot.UpdateUnlockedPinLater(BuildingFeedbackFactory.PackedBuildingSeconds);
        }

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

        // the game asks another object of this class, so the time must come from the singleton
        public bool IsActive => World.Current.GetSingleton<BuildingChangePopupBlocker>().BlockEndSecondsSinceGameStart > World.Current.Time.ScaledSeconds;

        public void EndBlock() => BlockEndSecondsSinceGameStart = double.MinValue;
    }
}
