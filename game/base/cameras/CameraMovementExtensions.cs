namespace Vantor;

/// <summary>Shortcuts for the events that move the camera.</summary>
public static class CameraMovementExtensions
{
    extension(HelperCore)
    {
        /// <summary>Switches to another view of the scene, behind a short loading screen.</summary>
        public static void ChangeCamera(MyCameraType cameraType, Action? onCameraChanged = null) =>
            Send(new TriggerChangeCamera(cameraType, callbackTransition: onCameraChanged));

        /// <summary>Switches off the secondary camera, such as that of a building, so that the player sees the whole scene again.</summary>
        public static void ReturnToMainCamera() => Send(new TriggerChangeSecondaryVirtualCamera());

        /// <summary>Moves the camera to an object. Null moves it back to its previous position.</summary>
        /// <param name="offsetPosition">How far beside the object the camera looks, in metres along the x and z axes.</param>
        public static void GoToTarget(SceneObject? target, Action? onArrived = null, Vector2? offsetPosition = null) =>
            Send(new TriggerCameraFocusPosition(target, onArrived, offsetPosition));
    }
}
