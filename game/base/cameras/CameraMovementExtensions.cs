namespace Vantor;

/// <summary>Shortcuts for the events that move the camera.</summary>
public static class CameraMovementExtensions
{
    extension(HelperCore)
    {
        /// <summary>Switches to another view of the scene, behind a short loading screen.</summary>
        public static void ChangeCamera(MyCameraType cameraType, Action? onCameraChanged = null) =>
            Send(new TriggerChangeCamera(cameraType, callbackTransition: onCameraChanged));

        /// <summary>Moves the view to a secondary camera, such as that of a building. If the camera is null, returns to the main camera.</summary>
        /// <param name="screenPosition">Where the camera shows its target. (0.5, 0.5) is the middle of the screen. Null keeps the camera's setting.</param>
        /// <param name="secondsUntilArrival">The time after which <paramref name="onArrived"/> is called.</param>
        /// <param name="onArrived">Called earlier if another secondary camera is requested meanwhile.</param>
        public static void ShowSecondaryCamera(
            VirtualCamera? camera, Vector2? screenPosition = null, float secondsUntilArrival = 0, Action? onArrived = null) =>
            Send(new TriggerChangeSecondaryVirtualCamera(camera, onArrived, secondsUntilArrival, screenPosition));

        /// <summary>Switches off the secondary camera, such as that of a building, so that the player sees the whole scene again.</summary>
        public static void ReturnToMainCamera() => Send(new TriggerChangeSecondaryVirtualCamera());

        /// <summary>Moves the camera to an object. Null moves it back to its previous position.</summary>
        /// <param name="offsetPosition">How far beside the object the camera looks, in metres along the x and z axes.</param>
        public static void GoToTarget(SceneObject? target, Action? onArrived = null, Vector2? offsetPosition = null) =>
            Send(new TriggerCameraFocusPosition(target, onArrived, offsetPosition));
    }
}
