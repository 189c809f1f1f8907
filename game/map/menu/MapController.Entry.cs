using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Plays the animations of new and upgraded pins after the map has opened. The player can't use the map until they have ended.</summary>
public partial class MapController
{
    const float EntryDelay = 0.75f;

    /// <summary>Maximum number of upgraded pins that the camera visits one by one. Further pins are upgraded without an animation.</summary>
    const int MaxUpgradeAnimations = 3;

    static readonly PlayAudioData opened = new() { audioClip = AudioList.MAP_PIN_OPEN, audioType = AudioType.SFX };

    Routine? entry;
    bool isEntering, isSkipped;

    static RuntimeCityDoingFeedbackData Doing => DataContainers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data;

    /// <summary>Updates the pins, places the camera and starts the animations of new pins. Called when the map's camera becomes the active one.</summary>
    /// <param name="hasArrived">
    /// True if the player has just come to the map: the camera is then placed at once. False if the map was already open: the camera then moves smoothly.
    /// </param>
    public void OnStartMap(bool hasArrived = true)
    {
        if (isInitialized)
            Map.HideUnselectedPins(false);
        InitializePins();
        // removes the "new" mark from the pins that were already shown as new on the last visit
        if (hasArrived)
            Map.gameplayPins.ForEach(static pin => pin.gameplayPinSaveData.newNotification = false);
        RefreshPins();
        // places the camera now, while clouds still cover the map
        SetInitialMapPosition(immediate: hasArrived);
        CreateTrailLine();
        EndEntry();
        isEntering = true;
        Doing.SetDoingFeedback(true);
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        entry = StartRoutine(Enter());
    }

    /// <summary>Updates the pins when the player's data has changed while the map is open. If a new level has unlocked pins, plays their animation.</summary>
    public void UpdateFromRecords()
    {
        if (isEntering || DataContainers.Get<RuntimePagesScriptable>().Data.HasPopupOpen)
            return;
        if (haveRecordsChanged)
        {
            InitializePins();
            RefreshPins();
        }
        // also plays the animation of pins that were unlocked while the map was opening
        if (Map.pinsNeedingDoFeedback.Count > 0)
            OnStartMap(hasArrived: false);
    }

    /// <summary>Plays the animations of all new pins together, then those of the upgraded pins one by one. Finally lets the player use the map.</summary>
    IEnumerator Enter()
    {
        isSkipped = false;
        yield return new WaitSeconds(EntryDelay);
        if (Map.pinsNeedingDoFeedback.Exists(IsNew))
            yield return DoNewPinsEnableFeedback();
        for (var count = 0; count < MaxUpgradeAnimations && !isSkipped && Map.pinsNeedingDoFeedback.Find(IsUpgraded) is { } pin; count++)
            yield return DoPinUpgradeFeedback(pin);
        foreach (var pin in Map.pinsNeedingDoFeedback.FindAll(IsUpgraded))
            pin.SetStatePin(ignoreFeedback: true);
        RefreshPins();
        EndEntry();
        if (isSkipped)
            TapShield.BlockDoubleTap(World.Input.PointerPosition);
        OpenMap();
    }

    /// <summary>Waits while the player watches an animation. A tap ends this wait and skips all later ones.</summary>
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

    /// <summary>Ends the animations when the player leaves the map, because they block all taps.</summary>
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
        // remembers the routine and stops it last, because it may be the one that is running this method
        var running = entry;
        entry = null;
        running?.Stop();
    }

    protected override void OnDisabled() => EndEntry();
}
