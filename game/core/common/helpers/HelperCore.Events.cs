using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>The commands that many features send with the same settings.</summary>
public static partial class HelperCore
{
    static void Send(GameEvent command) => EventManager.InstanceOrNone?.DispatchEvent(command);

    public static void StartLoading(LoadingScreenType loadingType, bool playFeedbacks = true) =>
        Send(new TriggerLoadingUI(true, loadingType, playFeedbacks: playFeedbacks));

    public static void FinishLoading(LoadingScreenType loadingType, bool forced = false) =>
        Send(new TriggerLoadingUI(false, loadingType, forced: forced));

    /// <summary>Asks the server once more for what an operation brings.</summary>
    public static void ReloadEndpoint(EndpointType endpoint) => Send(new TriggerLoadAgainEndpoint(endpoint));

    public static void SetVirtualPurchaseExtraInfo(string actionIdSuffix) => Send(new TriggerVirtualTransactionExtraInfo(actionIdSuffix));

    public static void TriggerAudio(AudioList audio) => Send(new TriggerAudio(new PlayAudioData { audioClip = audio, audioType = AudioType.SFX }));

    /// <summary>Keeps touches from the world, until as many calls have taken that back.</summary>
    public static void SetLockAllInputs(bool lockAllInputs) => Containers.Get<RuntimeInputStateScriptable>().Data.SetLockInputs(lockAllInputs);

    public static void ChangeCamera(MyCameraType cameraType, Action? callbackTransition = null) =>
        Send(new TriggerChangeCamera(cameraType, callbackTransition: callbackTransition));

    public static void ResetGame() => Send(new TriggerLoadScene("ResetScene", LoadSceneMode.Additive, isFirstLoad: false));

    public static void GoToGameplayPin(string? auctionId, string? pinId, bool immediate = false, bool enterPin = false, Action? callback = null) =>
        Send(new TriggerFocusMapPin(auctionId, pinId, immediate, enterPin, callback));

    public static void GoToGameplayPin(BaseGameplayPin pin, bool immediate = false, bool enterPin = false, Action? callback = null) =>
        Send(new TriggerFocusMapPin(pin, immediate, enterPin, callback));

    /// <summary>Into any pin that fits. When none does, only to the map, or to the callback in place of it.</summary>
    public static void GoToPin(Predicate<BaseGameplayPin>? predicate, Action? notFoundGameplayPinCallback = null)
    {
        var pins = GetMap().GetAvailablePins().FindAll(predicate ?? (static _ => true));
        if (pins.Count > 0)
            GoToGameplayPin(null, RandomUtils.GetRandomFromList(pins).gameplayPinData.id, enterPin: true);
        else if (notFoundGameplayPinCallback is not null)
            notFoundGameplayPinCallback();
        else
            GoToGameplayPin(null, null);
    }

    public static void GoToAnyPlayablePin(Action? notFoundGameplayPinCallback = null) =>
        GoToPin(GetMap().CanShowAndPlay, notFoundGameplayPinCallback);

    /// <summary>To the auction with which the player goes on; without one, to the map.</summary>
    public static void GoToLastProgressionPin(bool immediate = false, bool enterPin = false, Action? callback = null)
    {
        if (GetMap().GetLastProgressionPinOnMap() is { } pin)
            GoToGameplayPin(pin, immediate, enterPin, callback);
        else
            GoToGameplayPin(null, null, immediate, enterPin, callback);
    }

    /// <summary>The map with its pins, also when the player has not been there yet.</summary>
    static PlayerMapLocalGameplayPinsData GetMap()
    {
        var map = Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;
        map.mapController.OrNone()?.InitializePins();
        return map;
    }

    public static void GoToTarget(SceneObject? focusPosition, Action? callback = null, Vector2? offsetPosition = null) =>
        Send(new TriggerCameraFocusPosition(focusPosition, callback, offsetPosition));

    /// <summary>The names from the scene down to an object, joined by "/".</summary>
    public static string GetHierarchyNames(SceneObject one) => $"{one.Scene?.Name}/{one.Path}";

    public static void ChangeLayerObject(SceneObject one, LayerType layer) => one.Layer = (int)layer;

    /// <summary>Opens the drawer of items when there is a slot to fill or to rent, else closes it. The tutorial has its own way.</summary>
    public static void OpenCloseInventory(Func<SlotDropItem?> getEmptySlot, NewInventory inventory, RentSlot? rentSlot = null)
    {
        if (HasTutorial())
            return;
        if (getEmptySlot() is not null || rentSlot?.IsAvailableToRent() == true)
            inventory.Open();
        else
            inventory.Close();
    }

    /// <summary>A deep copy: all that a record writes as JSON.</summary>
    public static T CopyObject<T>(T objectToCopy) => GameJson.Read<T>(GameJson.Write(objectToCopy))!;
}
