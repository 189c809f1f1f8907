using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Plays the animations of new and upgraded pins after the map has opened. The player can't use the map until they have ended.</summary>
public partial class MapController
{
    /// <summary>The time from the moment when the map's camera becomes active until the first animation or, without animations, until the map's page opens.
    /// Meanwhile, the last clouds leave the map.</summary>
    const float EntryDelaySeconds = 0.05f, EntryDelayWithoutAnimation = 0.4f;

    /// <summary>How long the player watches new pins appear before the signs of upgraded pins jump.</summary>
    const float SecondsBeforeUpgrades = 0.8f;

    static readonly PlayAudioData pinOpenedSound = new() { audioClip = AudioList.MAP_PIN_OPEN, audioType = AudioType.SFX };

    Routine? entryRoutine;
    bool isPlayingEntry, isEntrySkipped;

    /// <summary>Updates the pins, places the camera and starts the animations of new pins. Called when the map's camera becomes the active one.</summary>
    /// <param name="hasArrived">True if the player has just come to the map, false if the map was already open.</param>
    public void OnStartMap(bool hasArrived = true)
    {
        ShowPinsHiddenByPanel();
        PreparePins();

        // removes the "new" marks that the pins got during the last visit
        if (hasArrived)
            GameData.MapPins.gameplayPins.ForEach(static pin => pin.gameplayPinSaveData.newNotification = false);
        RefreshPins();

        // the camera can jump if the player has just arrived, because clouds still cover the map. Otherwise, it moves smoothly
        SetInitialMapPosition(immediate: hasArrived);
        CreateTrailLine();
        RestartEntryAnimations();
    }

    /// <summary>Shows all pins again. The panel of a pin hides the others, and the player may have left the map from there.</summary>
    void ShowPinsHiddenByPanel()
    {
        // at the first visit, there are no pins yet
        if (isInitialized)
            GameData.MapPins.ShowAllPins();
    }

    /// <summary>Plays the animations of pins that were unlocked or upgraded while the map was open.</summary>
    void PlayPinAnimationsOnOpenMap() => OnStartMap(hasArrived: false);

    /// <summary>Starts the animations of new and upgraded pins. The player can't tap anything until <see cref="EndEntryAnimations"/> is called.</summary>
    void RestartEntryAnimations()
    {
        EndEntryAnimations();
        isPlayingEntry = true;
        BlockTaps();
        entryRoutine = StartRoutine(PlayEntryAnimations());
    }

    /// <summary>Ignores taps on the map and, with an invisible loading screen, taps on its buttons.</summary>
    static void BlockTaps()
    {
        GameData.CityAnimation.BlockTaps();
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
    }

    static void AllowTaps()
    {
        HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        GameData.CityAnimation.AllowTaps();
    }

    /// <summary>Updates the pins if the player's data has changed while the map is open. Plays the animations of pins that this has unlocked.</summary>
    public void UpdateFromPlayerData()
    {
        // waits until the animations have ended and all popups are closed
        if (isPlayingEntry || GameData.Pages.HasPopupOpen)
            return;

        // RefreshPins also resets this field
        if (hasPlayerDataChanged)
        {
            PreparePins();
            RefreshPins();
        }

        if (GameData.MapPins.PinsWaitingForAnimation.Count > 0)
            PlayPinAnimationsOnOpenMap();
    }

    /// <summary>Plays the animations of all new and upgraded pins. Then lets the player use the map.</summary>
    IEnumerator PlayEntryAnimations()
    {
        isEntrySkipped = false;
        var hasAnimations = GameData.MapPins.PinsWaitingForAnimation.Count > 0;
        yield return new WaitSeconds(hasAnimations ? EntryDelaySeconds : EntryDelayWithoutAnimation);

        if (hasAnimations)
            yield return DoNewPinsEnableFeedback();

        UpgradeRemainingPins();
        EndEntryAnimations();

        // a double tap may have ended the animations. Its second tap must not press anything on the map
        World.Ui.Input.IgnoreDoubleTap();
        OpenMap();
    }

