using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Plays the animations that run after the map opens, before the player can use it.</summary>
public partial class MapController
{
    const float EntryDelay = 0.75f;

    /// <summary>Number of upgraded pins that the camera visits one by one. Further pins are upgraded without an animation.</summary>
    const int MaxUpgradeAnimations = 3;

    static readonly PlayAudioData opened = new() { audioClip = AudioList.MAP_PIN_OPEN, audioType = AudioType.SFX };

    Routine? entry;
    bool isEntering, isSkipped;

    static RuntimeCityDoingFeedbackData Doing => DataContainers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data;

    /// <summary>Prepares the map when its camera becomes the active one.</summary>
    /// <param name="hasArrived">True when the player comes from another place. False when the map was open already, so that the camera flies instead of
    /// jumping.</param>
    public void OnStartMap(bool hasArrived = true)
    {
        if (isInitialized)
            Map.HideUnselectedPins(false);
        InitializePins();
        // pins that were new on the last visit are no longer marked as new
        if (hasArrived)
            Map.gameplayPins.ForEach(static pin => pin.gameplayPinSaveData.newNotification = false);
        RefreshPins();
        // the camera is placed before the clouds open
        SetInitialMapPosition(immediate: hasArrived);
        CreateTrailLine();
        EndEntry();
        isEntering = true;
        Doing.SetDoingFeedback(true);
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        entry = StartRoutine(Enter());
    }

    /// <summary>Updates the pins when the player's records change while the map is open, and plays the animation of pins that a new level unlocks.</summary>
    public void UpdateFromRecords()
    {
        if (isEntering || DataContainers.Get<RuntimePagesScriptable>().Data.HasPopupOpen)
            return;
        if (haveRecordsChanged)
        {
            InitializePins();
            RefreshPins();
        }
        // includes pins that were unlocked while the map was opening
        if (Map.pinsNeedingDoFeedback.Count > 0)
            OnStartMap(hasArrived: false);
    }

    /// <summary>Shows all new pins at once, then the upgraded pins one by one.</summary>
    IEnumerator Enter()
    {
        isSkipped = false;
        yield return new WaitSeconds(EntryDelay);
        if (Map.pinsNeedingDoFeedback.Exists(IsNew))
            yield return DoNewPinsEnableFeedback();
        for (var shown = 0; shown < MaxUpgradeAnimations && !isSkipped && Map.pinsNeedingDoFeedback.Find(IsUpgraded) is { } pin; shown++)
            yield return DoPinUpgradeFeedback(pin);
        foreach (var pin in Map.pinsNeedingDoFeedback.FindAll(IsUpgraded))
            pin.SetStatePin(ignoreFeedback: true);
        RefreshPins();
        EndEntry();
        if (isSkipped)
            TapShield.BlockDoubleTap(World.Input.PointerPosition);
        OpenMap();
    }

    /// <summary>Waits so that the player can watch an animation. A tap ends this wait and skips all later ones.</summary>
    IEnumerator WaitOrSkip(float seconds)
    {
        if (isSkipped)
            yield break;
        yield return new WaitForSecondsOrTap(seconds);
        isSkipped = WaitForSecondsOrTap.IsTapped(World);
    }

    static bool IsNew(BaseGameplayPin pin) => pin.gameplayPinSaveData is { pinState: not PinGameplayState.ENABLED, enabledDate: null };

    static bool IsUpgraded(BaseGameplayPin pin) => pin.gameplayPinSaveData is { pinState: PinGameplayState.ENABLED, enabledDate: not null };

    IEnumerator DoNewPinsEnableFeedback()
    {
        triggerHideAllPage.TriggerGlobalPageEvent();
        yield return WaitOrSkip(enablePinsDelayStarFeedbackTime);
        foreach (var pin in Map.pinsNeedingDoFeedback.FindAll(IsNew))
        {
            pin.DoEnableFeedBackAndUpdate();
            Map.RemoveOnNeedingDoFeedback(pin);
        }
        Send(new TriggerAudio(opened));
        yield return WaitOrSkip(enablePinsFeedbackTime);
        ReturnToMapView();
        SetInitialMapPosition();
        yield return WaitOrSkip(enablePinsCameraTransitionTime);
    }

    IEnumerator DoPinUpgradeFeedback(BaseGameplayPin pin)
    {
        triggerHideAllPage.TriggerGlobalPageEvent();
        Map.SetSelectedPin(pin);
        Map.HideUnselectedPins(true);
        Send(new TriggerChangeSecondaryVirtualCamera(pin.GetPinCamera(), null, upgradePinCameraTransitionTime, new Vector2(0.5f)));
        Map.RemoveOnNeedingDoFeedback(pin);
        yield return WaitOrSkip(upgradePinCameraTransitionTime + upgradePinDelayStarFeedbackTime);
        pin.DoUpgradeFeedbackAndUpdate();
        Send(new TriggerAudio(opened));
        yield return WaitOrSkip(upgradePinFeedbackTime);
        Map.HideUnselectedPins(false);
        ReturnToMapView();
        SetInitialMapPosition();
        yield return WaitOrSkip(upgradePinCameraTransitionTime);
    }

    static void ReturnToMapView() => Send(new TriggerChangeSecondaryVirtualCamera());

    /// <summary>Ends the animations when the player leaves the map, so that the input doesn't stay locked.</summary>
    void CheckExitMap(TriggerChangeCamera change)
    {
        if (change.cameraType != MyCameraType.MAP)
            StopFeedbacks();
    }

    public void StopFeedbacks() => EndEntry();

    void EndEntry()
    {
        if (!isEntering)
            return;
        isEntering = false;
        HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        Doing.SetDoingFeedback(false);
        // must be last, because it may stop the routine that is running this method
        var running = entry;
        entry = null;
        running?.Stop();
    }

    protected override void OnDisabled() => EndEntry();
}
