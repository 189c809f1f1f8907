using System.Numerics;
using Engine;
using Oskel.Events;
using Vantor.Events;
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

    public static void ChangeCamera(MyCameraType cameraType, Action? callbackTransition = null) =>
        Send(new TriggerChangeCamera(cameraType, callbackTransition: callbackTransition));

    public static void ResetGame() => Send(new TriggerLoadScene("ResetScene", LoadSceneMode.Additive, isFirstLoad: false));

    public static void GoToGameplayPin(string? auctionId, string? pinId, bool immediate = false, bool enterPin = false, Action? callback = null) =>
        Send(new TriggerFocusMapPin(auctionId, pinId, immediate, enterPin, callback));

    public static void GoToGameplayPin(BaseGameplayPin pin, bool immediate = false, bool enterPin = false, Action? callback = null) =>
        Send(new TriggerFocusMapPin(pin, immediate, enterPin, callback));

    /// <summary>To the auction with which the player goes on; the map knows which one that is.</summary>
    public static void GoToLastProgressionPin(bool immediate = false, bool enterPin = false, Action? callback = null) =>
        Send(new TriggerFocusMapPin(null, null, immediate, enterPin, callback));

    public static void GoToTarget(SceneObject? focusPosition, Action? callback = null, Vector2? offsetPosition = null) =>
        Send(new TriggerCameraFocusPosition(focusPosition, callback, offsetPosition));

    /// <summary>The names from the scene down to an object, joined by "/".</summary>
    public static string GetHierarchyNames(SceneObject one) => $"{one.Scene?.Name}/{one.Path}";

    public static void ChangeLayerObject(SceneObject one, LayerType layer) => one.Layer = (int)layer;
}
