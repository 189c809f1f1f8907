namespace Vantor;

/// <summary>Shortcuts for the events that move the camera.</summary>
public static class CameraMovementExtensions
{
    extension(HelperCore)
    {
        public static void ChangeCamera(MyCameraType cameraType, Action? onCameraChanged = null) =>
            Send(new TriggerChangeCamera(cameraType, callbackTransition: onCameraChanged));

        public static void GoToTarget(SceneObject? target, Action? onArrived = null, Vector2? offsetPosition = null) =>
            Send(new TriggerCameraFocusPosition(target, onArrived, offsetPosition));
    }
}
