using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>What happens from the moment the map is seen until the player can use it.</summary>
public partial class MapController
{
    const float EntryWait = 0.75f;

    /// <summary>So many pins that have grown get the camera to themselves; nobody waits for more.</summary>
    const int ShownAlone = 3;

    static readonly PlayAudioData opened = new() { audioClip = AudioList.MAP_PIN_OPEN, audioType = AudioType.SFX };

    Routine? entry;
    bool isEntering, hasSeenEnough;

    static RuntimeCityDoingFeedbackData Doing => Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data;

    /// <summary>Called when the map's camera is the current one.</summary>
    /// <param name="hasArrived">The player comes from elsewhere; else he was here already, and the camera flies.</param>
    public void OnStartMap(bool hasArrived = true)
    {
        if (isInitialized)
            Map.HideUnselectedPins(false);
        InitializePins();
        // what was new on the last visit has been seen
        if (hasArrived)
            Map.gameplayPins.ForEach(static pin => pin.gameplayPinSaveData.newNotification = false);
        RefreshPins();
        // the clouds part right above it
        SetInitialMapPosition(immediate: hasArrived);
        CreateTrailLine();
        EndEntry();
        isEntering = true;
        Doing.SetDoingFeedback(true);
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        entry = StartRoutine(Enter());
    }

    /// <summary>What the player does over the map, at the notice board, shows on its signs; what a new level opens there opens before his eyes.</summary>
    public void FollowRecords()
    {
        if (isEntering || Containers.Get<RuntimePagesScriptable>().Data.HasPopupOpen)
            return;
        if (hasNews)
        {
            InitializePins();
            RefreshPins();
        }
        // what came while the map opened waits, too
        if (Map.pinsNeedingDoFeedback.Count > 0)
            OnStartMap(hasArrived: false);
    }

    /// <summary>All new pins open together; then those that have grown, one after another.</summary>
    IEnumerator Enter()
    {
        hasSeenEnough = false;
        yield return new WaitSeconds(EntryWait);
        if (Map.pinsNeedingDoFeedback.Exists(IsNew))
            yield return DoNewPinsEnableFeedback();
        for (var shown = 0; shown < ShownAlone && !hasSeenEnough && Map.pinsNeedingDoFeedback.Find(HasGrown) is { } pin; shown++)
            yield return DoPinUpgradeFeedback(pin);
        foreach (var pin in Map.pinsNeedingDoFeedback.FindAll(HasGrown))
            pin.SetStatePin(ignoreFeedback: true);
        RefreshPins();
        EndEntry();
        if (hasSeenEnough)
            TapShield.AfterTap(World.Input.Pointer);
        OpenMap();
    }

    /// <summary>Gives the player so long to look. Whoever taps has seen enough, also of what is still to come.</summary>
    IEnumerator Show(float seconds)
    {
        if (hasSeenEnough)
            yield break;
        yield return new WaitOrTap(seconds);
        hasSeenEnough = WaitOrTap.IsTapped(World);
    }

    static bool IsNew(BaseGameplayPin pin) => pin.gameplayPinSaveData is { pinState: not PinGameplayState.ENABLED, enabledDate: null };

    static bool HasGrown(BaseGameplayPin pin) => pin.gameplayPinSaveData is { pinState: PinGameplayState.ENABLED, enabledDate: not null };

    IEnumerator DoNewPinsEnableFeedback()
    {
        triggerHideAllPage.TriggerGlobalPageEvent();
        yield return Show(enablePinsDelayStarFeedbackTime);
        foreach (var pin in Map.pinsNeedingDoFeedback.FindAll(IsNew))
        {
            pin.DoEnableFeedBackAndUpdate();
            Map.RemoveOnNeedingDoFeedback(pin);
        }
        Send(new TriggerAudio(opened));
        yield return Show(enablePinsFeedbackTime);
        ReturnToMapView();
        SetInitialMapPosition();
        yield return Show(enablePinsCameraTransitionTime);
    }

    IEnumerator DoPinUpgradeFeedback(BaseGameplayPin pin)
    {
        triggerHideAllPage.TriggerGlobalPageEvent();
        Map.SetSelectedPin(pin);
        Map.HideUnselectedPins(true);
        Send(new TriggerChangeSecondaryVirtualCamera(pin.GetPinCamera(), null, upgradePinCameraTransitionTime, new Vector2(0.5f)));
        Map.RemoveOnNeedingDoFeedback(pin);
        yield return Show(upgradePinCameraTransitionTime + upgradePinDelayStarFeedbackTime);
        pin.DoUpgradeFeedbackAndUpdate();
        Send(new TriggerAudio(opened));
        yield return Show(upgradePinFeedbackTime);
        Map.HideUnselectedPins(false);
        ReturnToMapView();
        SetInitialMapPosition();
        yield return Show(upgradePinCameraTransitionTime);
    }

    static void ReturnToMapView() => Send(new TriggerChangeSecondaryVirtualCamera());

    /// <summary>Who leaves the map ends all of it: nothing stays locked behind him.</summary>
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
        // last of all: it may be the routine itself that ends here
        var running = entry;
        entry = null;
        running?.Stop();
    }

    protected override void OnDisabled() => EndEntry();
}