    /// <summary>Upgrades the pins that are still waiting, because a tap has ended their animation before it has updated them.</summary>
    void UpgradeRemainingPins()
    {
        foreach (var pin in GameData.MapPins.PinsWaitingForAnimation.FindAll(IsUpgradedPin))
            pin.SetStatePin(ignoreFeedback: true);
        RefreshPins();
    }

    /// <summary>Waits while the player watches an animation. A tap ends this wait and skips all later ones.</summary>
    IEnumerator WaitOrSkipOnTap(float seconds)
    {
        if (isEntrySkipped)
            yield break;

        yield return new WaitForSecondsOrTap(seconds);
        isEntrySkipped = WaitForSecondsOrTap.HasTapBegun(World);
    }

    static bool IsNewPin(BaseGameplayPin pin)
    {
        var record = pin.gameplayPinSaveData;
        return record.pinState != PinGameplayState.ENABLED && record.enabledDate is null;
    }

    static bool IsUpgradedPin(BaseGameplayPin pin)
    {
        var record = pin.gameplayPinSaveData;
        return record.pinState == PinGameplayState.ENABLED && record.enabledDate is not null;
    }

    /// <summary>Lets all new pins appear, and then the signs of all upgraded pins jump. The camera already shows the most important of them.</summary>
    IEnumerator DoNewPinsEnableFeedback()
    {
        // if the player has just arrived, the buttons aren't visible yet
        if (GameData.Pages.currentPage == MapPageNames.Map)
            HideMapButtons();
        yield return WaitOrSkipOnTap(enablePinsDelayStarFeedbackTime);

        var newPins = GameData.MapPins.PinsWaitingForAnimation.FindAll(IsNewPin);
        var upgradedPins = GameData.MapPins.PinsWaitingForAnimation.FindAll(IsUpgradedPin);
        yield return ExtendTrailLineToNewPin(newPins);
        newPins.ForEach(StartNewPinAnimation);
        Send(new TriggerAudio(pinOpenedSound));
        if (newPins.Count > 0 && upgradedPins.Count > 0)
            yield return WaitOrSkipOnTap(SecondsBeforeUpgrades);

        // a sign shows the pin's new progress from the middle of its jump
        upgradedPins.ForEach(static pin => pin.DoUpgradeFeedbackAndUpdate());
        yield return WaitOrSkipOnTap(enablePinsFeedbackTime);
    }

    /// <summary>Lets the golden line on the highway grow to the new pin of the main trail, if there is one, before the pin's sign appears.</summary>
    IEnumerator ExtendTrailLineToNewPin(List<BaseGameplayPin> newPins)
    {
        var newTrailPins = newPins.FindAll(static pin => pin.gameplayPinData.IsMainTrail());
        var latestPin = newTrailPins.MaxBy(static pin => pin.gameplayPinData.progressionPinNumber);
        if (latestPin is null)
            yield break;

        trailLineCreator.ExtendTrailLineTo(latestPin);
        yield return WaitOrSkipOnTap(TrailLineCreator.GrowSeconds);
    }

    static void StartNewPinAnimation(BaseGameplayPin pin)
    {
        pin.DoEnableFeedBackAndUpdate();
        GameData.MapPins.StopWaitingForAnimation(pin);
    }

    /// <summary>Hides the buttons over the map while an animation is running.</summary>
    void HideMapButtons() => triggerHideAllPage.TriggerGlobalPageEvent();

    /// <summary>Ends the animations when the player leaves the map, because they block all taps.</summary>
    void CheckExitMap(TriggerChangeCamera change)
    {
        if (change.cameraType != MyCameraType.MAP)
            StopFeedbacks();
    }

    public void StopFeedbacks() => EndEntryAnimations();

    /// <summary>Ends the animations of new and upgraded pins, and lets the player use the map again.</summary>
    void EndEntryAnimations()
    {
        if (!isPlayingEntry)
            return;

        isPlayingEntry = false;
        AllowTaps();

        // stops the routine last, because it may be the one that is running this method
        var runningRoutine = entryRoutine;
        entryRoutine = null;
        runningRoutine?.Stop();
    }

    protected override void OnDisabled() => EndEntryAnimations();
}
